import { createDice } from "../../texts/dice";
import { framesFor, mannerOf } from "./manners";

const samples = [0, 1, 35, 51, 52, 53, 54, 55, 56];

test.each([
  ["百香果", /吃|尝|口|馋/],
  ["连衣裙", /尺码/],
])("whoever sells %s speaks of such goods", (goods, words) => {
  const { opens, closes } = framesFor(mannerOf(4), goods, createDice(1));
  expect([...opens, ...closes].some((line) => words.test(line))).toBe(true);
});

test.each(["百香果", "连衣裙", "保温杯"])("%s can be sold with its name and without", (goods) => {
  for (const sample of samples) {
    const { opens, closes } = framesFor(mannerOf(10, sample), goods, createDice(sample));
    for (const lines of [opens, closes])
      expect(new Set(lines.map((line) => line.includes("{}"))).size).toBe(2);
  }
});
