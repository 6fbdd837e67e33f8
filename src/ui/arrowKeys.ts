interface KeyEvent {
  nativeEvent: { key: string };
  preventDefault(): void;
}

const directions: Record<string, number | undefined> = {
  ArrowRight: 1,
  ArrowUp: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
};

/** For what slides. The type of a view doesn't know yet that it hears keys. */
export const arrowKeys = (turn: (direction: number) => void) => ({
  onKeyDown(event: KeyEvent) {
    const direction = directions[event.nativeEvent.key];
    if (direction === undefined) return;
    // The page would scroll.
    event.preventDefault();
    turn(direction);
  },
});
