/**
 * So many milliseconds a test waits for something that must happen. No good run comes near it, also on a machine that
 * is busy with other work: then nothing but a true fault runs into it.
 */
export const PATIENCE = 180_000;
