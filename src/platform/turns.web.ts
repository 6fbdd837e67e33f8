/**
 * Lets only a few things go on at a time; the others wait in line. Whoever joins is told when to
 * begin, and calls what it was given once it has ended or no longer wants to.
 */
export function createTurns(places: number) {
  const line = new Set<() => void>();
  let taken = 0;
  function goOn() {
    for (const begin of line) {
      if (taken === places) return;
      line.delete(begin);
      taken += 1;
      begin();
    }
  }
  return (begin: () => void) => {
    let state: "waiting" | "begun" | "ended" = "waiting";
    const start = () => {
      state = "begun";
      begin();
    };
    line.add(start);
    goOn();
    return () => {
      line.delete(start);
      if (state === "begun") taken -= 1;
      state = "ended";
      goOn();
    };
  };
}
