import JSZip from "jszip";
import { readPptOutline } from "@/writing/slides/pptTask";
import { createService } from "../../service";
import { signIn } from "../../testing/signIn";
import { drawDeck } from "./deck/deck";
import { writeOutline } from "./outline/outline";

const write = (topic: string, seed = 1) => readPptOutline(writeOutline(topic, seed, 0.5));
const pagesOf = ({ textList }: ReturnType<typeof write>) =>
  textList.flatMap((chapter) => chapter.chapter_content);

test.each([
  ["年终述职报告，客户满意度高", "年终述职报告", "客户满意度高"],
  ["新员工入职培训，讲考勤、报销、安全、请假、加班、快递、值日", "新员工入职培训", "值日"],
  ["帮我做一个8页的手冲咖啡入门PPT，要有水温", "手冲咖啡入门", "水温"],
  ["人工智能与未来", "人工智能与未来", "人工智能"],
  ["客户拜访，带样品，准时到", "客户拜访", "带样品"],
])("%s becomes a talk with what was asked for", (topic, title, part) => {
  for (const seed of [1, 2, 3]) {
    const outline = write(topic, seed);
    expect(outline.title).toBe(title);
    expect(JSON.stringify(outline)).toContain(part);
    expect(JSON.stringify(outline)).not.toMatch(/[{}]{4}|\{\w+\}|undefined/);
  }
});

test("a plan to sell speaks of customers, and not of seats and rain", () => {
  const text = JSON.stringify(write("奶茶店夏季营销方案"));
  expect(text).toMatch(/客人/);
  expect(text).not.toMatch(/座位|下雨、停电|彩排/);
});

test("what was done, what went wrong and what comes next stand apart, and nothing is left out", () => {
  const done = ["销售额320万", "新客户28家", "签下两个老客户", "开了第二家店", "培训了6个新人"];
  const { textList } = write(`10页的季度总结，${done.join("，")}，退货率偏高，下季度主攻华东`);
  const chapterOf = (fact: string) =>
    textList.find((chapter) => JSON.stringify(chapter).includes(fact))?.chapter_title;
  for (const fact of done) expect(chapterOf(fact)).toMatch("做成的事");
  expect([chapterOf("退货率偏高"), chapterOf("主攻华东")]).toEqual(["问题和办法", "下一步"]);
});

test.each([
  ["8页的年终述职报告", 6],
  ["第三季度工作复盘，共十页", 8],
])("%s has a cover, a list of chapters and %i pages", (topic, pages) => {
  expect(pagesOf(write(topic))).toHaveLength(pages);
});

test("what is to have a page of its own is spoken of, and not its page", () => {
  const pages = pagesOf(write("季度复盘，客户反馈一页，新店选址占一页，最后一页写需要的支持"));
  const titles = pages.map((page) => page.chapter_detail_page_title);
  expect(titles).toEqual(expect.arrayContaining(["客户反馈", "新店选址", "需要的支持"]));
});

test("the same outline always gives the same file, with a slide for each page", async () => {
  const outline = write("端午节的由来");
  const file = await drawDeck(outline);
  jest.advanceTimersByTime(60_000);
  expect(Buffer.compare(await drawDeck(outline), file)).toBe(0);
  const names = Object.keys((await JSZip.loadAsync(file)).files);
  const slides = names.filter((name) => /^ppt\/slides\/slide\d+\.xml$/.test(name));
  expect(slides).toHaveLength(pagesOf(outline).length + 2);
});

test("before they pay, users see how an outline reads, and not its code", async () => {
  const call = await signIn(createService({ now: Date.now }), "13600000323");
  const { teamId } = (await call("commerce/workspace")).value;
  const order = { teamId, profileId: 323, model: "qwen-plus", topic: "年终述职报告" };
  const { quoteToken } = (await call("mobile/ppt-outline/quote", order)).value;
  const proof = await call("mobile/proof", { teamId, quoteToken });
  expect(proof.value.text).toMatch(/^标题：年终.*\n/);
});
