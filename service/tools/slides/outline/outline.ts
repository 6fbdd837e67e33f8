import { type PptOutline, readPptOutline } from "@/writing/slides/pptTask";
import { refuse } from "../../../refusal";
import { bookOf, writeByBook } from "../../../texts/bookTexts";
import { matchesFor } from "../../../texts/choose";
import { createDice } from "../../../texts/dice";
import { numberOf } from "../../../texts/numbers";
import { clausesOf, readRequest, readWish } from "../../../texts/wish";
import { outlineOf, readDraft } from "./draft";
import { pagesIn, shortened, withPages } from "./pages";

const title = "智能PPT";

/** How long a talk is to be; "前三页" and "第3页" are parts of it. */
const length =
  /(?<![第前后每各用占\d])(?:一?共|大约|大概|约)?(\d+|[二两三四五六七八九十]+)\s*页(?:左右|以内)?[的：:]?/;
/** "客户反馈一页" and "最后一页写客户反馈" speak of the same. */
const share = /(?:最后|各|占|用)*(?<![\d十每第])[一1]\s*页(?!纸)(?:上?[写讲放]|是)?/g;
const file = /的?(?:ppt|幻灯片|演示文稿)/gi;

/** "我要给客户讲我们的服务" says whom it is for. */
const audience = /^我?们?(?:想|要)*(?:给|向|对)[^，。]{1,8}?(?:讲讲?|介绍一?下?|汇报)(?=..)/;

/** A talk has a cover and a list of its chapters beside its pages. */
const frame = 2;

/** Plans a talk about a topic. */
export function writeOutline(topic: string, seed: number, room: number): string {
  const json = JSON.stringify(plan(topic, seed, room));
  readPptOutline(json);
  return json;
}

function plan(topic: string, seed: number, room: number): PptOutline {
  const book = bookOf(title);
  const told = topic.replace(share, "");
  const { matter } = readRequest(told.replace(length, "").replace(file, ""), book);
  const [name = matter, ...points] = clausesOf(matter.replace(audience, ""));
  const isKnown = matchesFor(book, "大纲", readWish(name), createDice(seed)).length > 0;
  const around = [isKnown && "有大纲", points.length > 0 && "有要点"].filter(Boolean).join(" ");
  const written = writeByBook(title, [name, ...points].join("，"), {
    seed,
    room,
    around,
    given: {},
  });
  const draft = withPages({ ...readDraft(written), title: name }, book, seed);
  const asked = numberOf(length.exec(told)?.[1] ?? "0");
  const most = pagesIn(draft) + frame;
  if (most < asked * 0.6)
    refuse(400, `这些内容够做${most}页左右。请再写几条要讲的，或把页数改少一点。`);
  return outlineOf(asked ? shortened(draft, asked - frame) : draft);
}
