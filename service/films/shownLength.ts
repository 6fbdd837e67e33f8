/** A length as users read it, down to tenths of a second. */
export const lengthText = (milliseconds: number) => `${(milliseconds / 1000).toFixed(1)}秒`;

const pointsPerSecond = 2;

/** What it costs that somebody on a picture speaks, by the length that users read. */
export const speakingPoints = ({ duration }: { duration: number }) =>
  Math.ceil(pointsPerSecond * Number(duration.toFixed(1)));
