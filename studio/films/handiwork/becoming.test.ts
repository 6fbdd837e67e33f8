import { createRandom } from "../../renderer/random";
import { white } from "../../things/making";
import { shapeThing, type ThingName } from "../../things/things";
import { becoming, extentOf } from "./becoming";

const shape = (name: ThingName) =>
  shapeThing(name, { main: white, accent: white, isBirthday: true, random: createRandom(1) });

test.each<[keyof typeof becoming, boolean, boolean]>([
  ["putOut", true, false],
  ["lit", false, true],
])("%s: each candle on a cake is then another", (way, before, after) => {
  const burns = (done: number) =>
    becoming[way](shape("toy 🎂"), done).some(({ material }) => material.glow === 1);
  expect([burns(0), burns(1)]).toEqual([before, after]);
});

test.each<[keyof typeof becoming, ThingName]>([
  ["parted", "toy 🍞"],
  ["opened", "toy 🎁"],
])("%s: a thing takes more room in the end", (way, name) => {
  const wide = (done: number) => extentOf(becoming[way](shape(name), done)).wide;
  expect(wide(1)).toBeGreaterThan(1.2 * wide(0));
});

test("a cup fills, and then nothing more is poured", () => {
  const levels = [0.3, 0.6, 1].map((done) => {
    const parts = becoming.poured(shape("pouring"), done);
    return [parts.length, parts.at(done < 1 ? -2 : -1)!.place![10]] as const;
  });
  const [[count, low], [, high], [last, full]] = levels as [
    readonly [number, number],
    readonly [number, number],
    readonly [number, number],
  ];
  expect(high).toBeLessThan(low);
  expect(full).toBeLessThan(high);
  expect(last).toBe(count - 1);
});
