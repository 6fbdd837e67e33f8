/** In signs, as users count them. */
export const lengthOf = (text: string) => text.replace(/\s/g, "").length;

const steps = [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1];

/** The one of a text's versions, written with more and more room, that is closest to the length that was asked for. */
export function closestTo(length: number, write: (room: number) => string): string {
  const distance = (text: string) => Math.abs(lengthOf(text) - length);
  const texts = steps.map(write);
  return texts.reduce((best, text) => (distance(text) < distance(best) ? text : best));
}
