type Listener = () => void;

/** However often it is told that something moved, its listeners are asked once for each pass. */
export function createMediaViewport(schedule: (pass: () => void) => void) {
  const listeners = new Set<Listener>();
  let isPending = false;
  const pass = () => {
    isPending = false;
    for (const listener of [...listeners]) {
      if (listeners.has(listener)) listener();
    }
  };
  return {
    subscribe(listener: Listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    notify() {
      if (isPending) return;
      isPending = true;
      schedule(pass);
    },
  };
}

/** Every scroller that holds covers notifies it; covers that wait for their turn listen. */
export const mediaViewport = createMediaViewport((pass) => requestAnimationFrame(pass));

/** Whether a box overlaps the window, or begins less than the margin below it. */
export function intersectsMediaViewport(
  left: number,
  top: number,
  width: number,
  height: number,
  windowWidth: number,
  windowHeight: number,
  margin = 160,
): boolean {
  const sizes = [width, height, windowWidth, windowHeight];
  if (![left, top, margin, ...sizes].every(Number.isFinite)) return false;
  if (margin < 0 || sizes.some((size) => size <= 0)) return false;
  const isAcross = left + width > 0 && left < windowWidth;
  return isAcross && top + height > 0 && top < windowHeight + margin;
}
