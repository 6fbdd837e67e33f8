import type { AnalysisMode } from "@/desktop/analysis/analysisRequest";
import { scenesOf } from "./filmScenes";

/** A picture of 20 seconds in which someone pauses twice, and a short one. */
const film = { length: 24, hasSound: true, cuts: [0.3, 20], pauses: [6, 13, 22] };

test.each<[string, AnalysisMode, number[]]>([
  ["its pictures", 1, [0, 20]],
  ["what is said", -1, [0, 6, 13, 22]],
  ["both, where one picture is long", 0, [0, 6, 13, 20]],
])("a film is divided by %s", (_, mode, begins) => {
  const scenes = scenesOf(film, mode);
  expect(scenes.map((scene) => scene.begins)).toEqual(begins);
  expect(scenes.map(({ ends }) => ends)).toEqual([...begins.slice(1), 24]);
});

test("of too many scenes the shortest go", () => {
  const cuts = Array.from({ length: 170 }, (_, index) => 2 * (index + 1) - (index < 21 ? 0.5 : 0));
  const scenes = scenesOf({ length: 342, hasSound: false, cuts, pauses: [] }, 1);
  expect(scenes).toHaveLength(150);
  expect(scenes.at(-1)).toEqual({ begins: 340, ends: 342 });
});
