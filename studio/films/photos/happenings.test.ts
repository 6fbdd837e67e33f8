import { happeningsIn, lineIn, namesIn, phrases } from "./happenings";

test.each([
  ["微微一笑", "smile"],
  ["我微笑、风吹头发、镜头推近", "smile hair"],
  ["她说着说着笑了，点点头", "talk smile nod"],
  ["看着镜头轻轻眨眼，目光温柔，发丝随风飘动，背景轻微虚化", "facing blink hair soften"],
  ["海浪一层层涌上沙滩，云慢慢飘过，镜头缓缓向右移动", "water clouds"],
  ["花瓣从空中慢慢飘落，光线穿过树叶轻轻晃动", "falls light"],
  ["镜头围绕主体缓慢旋转半圈，光影随之变化，主体保持清晰稳定", "light"],
  ["她转过头来对着镜头笑，抬起头看雪，身后的树叶在风里摇动", "facing turn smile raise plants"],
  ["穿汉服的姑娘坐在窗边望着我", "facing"],
  ["她转头看向远方", "away"],
  ["她看向窗外，再看向镜头，抬头望向星空", "away facing raise"],
  ["奶奶说：“新年好！”", ""],
  ["让照片动起来，让树叶沙沙作响", "plants"],
  ["让云动起来", "clouds"],
])("on a photo it can be seen that %s", (script, happenings) => {
  expect(namesIn(happeningsIn(script)).join(" ")).toBe(happenings);
});

test.each([
  ["微笑，然后端起酒杯喝一口", "端起酒杯喝一口"],
  ["头发飘起来，裙子也飘", "裙子也飘"],
  ["苹果慢慢转动", "苹果慢慢转动"],
  ["眼睛看向左边，微笑", "眼睛看向左边"],
  ["模特走秀", "模特走秀"],
  ["让她生气", "让她生气"],
  ["让她戴帽子", "让她戴帽子"],
  ["让他站起来", "让他站起来"],
  ["水珠从青苹果上滑下来，镜头推近", "水珠从青苹果上滑下来"],
])("of “%s” nobody would see that %s", (script, undone) => {
  expect(happeningsIn(script).flatMap(({ clause, isPart }) => (isPart ? clause : []))).toEqual([
    undone,
  ]);
});

test("who only wants life in a photo asks for nothing more", () => {
  const script =
    "让照片有生命力，使照片生动起来，让画面动起来，让人物灵动起来，让她自然一点，让照片里的人栩栩如生";
  expect(happeningsIn(script).filter(({ isPart }) => isPart)).toEqual([]);
});

test("what is advised is understood when it is typed in", () => {
  for (const [name, phrase] of Object.entries(phrases))
    expect(happeningsIn(phrase)).toMatchObject([{ happenings: [name], isPart: false }]);
});

test.each([
  ["老板娘热情地说欢迎光临", "欢迎光临"],
  ["她说着说着笑了", undefined],
  ["妈妈在说话", undefined],
])("what is said has to be quoted: %s", (clause, line) => {
  expect(lineIn(clause)).toBe(line);
  expect(happeningsIn(clause)).toMatchObject([{ isPart: line !== undefined }]);
});
