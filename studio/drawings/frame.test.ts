import { chartIn } from "./chartIn";
import { drawFrame } from "./frame";
import { frameIn, undrawnOnSheet } from "./frameIn";

test.each<[string, string]>([
  ["建队日手抄报，星星火炬边框，中间留着写字", "星星、火炬"],
  ["信纸，右下角有一只小猫", "小猫"],
  ["请柬，四周红色的玫瑰，中间空着写名字", "红色玫瑰"],
  ["新春小报，花边，中间写字", "灯笼、福字"],
])("“%s” leaves space between %s", (text, names) => {
  expect(
    frameIn(text)
      ?.ornaments.map((one) => one.text)
      .join("、"),
  ).toBe(names);
});

test.each([
  "水墨山水，留白，一叶扁舟",
  "院子中间有一口井",
  "奶奶在给孙女写信",
  "新年贺卡，一只小老虎在拜年",
  "穿花边裙子的小女孩",
])("“%s” is a picture, and no frame", (text) => {
  expect(frameIn(text)).toBeUndefined();
});

test("what nobody can draw is missing at an edge, too", () => {
  expect(undrawnOnSheet("信纸，四周画独角兽，中间写字")?.name).toBe("独角兽");
});

test("a frame has its ornaments at the edge, and nothing in the middle", () => {
  const text = "信纸，四周画梅花，中间留空";
  const canvas = drawFrame({ text, seed: 1, width: 300, height: 400 }, frameIn(text)!);
  const coloursAt = (x: number, y: number, wide: number, high: number) => {
    const { data } = canvas.getContext("2d").getImageData(x, y, wide, high);
    return new Set(new Uint32Array(data.buffer)).size;
  };
  expect(coloursAt(70, 70, 160, 260)).toBe(1);
  expect(coloursAt(0, 0, 300, 50)).toBeGreaterThan(50);
});

test.each([
  ["洗手5步图，下面写上字", ["打湿", "抹肥皂", "搓手", "冲洗", "擦干"]],
  ["给孩子做一张穿鞋流程图：1.坐下 2.穿鞋子 3.站起来", ["坐下", "穿鞋子", "站起来"]],
  ["水果识字卡，苹果、香蕉、葡萄，涂色用", ["苹果", "香蕉", "葡萄"]],
  ["洗手6步图", []],
  ["水果店，苹果、香蕉、葡萄摆在木箱里", undefined],
])("“%s” is a chart of %j", (text, items) => {
  expect(chartIn(text)?.items).toEqual(items);
});

test("a chart names all that it has no picture for, and praise is never missing", () => {
  expect(undrawnOnSheet("量子步骤图：打湿、量子纠缠、熵增")?.name).toBe("量子纠缠、熵增");
  expect(undrawnOnSheet("一个小男孩，要很帅")).toBeUndefined();
});
