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
};
