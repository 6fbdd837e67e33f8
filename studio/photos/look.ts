/** The side of the square that is looked at. */
export const side = 1024;

const states = { asked: 0, answered: 1, failed: 2 };

/**
 * A small photo that one thread shows to another. The answer is written over it: how much of each dot is
 * covered, from 0 to 255.
 */
export class Look {
  private readonly state: Int32Array;
  private readonly bytes: Uint8Array;

  /** Without memory that came from another thread it is a new one. */
  constructor(readonly memory = new SharedArrayBuffer(4 + 4 * side * side)) {
    this.state = new Int32Array(memory, 0, 1);
    this.bytes = new Uint8Array(memory, 4);
  }

  /** Red, green, blue and a byte without meaning for each dot. */
  get photo(): Uint8Array {
    return this.bytes;
  }

  /** Whoever asks does nothing else until then. */
  wait(): Uint8Array {
    Atomics.wait(this.state, 0, states.asked);
    if (this.state[0] !== states.answered) throw new Error("Nobody could look at the photo");
    return this.bytes.subarray(0, side * side);
  }

  answer(cover: Uint8Array) {
    this.bytes.set(cover);
    this.end(states.answered);
  }

  /** What was answered stays so. */
  fail() {
    this.end(states.failed);
  }

  private end(state: number) {
    Atomics.compareExchange(this.state, 0, states.asked, state);
    Atomics.notify(this.state, 0);
  }

  get isOpen(): boolean {
    return this.state[0] === states.asked;
  }
}
