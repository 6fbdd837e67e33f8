/** Tells work that had to wait whether something newer has begun meanwhile. */
export interface Generation {
  /** Begins something newer; gives whether it still is the newest. */
  move(): () => boolean;
  /** Gives whether nothing newer has begun since this call. */
  hold(): () => boolean;
}

export function createGeneration(): Generation {
  let current = 0;
  const hold = () => {
    const own = current;
    return () => own === current;
  };
  const move = () => {
    current += 1;
    return hold();
  };
  return { move, hold };
}
