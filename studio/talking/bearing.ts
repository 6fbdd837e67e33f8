import { smooth } from "../renderer/curves";
import { createRandom, type Random } from "../renderer/random";
import type { Bearing } from "./sway";

/** Something that changes now and then, and rests in between. */
function wander(random: Random, seconds: number, size: number): (time: number) => number {
  const stops = [{ from: 0, to: 0, value: 0 }];
  for (let time = random.between(0.2, 0.8); time < seconds; ) {
    const takes = random.between(0.7, 1.5);
    // Somewhere else each time, but never far from the middle for long.
    const value = (random.next() + random.next() - 1) * size;
    stops.push({ from: time, to: time + takes, value });
    time += takes + random.between(0.2, 1.8);
  }
  const pace = random.between(0.5, 0.8),
    start = random.between(0, 6);
  return (time) => {
    const index = stops.findLastIndex(({ from }) => from <= time);
    const stop = stops[index]!;
    const before = stops[index - 1]?.value ?? 0;
    const drift = 0.12 * size * Math.sin(start + time * pace) * Math.sin(time * 0.37 + start);
    return before + (stop.value - before) * smooth(stop.from, stop.to, time) + drift;
  };
}

/** How someone moves who speaks: `open` tells how far their mouth stands open. */
export function createBearing(
  seed: number,
  seconds: number,
  open: (time: number) => number,
): (time: number) => Bearing {
  const random = createRandom(seed);
  const [lean, turn, nod, aside, down] = [0.05, 0.1, 0.05, 0.06, 0.03].map((size) =>
    wander(random, seconds, size),
  ) as [Way, Way, Way, Way, Way];
  const start = random.between(0, 6);
  return (time) => {
    // Words that are stressed take the head along.
    let stress = 0;
    for (let step = 0; step < 12; step++) stress += open(time - 0.04 * step) / 12;
    return {
      lean: lean(time),
      turn: turn(time),
      nod: nod(time) + 0.07 * (stress - 0.3),
      aside: aside(time),
      down: down(time) + 0.02 * stress,
      breath: 0.018 * Math.sin(start + time * 1.7 + 0.4 * Math.sin(time * 0.31)),
    };
  };
}

type Way = (time: number) => number;

/** How far the eyes are shut at any second, 0 to 1. */
export function createBlinks(seed: number, seconds: number): Way {
  const random = createRandom(seed);
  const times: number[] = [];
  for (let time = random.between(0.8, 2); time < seconds; time += random.between(1.8, 5.2)) {
    times.push(time);
    if (random.chance(0.15)) times.push(time + 0.34);
  }
  return (time) => {
    const last = times.findLast((at) => at <= time);
    if (last === undefined) return 0;
    const since = time - last;
    return smooth(0, 0.08, since) * smooth(0.3, 0.13, since);
  };
}
