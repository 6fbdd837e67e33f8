/*
 * Fixes the arithmetic of the canvas in numbers: its size and the place of the photo, what is
 * refused, and how the options are told in words. A geometry that comes back from the service must
 * match the one computed here.
 */
import {
  defaultOutpaintOptions,
  type OutpaintOptions,
  outpaintDescription,
  outpaintGeometry,
  readOutpaintGeometry,
  readOutpaintOptions,
} from "./outpaintOptions";

const equal = (scale: number) => ({ ...defaultOutpaintOptions(), scale });
const free = (ratio: OutpaintOptions["ratio"], offsetX = 0, offsetY = 0) => ({
  ...defaultOutpaintOptions(),
  mode: "free" as const,
  ratio,
  offsetX,
  offsetY,
});

// The last four numbers are canvas width, canvas height, left and top. With 16:9 around 1000 by
// 1000 the width is 1777.8, so 1778, which leaves 389 on each side. Offset 0.5 puts the photo at
// 389 times 1.5, which is 583.5 and rounds to 584; offset -1 puts it at 0.
test.each<[string, object, [number, number], [number, number, number, number]]>([
  ["the first options", equal(120), [1000, 750], [1200, 900, 100, 75]],
  ["half a dot more", equal(150), [1001, 1000], [1502, 1500, 251, 250]],
  ["a photo of one dot", equal(101), [1, 1], [1, 1, 0, 0]],
  ["the most of a square", equal(200), [2828, 2828], [5656, 5656, 1414, 1414]],
  ["the photo at the left", free("16:9", -1, 1), [1000, 1000], [1778, 1000, 0, 0]],
  ["the photo near the right", free("16:9", 0.5), [1000, 1000], [1778, 1000, 584, 0]],
  ["a photo just wider than the canvas", free("3:2"), [1201, 800], [1201, 801, 0, 1]],
  ["a photo just narrower", free("3:2"), [1199, 800], [1200, 800, 1, 0]],
  ["a square that stays one", free("1:1"), [500, 500], [500, 500, 0, 0]],
])("a canvas is larger than its photo: %s", (_, options, [width, height], canvas) => {
  const geometry = outpaintGeometry({ width, height }, options);
  // Compares the values in the order of the keys, so moving a field of the geometry breaks this
  // too.
  expect(Object.values(geometry)).toEqual([
    canvas[0],
    canvas[1],
    width,
    height,
    ...canvas.slice(2),
  ]);
});

// A square of 2828 doubled to 5656 passes above, while 2829 doubled to 5658 is too much. An offset
// of 0.5 is refused in the equal mode, though the free mode takes it.
test.each<[string, object, [number, number]]>([
  ["扩图画布超过可处理范围", free("9:16"), [5000, 3000]],
  ["扩图画布超过可处理范围", equal(200), [2829, 2829]],
  ["原扩图图片尺寸无效", equal(100), [8193, 10]],
  ["原扩图模式、幅度、比例或原图位置无效", equal(201), [10, 10]],
  ["原扩图模式、幅度、比例或原图位置无效", { ...equal(120), offsetX: 0.5 }, [10, 10]],
  ["原扩图模式、幅度、比例或原图位置无效", { ...equal(120), scale: "120" }, [10, 10]],
  ["原扩图模式、幅度、比例或原图位置无效", { ...equal(120), more: 1 }, [10, 10]],
])("a canvas is refused: %s", (message, options, [width, height]) => {
  expect(() => outpaintGeometry({ width, height }, options)).toThrow(message);
});

test("a canvas that the service made otherwise is refused", () => {
  const photo = { width: 1000, height: 750 };
  const geometry = outpaintGeometry(photo, equal(120));
  // Returns a function, because toThrow has to make the call itself.
  const read = (given: object) => () => readOutpaintGeometry(given, photo, equal(120));
  expect(read(geometry)()).toEqual(geometry);
  expect(read({ ...geometry, left: 101 })).toThrow("原扩图画布或原图位置已变化");
  expect(read({ ...geometry, more: 0 })).toThrow("原扩图画布或原图位置已变化");
});

test("the options are told in words", () => {
  expect(outpaintDescription(readOutpaintOptions(equal(120)))).toBe("等比例扩图 · 幅度120%");
  // Negative zero must read as 0, or one place would have two descriptions.
  expect(outpaintDescription(free("16:9", 0.5, -0))).toBe("自由扩图 · 16:9 · 原图位置(0.5,0)");
  // JavaScript writes numbers this small with an exponent, and the description keeps that form.
  expect(outpaintDescription(free("1:1", 1, -2.5e-7))).toContain("(1,-2.5e-7)");
});
