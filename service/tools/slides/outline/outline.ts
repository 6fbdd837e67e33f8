import { type PptOutline, readPptOutline } from "@/writing/slides/pptTask";
import { refuse } from "../../../refusal";
import { type Brief, readBrief } from "../../../texts/brief";
import { NothingToSay } from "../../../texts/compose";
import { type Form, readForm } from "../../../texts/form";
import { writeText } from "../../../texts/writeText";
import { readCorrected, readDraft } from "./draft";
import { kinds, lesson, talk } from "./forms";
import { talks } from "./talks";

const length = /(?:大约|大概|约)?(\d+)\s*页(?:左右|以内)?的?/;
const file = /的?(?:ppt|幻灯片|演示文稿)/gi;
/** What users say before what they want to have in it. */
const lead = /^(?:内容(?:包括|是|有)|要讲|讲讲|讲|要有|要|包括|包含)/;

/** Plans a talk about a topic. Who sends an outline back with corrections gets just that. */
export function writeOutline(topic: string, seed: number, room: number): string {
  const outline = readCorrected(topic) ?? plan(topic, seed, room);
  const json = JSON.stringify(outline);
  readPptOutline(json);
  return json;
}

function plan(topic: string, seed: number, room: number): PptOutline {
  const brief = readBrief(topic.replace(length, "").replace(file, ""));
  const wish = {
    ...brief,
    subject: cut(brief.subject.replace(/^给/, ""), 36),
    points: brief.points.map((point) => cut(point.replace(lead, ""), 36)),
    length: undefined,
  };
  try {
    const form = formFor(wish);
    // What the talk says anyway needs no point of its own.
    const points = wish.points.filter((point) => !form.text.includes(`- ${point}：`));
    const written = writeText(form, { ...wish, points }, { seed, room });
    const outline = readDraft(written.replace(/的你(?!们)/g, "的人"));
    const slides = Number(length.exec(topic)?.[1] ?? 20);
    return shortened(outline, slides - 2);
  } catch (error) {
    if (error instanceof NothingToSay) refuse(400, "请再说得具体一些，例如讲什么、讲给谁听。");
    throw error;
  }
}

const cut = (text: string, most: number) => {
  const letters = [...text];
  return letters.length > most ? `${letters.slice(0, most - 1).join("")}…` : text;
};

const question = /怎么|怎样|如何|什么|几|多少|吗$/;
const forms = new Map<string, Form>();

/** Where there is something to say, it is said. What a talk is called says more of its kind than what is to be in it. */
function formFor({ subject, text, points }: Brief): Form {
  const find = (words: string, among = [...talks, ...kinds]) =>
    among.find(({ signs }) => signs.test(words));
  const own = points.length > 2 ? find(text, [lesson]) : undefined;
  const asked = own ? points.filter((point) => question.test(point)) : [];
  if (asked.length > 1)
    refuse(400, `「${asked[0]}」还答不上来，请把答案也写进来，例如“过敏怎么办：先停三天”`);
  const written = (find(subject, talks) ?? own ?? find(subject) ?? find(text) ?? talk).form;
  const form = forms.get(written) ?? readForm(written);
  forms.set(written, form);
  return form;
}

/** Leaves out the last page of the fullest chapter until the talk is as short as was asked for. */
function shortened(outline: PptOutline, most: number): PptOutline {
  const chapters = outline.textList.map((chapter) => chapter.chapter_content.slice(0, 3));
  const count = () => chapters.flat().length;
  while (count() > Math.max(most, chapters.length)) {
    const fullest = chapters.reduceRight((one, other) => (other.length > one.length ? other : one));
    fullest.pop();
  }
  const textList = outline.textList.map((chapter, index) => ({
    ...chapter,
    chapter_content: chapters[index] ?? [],
  }));
  return { ...outline, textList };
}
