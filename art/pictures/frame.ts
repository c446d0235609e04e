/**
 * Every full-screen picture has this size. A wide screen shows its full width and five sixths of its
 * height, an upright phone its full height and the middle third of its width, from x = 0.44 to 0.89 of
 * the height. The loading windows show the middle and keep their captions there. Pages show the top,
 * their title at the left, and lay their plates over everything below y = 0.2: what matters stands
 * near x = 0.78 and y = 0.12.
 */
export const PICTURE_WIDTH = 2048;
export const PICTURE_HEIGHT = 1536;
