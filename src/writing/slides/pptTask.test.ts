import { formatPptOutline, pptTopic, readPptChat, readPptOutline } from "./pptTask";

const point = (text: string) => ({ subtitle: text, content: `${text}的内容` });
const page = (title: string, count = 1) => ({
  chapter_detail_page_title: title,
  chapter_detail_content_title: Array.from({ length: count }, (_, index) => point(`点${index}`)),
});
const outline = (chapters: number, pages: number, points: number) => {
  const contents = Array.from({ length: chapters }, (_, index) => `章${index}`);
  return {
    title: "主题",
    contents,
    textList: contents.map((chapter_title) => ({
      chapter_title,
      chapter_content: Array.from({ length: pages }, () => page("页", points)),
    })),
  };
};

test.each([
  ["the largest", outline(6, 3, 5), ""],
  ["a seventh chapter", outline(7, 1, 1), "PPT目录与章节不完整"],
  ["a fourth page", outline(1, 4, 1), "PPT章节与原目录不同"],
  ["a sixth point", outline(1, 1, 6), "PPT页面不完整"],
  ["another chapter", { ...outline(1, 1, 1), contents: ["章0 "] }, "PPT章节与原目录不同"],
  ["a broken character", { ...outline(1, 1, 1), title: "\ud83d" }, "PPT方案文字不完整"],
  ["too long a title", { ...outline(1, 1, 1), title: "😀".repeat(81) }, "PPT方案文字不完整"],
  ["more than asked for", { ...outline(1, 1, 1), extra: 1 }, "PPT目录与章节不完整"],
])("an outline with %s", (_, value, message) => {
  const read = () => readPptOutline(JSON.stringify(value));
  if (message === "") expect(read()).toEqual(value);
  else expect(read).toThrow(message);
});

test("a topic is trimmed and counted as people count", () => {
  expect(pptTopic("　一行\n两行 ")).toBe("一行\n两行");
  expect(pptTopic("😀".repeat(6000))).toHaveLength(12_000);
  for (const topic of [" \n", "a\u000bb", "😀".repeat(6001)])
    expect(() => pptTopic(topic)).toThrow("PPT方案文字不完整");
});

test("people read an outline chapter by chapter", () => {
  const text = formatPptOutline(JSON.stringify(outline(2, 1, 1)));
  expect(text.split("\n\n")).toEqual([
    "标题：主题",
    "目录：主题的章节\n1. 章0\n2. 章1",
    "章节：1\n章节内容标题1：页\n章节内容要点标题1：点0\n章节内容要点内容1：点0的内容",
    "章节：2\n章节内容标题2：页\n章节内容要点标题1：点0\n章节内容要点内容1：点0的内容",
  ]);
});

test("a chat holds each request once, and failures without an outline", () => {
  const requestId = "11111111-1111-4111-8111-111111111111";
  const failed = { requestId, topic: "茶", content: "", message: "没写成", status: "failed" };
  expect(readPptChat([failed])).toEqual([failed]);
  for (const chat of [[failed, failed], [{ ...failed, content: "{}" }], [{ ...failed, more: 1 }]])
    expect(() => readPptChat(chat)).toThrow("原PPT对话无法核验");
});
