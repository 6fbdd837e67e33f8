/** In signs, as users count them. */
export const lengthOf = (text: string) => text.replace(/\s/g, "").length;

const steps = [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1];

/** How far a text may be from the length that was asked for. */
const close = 0.1;

/** The first of a text's versions, written with more and more room, that is as long as was asked; or the closest. */
export function closestTo(length: number, write: (room: number) => string): string {
  const distance = (text: string) => Math.abs(lengthOf(text) - length);
  const texts = steps.map(write);
  return (
    texts.find((text) => distance(text) <= length * close) ??
    texts.reduce((best, text) => (distance(text) < distance(best) ? text : best))
  );
}
