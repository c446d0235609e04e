/**
 * Every full-screen picture has this size. A wide screen shows its full width and the middle five
 * sixths of its height; an upright phone shows its full height and only the middle third of its
 * width, from x = 0.44 to 0.89 of the height. So the subject stands near x = 0.67.
 */
export const PICTURE_WIDTH = 2048;
export const PICTURE_HEIGHT = 1536;
