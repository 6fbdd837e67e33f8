/** Signs that stand in the same order in both texts are the same words. */
const run = 4;

/** How many signs of a text stand in another as they are. */
function sharedWith(other: string, text: string): number {
  const shared = new Set<number>();
  for (let at = 0; at + run <= text.length; at += 1)
    if (other.includes(text.slice(at, at + run)))
      for (let sign = at; sign < at + run; sign += 1) shared.add(sign);
  return shared.size;
}

const plain = (text: string) => text.replace(/[\s\p{P}_]/gu, "");

/** Whether a text says little more than what its user wrote: nobody pays for their own words. */
export function onlyRepeats(text: string, wish: string): boolean {
  const [written, wished] = [plain(text), plain(wish)];
  const isWhole = sharedWith(written, wished) > wished.length * 0.8;
  const added = written.length - sharedWith(wished, written);
  return isWhole && added < Math.max(8, wished.length / 3);
}

/** Whether a text says much that another one for the same wish doesn't. */
export function saysMore(text: string, other: string, wish: string): boolean {
  const [written, known, wished] = [plain(text), plain(other), plain(wish)];
  const added = written.length - sharedWith(wished, written);
  return written.length - sharedWith(known, written) > added / 3;
}
