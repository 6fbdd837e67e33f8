import { setAround } from "./lettering";

const size = [900, 1200] as const;

test.each([
  ["早安", 1],
  ["欢迎参加我们的婚礼", 2],
  ["月亮是弯弯的船，载着我的梦", 2],
  ["香蕉3元一斤", 1],
  ["愿你三冬暖愿你春不寒愿你天黑有灯下雨有伞", 2],
])("“%s” is set whole, in %i rows", (text, count) => {
  const { blocks, isLegible } = setAround([{ text, at: 0, end: 0 }], ...size);
  const rows = blocks.flatMap((block) => block.rows);
  expect(isLegible).toBe(true);
  expect(rows).toHaveLength(count);
  expect(rows.join("")).toBe(text.replace("，", ""));
});

test("each edge has room for all that stands there, and nothing is set too small to be read", () => {
  const written = { at: 0, end: 0 };
  const { margins } = setAround(
    [
      { ...written, text: "中秋团圆", down: "top" },
      { ...written, text: "李家全体", down: "foot", side: "right" },
      { ...written, text: "花好月圆", side: "left" },
    ],
    ...size,
  );
  expect(margins).toMatchObject({ right: 0, middle: 0 });
  expect(Math.min(margins.top, margins.foot, margins.left)).toBeGreaterThan(60);
  const long = { ...written, text: "一".repeat(150) };
  expect(setAround([long], ...size).isLegible).toBe(false);
  const verse = { ...written, text: "愿你三冬暖愿你春不寒愿你天黑有灯下雨有伞" };
  expect(setAround([verse, verse, verse, verse], ...size).isLegible).toBe(false);
  const [column] = setAround([verse], ...size, "right").blocks;
  expect(column?.rows.join("")).toBe(verse.text);
  expect(setAround([verse], ...size, "right").margins.right).toBeGreaterThan(
    column!.rows.length * column!.size,
  );
});
