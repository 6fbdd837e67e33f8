import { createHash } from "node:crypto";
import { interiorCatalog } from "./interiorCatalog";
import {
  defaultInteriorOptions,
  firstStyleOf,
  interiorDescription,
  readInteriorOptions,
} from "./interiorOptions";

const first = defaultInteriorOptions();
const shape = "请核对原装修场景、风格与自定义描述";
const foreign = "所选风格不属于当前原装修场景";

test.each<[string, object]>([
  [shape, { more: 1 }],
  [shape, { custom: undefined }],
  [shape, { prompt: "长".repeat(100_001) }],
  [foreign, { sceneId: "1" }],
  [foreign, { styleId: 91 }],
  [foreign, { sceneId: 99 }],
])("a style is refused: %s", (message, change) => {
  expect(() => readInteriorOptions({ ...first, ...change })).toThrow(message);
});

test("an instruction names the scene, and the style or the user's own wish", () => {
  const brief = interiorCatalog.scenes[0]?.styles[0]?.prompt;
  expect(first).toEqual({ sceneId: 1, styleId: 101, custom: false, prompt: "" });
  expect(interiorDescription({ ...first, prompt: "留着" })).toBe(
    `原装修场景：别墅外观\n原参考风格：新中式\n${brief}`,
  );
  const own = { ...firstStyleOf(3), custom: true, prompt: " 蓝色\n窗帘 " };
  expect(interiorDescription(own)).toBe("原装修场景：卧室\n自定义设计要求：\n 蓝色\n窗帘 ");
  const blank = { ...own, prompt: " " };
  expect(interiorDescription(blank, false)).toContain("自定义设计要求：");
  expect(() => interiorDescription(blank)).toThrow("请输入设计风格描述");
});

test("scenes that shipped stay word for word, since orders repeat them", () => {
  const shipped = JSON.stringify(interiorCatalog.scenes.slice(0, 7));
  expect(createHash("sha256").update(shipped).digest("hex").slice(0, 16)).toBe("05831f0df2fce23f");
});
