import { type Brief, isTold, unnamed } from "./brief";
import { wordsOf } from "./fields";
import { type Form, fittingTables, type Tables } from "./form";
import { headlinesFor } from "./headlines";
import { heroOf } from "./hero";
import { petitionOf } from "./petition";
import { remarksOn } from "./remarks";
import { sortPhrases } from "./sortPhrases";
import { stagesIn } from "./stages";
import { saidTo } from "./verses";
import { voiceOf } from "./voice";

/** What somebody can't decide on: "要不要回老家养蜂". */
/** Whose mind a shop wants to know. */
const asked =
  /(?:想知道|了解|调查|问问)([^，。]{2,8}?)(?:[愿会想需]|喜不|是否|最|对|怎么|在意|担心|花)/;
const choice = /(?:要不要|该不该|应不应该|值不值得|是否|能不能)([^，,。？?！!]{2,24})/;
const wish = /(?:想要?|希望|打算|梦想是|愿望是)([^，。]{2,24})/;

/** The signs that `readForm` describes. */
const signsOf = (brief: Brief) => [
  brief.thing === brief.subject ? "" : "整句",
  brief.field === "life" ? "未知" : "",
  isTold(brief) ? "细说" : "",
  voiceOf(brief.text),
];

/** The phrases that can fill the slots of a text about a wish. */
export function phrasesFor(form: Form, brief: Brief, known: Tables): Tables {
  const { text, subject, thing, points, field, account } = brief;
  const words = wordsOf(field);
  const own = fittingTables(
    form,
    [text, ...signsOf(brief)].join("\n"),
    jobIn(text)?.replace(/^(?:兼职|全职|临时|[早晚夜]班)/, ""),
  );
  const merits = own.merit?.length ? own.merit : words.merit;
  return {
    account,
    name: [nameOf(brief, saidTo(account).name)],
    beginning: [beginningOf(text)],
    ...petitionOf(brief),
    point: merits,
    good: merits,
    item: merits,
    follow: [],
    tail: remarksOn("tail", text),
    chat: remarksOn("chat", text).slice(0, 1),
    call: remarksOn("call", text).slice(0, 2),
    headline: headlinesFor(brief, sortPhrases(brief).good),
    reader: [readerOf(brief).replace(/^给/, "")],
    polled: [asked.exec(text)?.[1] ?? "可能用得上的人"],
    choice: [choice.exec(text)?.[1] ?? subject],
    wished: [wish.exec(text)?.[1] ?? subject],
    older: [olderIn(text)],
    ...stagesIn(text),
    ...words,
    ...own,
    ...known,
    merit: merits,
    subject: [subject],
    thing: [thing],
    ...staffIn(text, thing === unnamed ? subject : thing),
    text: [text.replace(/[。！!？?，,]+$/, "")],
    seconds: [/(\d+)\s*秒/.exec(text)?.[1] ?? "45"],
    more: [points.map((point) => `，${point}`).join("")],
  };
}

/** Who a text is for: "天天熬夜的表姐" is named last, whatever is told of her. */
function readerOf({ text, subject, thing }: Brief): string {
  const [, last] = /的([^的，,。]{1,6})$/.exec(text) ?? [];
  const someone = last && heroOf(last) === last ? last : undefined;
  if (someone || thing === subject) return someone ?? subject;
  return heroOf(subject.split("的").at(-1) ?? "") ?? heroOf(subject) ?? subject;
}

/** Whom an advert looks for: "宠物店招洗护师", "招聘小区快递驿站夜班分拣员". */
const jobIn = (text: string) => namedJobIn(text)?.replace(/^(?:人|工|工人|员工)$/, "帮工");
const namedJobIn = (text: string) =>
  /(?:招聘?|聘|急招|诚聘|找)(?:一?[名位个]|\d+[名位个人])?([^，,。、\d待牌]{2,14}?)(?=$|[，,。、\d]|[一两三四五]名)/.exec(
    text,
  )?.[1];

/** Who looks for staff, by the trade: "火锅店招3名服务员". */
const employer =
  /^(?:我们?的?|本)?((?!们)[^，,。招聘我]{1,10}[店馆铺摊厂坊院园校所吧司站])(?:现在?|长期|急|诚)?(?:招|聘)/;

const headcount = /[\d一二两三四五六七八九十]+(?=[名位个](?![月年天星]))/;

/** Whom an advert looks for, how many, and for what trade. */
function staffIn(text: string, subject: string): Tables {
  const job = jobIn(text);
  const [count] = (job && headcount.exec(text)) || [];
  return {
    employer: [employer.exec(text)?.[1] ?? ""],
    headcount: [count ? `${count}名` : ""],
    job: [job ?? subject],
  };
}

/** How old somebody is in ten years. */
function olderIn(text: string): string {
  const age = /(\d+)岁/.exec(text)?.[1];
  return age ? `${Number(age) + 10}岁了` : "老了一点";
}

/** What a text is called: whom it is for, what it is about, or how it begins. */
function nameOf({ thing, subject, account: [first = subject] }: Brief, reader?: string): string {
  if (reader) return `写给${reader}`;
  const [beginning = ""] = first.replace(/^我想(.)\1/, "").split("，");
  return thing === unnamed ? beginning : thing;
}

/** In characters. */
const longestBeginning = 20;

/** The first two clauses, if they are short enough for a title. */
function beginningOf(text: string): string {
  const [first = text, second] = text.split(/[，,。；;！!？?\n]+/);
  const isShort = second && first.length + second.length < longestBeginning;
  return isShort ? `${first}，${second}` : first;
}
