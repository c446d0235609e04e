/** Least and default side of inspection renders, and the starting side of the engine's canvas. */
export const КОРАБЛЬ_РАЗМЕР = 256;
export const INSPECTION_LIMIT = 2048;
/** Frame slots of a handle; small frames fill the first 24. */
export const КОРАБЛЬ_УГЛОВ = 64;
export const МЕЛКИЙ_РАЗМЕР = 160;
export const МЕЛКИХ_УГЛОВ = 24;
/** Ships on the map are seen from above with the deck in view. */
export const КАРТА_НАКЛОН = 1.25;

/** Models that hold vertex buffers at once: when GPU memory runs out, the driver takes the context. */
export const ПРЕДЕЛ_МОДЕЛЕЙ = 24;
/** Small frames kept in all, some 75 MB. */
export const ПРЕДЕЛ_КАДРОВ = 768;
