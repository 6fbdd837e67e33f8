export type Dice = ReturnType<typeof createDice>;

/** Decides what a text leaves open. The same seed always decides the same. */
export function createDice(seed: number) {
  let state = seed >>> 0;
  /** From 0 up to 1. */
  function next() {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    const mixed = Math.imul(state ^ (state >>> 16), 0x45d9f3b) >>> 0;
    return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32;
  }
  function shuffled<T>(items: readonly T[]): T[] {
    return items
      .map((item) => ({ item, order: next() }))
      .sort((one, other) => one.order - other.order)
      .map(({ item }) => item);
  }
  return {
    pick: <T>(items: readonly T[]) => items[Math.floor(next() * items.length)] as T,
    shuffled,
  };
}
