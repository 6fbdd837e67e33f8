/** One channel of sound, −1 to 1. */
export type Sound = Float32Array;
