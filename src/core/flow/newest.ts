/** Tells work that had to wait whether something newer has begun meanwhile. */
export interface Newest {
  /** Begins something newer; gives whether it still is the newest. */
  begin(): () => boolean;
  /** Gives whether nothing newer has begun since this call. */
  watch(): () => boolean;
}

export function createNewest(): Newest {
  let latest = 0;
  const watch = () => {
    const own = latest;
    return () => own === latest;
  };
  const begin = () => {
    latest += 1;
    return watch();
  };
  return { begin, watch };
}
