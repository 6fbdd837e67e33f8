/*
 * Lays out wishes in a wide, a high and a square format, and measures there that the named subject
 * isn't cut off and is seen large enough.
 */
import { survey } from "../renderer/sight";
import { readBrief } from "./brief";
import { moodOf } from "./mood";
import { layOut } from "./staging";
import type { Subject } from "./subject";

type Standing = Exclude<Subject, { kind: "view" | "room" }>;

// People are measured under their index, so "0" is the first of the two children.
test.each([
  ["一只猫趴在草地上", "cat", 0.12],
  ["两个孩子在家门口", "0", 0.04],
  ["一辆红色跑车停在街上", "racer", 0.08],
])("%s: all of it is seen in any format, and none is small", (text, name, least) => {
  const brief = readBrief(text, 1);
  for (const [width, height] of [
    [160, 90],
    [90, 160],
    [120, 120],
  ] as const) {
    const frame = { brief, mood: moodOf(brief), width, height };
    const { camera, parts } = layOut(frame, brief.subject as Standing)!;
    const { cut, seen } = survey(width, height, camera, parts).sizes.get(name)!;
    expect(cut).toBe(0);
    expect(seen).toBeGreaterThan(least);
  }
});
