/*
 * Writes the outline of a talk as plain text. The topic is freed of its audience and must then be
 * a known kind of talk, a report with points or a lesson with enough points. The slide tool's own
 * outline is made from it, read back into chapters and pages, and set out as headed lists with one
 * tip at the end.
 */
import { readPptOutline } from "@/writing/slides/pptTask";
import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { lesson } from "../../slides/outline/forms";
import { writeOutline } from "../../slides/outline/outline";
import { talks } from "../../slides/outline/talks";

/** For whom it is, is no part of it: "给社区居民讲". */
const audience =
  /，?[给向对][^，]{2,8}(?:讲|汇报|介绍|看)$|^[给向对][^，]{2,6}?(?:讲|汇报|介绍)(?=.{3})/;
/** These are made of what their speaker has done. */
const reports = /述职|总结|汇报|复盘|转正|竞聘|季度/;
const seeds = 2 ** 31;
const advice = [
  "每页只讲一个观点，文字不超过六行，能用图就不用表。",
  "先写每页的标题，连起来读一遍通顺，再做内容。",
  "正式讲之前对着计时器讲一遍，超时就先删例子。",
];

/** The outline of a talk as a text: its chapters with their pages and points. */
export function writeTalk({ text: written, points }: Brief, dice: Dice): string {
  // "垃圾分类，给社区居民讲" becomes "垃圾分类". Where the audience is all there is, the text stays whole.
  const text = written.replace(audience, "") || written;
  const [subject = text] = text.split("，");
  const isReport = reports.test(subject) && points.length > 1;
  const isKnown = isReport || talks.some(({ signs }) => signs.test(subject));
  const isLesson = lesson.signs.test(written) && points.length > 2;
  // A report needs two points and a lesson three, unless the subject fits a known talk.
  if (!isKnown && !isLesson) refuse(400, "这个题目的要点还给不出来，请再写上三四条要讲的内容。");
  // A lesson is handed over with exactly one "讲" in front, whether or not the user wrote it. The
  // title below drops it again.
  const outline = readPptOutline(
    writeOutline(
      isKnown ? text : `讲${text.replace(/^讲/, "")}`,
      Math.floor(dice.next() * seeds),
      0.5,
    ),
  );
  const chapters = outline.textList.map(({ chapter_content: pages }, index) => {
    const name = outline.contents[index] ?? "";
    // A page named like its chapter adds no line, as the name already stands in the heading.
    const points = pages.flatMap((page) => [
      ...(page.chapter_detail_page_title === name ? [] : [page.chapter_detail_page_title]),
      ...page.chapter_detail_content_title.map(
        (point) => `　· ${point.subtitle}：${point.content}`,
      ),
    ]);
    return [`【${index + 1}. ${name}】`, ...points].join("\n");
  });
  return [
    `PPT大纲：${isKnown ? outline.title : outline.title.replace(/^讲/, "")}`,
    ...chapters,
    `制作建议：${dice.pick(advice)}`,
  ].join("\n\n");
}
