/** Whose voice it is. */
export type Voice = {
  /** Its middle, in hertz. */
  pitch: number;
  /** How lively it moves up and down; 1 is usual. */
  range: number;
  /** How quickly it speaks; 1 is usual. */
  pace: number;
  /** How high its vowels sound: 1 for a man, more for a shorter throat. */
  throat: number;
  /** How much breath is heard in it, 0 to 1. */
  breath: number;
  /** How hoarse it is, 0 to 1. */
  rough: number;
  /** How much clearer than usual it sounds, in decibels an octave. */
  bright: number;
  /** How much louder than usual it is in each of the bands, in decibels: what is known of a voice that was heard. */
  colour?: readonly number[];
};

/** The middles of the bands in which ears compare voices, in hertz. */
export const BANDS = [
  150, 250, 360, 480, 620, 780, 970, 1190, 1450, 1750, 2100, 2500, 2970, 3520, 4160, 4900, 5770,
  6780,
];
