import { readPptOutline } from "@/writing/slides/pptTask";
import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { writeOutline } from "../../slides/outline/outline";
import { talks } from "../../slides/outline/talks";

/** For whom it is, is no part of it: "给社区居民讲". */
const audience =
  /，?[给向对][^，]{2,8}(?:讲|汇报|介绍|看)$|^[给向对][^，]{2,6}?(?:讲|汇报|介绍)(?=.{3})/;
const seeds = 2 ** 31;
const advice = [
  "每页只讲一个观点，文字不超过六行，能用图就不用表。",
  "先写每页的标题，连起来读一遍通顺，再做内容。",
  "正式讲之前对着计时器讲一遍，超时就先删例子。",
];

/** The outline of a talk as a text: its chapters with their pages and points. */
export function writeTalk({ text: written, points }: Brief, dice: Dice): string {
  const text = written.replace(audience, "") || written;
  const isKnown = talks.some(({ signs }) => signs.test(text));
  if (!isKnown && points.length < 2)
    refuse(400, "这个题目的要点还给不出来，请再写上三四条要讲的内容。");
  const outline = readPptOutline(writeOutline(text, Math.floor(dice.next() * seeds), 0.5));
  const chapters = outline.textList.map(({ chapter_content: pages }, index) => {
    const name = outline.contents[index] ?? "";
    const points = pages.flatMap((page) => [
      ...(page.chapter_detail_page_title === name ? [] : [page.chapter_detail_page_title]),
      ...page.chapter_detail_content_title.map(
        (point) => `　· ${point.subtitle}：${point.content}`,
      ),
    ]);
    return [`【${index + 1}. ${name}】`, ...points].join("\n");
  });
  return [`PPT大纲：${outline.title}`, ...chapters, `制作建议：${dice.pick(advice)}`].join("\n\n");
}
