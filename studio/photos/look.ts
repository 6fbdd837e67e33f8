import type { Sight } from "./sights";

/** The whole answer and the photo share their place, behind these numbers. */
const state = 0,
  sight = 1,
  length = 2,
  head = 12;

const states = { asked: 0, answered: 1, failed: 2 };
const names: readonly Sight[] = ["front", "person"];

/**
 * A small photo that one thread shows to another, and what is to be found on it. The answer is written over it:
 * how much of each dot is covered, from 0 to 255, or nothing.
 */
export class Look {
  private readonly numbers: Int32Array;
  private readonly bytes: Uint8Array;

  constructor(readonly memory: SharedArrayBuffer) {
    this.numbers = new Int32Array(memory, 0, head / 4);
    this.bytes = new Uint8Array(memory, head);
  }

  static of(photo: ArrayLike<number>, wanted: Sight): Look {
    const look = new Look(new SharedArrayBuffer(head + photo.length));
    look.numbers[sight] = names.indexOf(wanted);
    look.bytes.set(photo);
    return look;
  }

  /** Red, green, blue and a byte without meaning for each dot. */
  get photo(): Uint8Array {
    return this.bytes;
  }

  get sight(): Sight {
    return names[this.numbers[sight]!]!;
  }

  /** Whoever asks does nothing else until then. */
  wait(): Uint8Array {
    Atomics.wait(this.numbers, state, states.asked);
    if (this.numbers[state] !== states.answered) throw new Error("Nobody could look at the photo");
    return this.bytes.subarray(0, this.numbers[length]);
  }

  answer(cover: Uint8Array) {
    this.bytes.set(cover);
    this.numbers[length] = cover.length;
    this.end(states.answered);
  }

  /** What was answered stays so. */
  fail() {
    this.end(states.failed);
  }

  private end(now: number) {
    Atomics.compareExchange(this.numbers, state, states.asked, now);
    Atomics.notify(this.numbers, state);
  }

  get isOpen(): boolean {
    return this.numbers[state] === states.asked;
  }
}
