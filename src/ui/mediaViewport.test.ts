import { createMediaViewport, intersectsMediaViewport } from "./mediaViewport";

describe("a box near a window of 400 by 800", () => {
  const cases: [string, [number, number, number, number], number | undefined, boolean][] = [
    ["inside", [0, 100, 100, 100], undefined, true],
    ["159 points below it", [0, 959, 100, 100], undefined, true],
    ["160 points below it", [0, 960, 100, 100], undefined, false],
    ["just below it, without a margin", [0, 800, 100, 100], 0, false],
    ["just above it", [0, -100, 100, 100], 1000, false],
    ["partly above it", [0, -99, 100, 100], undefined, true],
    ["just left of it", [-100, 0, 100, 100], undefined, false],
    ["just right of it", [400, 0, 100, 100], undefined, false],
    ["without a width", [0, 0, 0, 100], undefined, false],
    ["without a place yet", [Number.NaN, 0, 100, 100], undefined, false],
    ["with a negative margin", [0, 0, 100, 100], -1, false],
  ];
  it.each(cases)("%s", (_, box, margin, expected) => {
    expect(intersectsMediaViewport(...box, 400, 800, margin)).toBe(expected);
  });

  it("is nowhere near a window without a size", () => {
    expect(intersectsMediaViewport(0, 0, 100, 100, 0, 800)).toBe(false);
  });
});

it("asks each listener once a pass, and none that was removed or added meanwhile", () => {
  const passes: (() => void)[] = [];
  const viewport = createMediaViewport((pass) => passes.push(pass));
  const heard: string[] = [];
  viewport.subscribe(() => {
    heard.push("first");
    removeSecond();
    viewport.subscribe(() => heard.push("late"));
    viewport.notify();
  });
  const removeSecond = viewport.subscribe(() => heard.push("second"));

  viewport.notify();
  viewport.notify();
  expect(passes).toHaveLength(1);
  passes[0]?.();
  expect(heard).toEqual(["first"]);
  expect(passes).toHaveLength(2);
  passes[1]?.();
  expect(heard).toEqual(["first", "first", "late"]);
});
