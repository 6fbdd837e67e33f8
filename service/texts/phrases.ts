import { type Brief, isTold, unnamed } from "./brief";
import { wordsOf } from "./fields";
import { type Form, fittingTables, type Tables } from "./form";
import { headlinesFor } from "./headlines";
import { heroOf } from "./hero";
import { leaveIn, petitionOf } from "./petition";
import { remarksOn } from "./remarks";
import { sortPhrases } from "./sortPhrases";
import { stagesIn } from "./stages";
import { gistOf } from "./telling";
import { saidTo } from "./verses";
import { voiceOf } from "./voice";

/** What somebody can't decide on: "要不要回老家养蜂". */
/** Whose mind a shop wants to know. */
const asked =
  /(?:想知道|了解|调查|问问)([^，。]{2,8}?)(?:[愿会想需]|喜不|是否|最|对|怎么|在意|担心|花)/;
const choice = /(?:要不要|该不该|应不应该|值不值得|是否|能不能)([^，,。？?！!]{2,24})/;
const wish = /(?:想要?|希望|打算|梦想是|愿望是)([^，。]{2,24})/;

/** "小区加装电梯动员会" is called for the lift. */
const called = /([^，。]{2,14}?)的?(?:工作)?(?:动员|说明|启动)/;

/** The signs that `readForm` describes. */
const signsOf = (brief: Brief) => [
  brief.thing === brief.subject ? "" : "整句",
  brief.field === "life" ? "未知" : "",
  isTold(brief) ? "细说" : "",
  voiceOf(brief.text),
];

/** What the user doesn't want to have: "不要玫瑰", "不要粉色". */
const unwanted =
  /(?<!要)(?:不要|不喜欢|讨厌)([\p{Script=Han}]{1,4}?)色?(?=$|[，。、的])|对([\p{Script=Han}]{1,4}?)过敏/gu;

/** Nothing that names what the user has ruled out. */
function allowed(tables: Tables, text: string): Tables {
  const words = [...text.matchAll(unwanted)].map(([, word = "", other = word]) => other);
  // Nobody thanks both parents of whoever has lost one.
  if (/[爸妈父母].{0,3}(?:走得早|去世|不在了|过世)/.test(text)) words.push("父母", "爸妈");
  if (words.length === 0) return tables;
  return Object.fromEntries(
    Object.entries(tables).map(([name, phrases]) => [
      name,
      phrases?.filter((phrase) => !words.some((word) => phrase.includes(word))),
    ]),
  );
}

/** What an apprentice does depends on where they learn. */
const taskIn = (text: string) =>
  jobIn(text)
    ?.replace(/^(?:周末|寒假|暑假|长期)?(?:兼职|全职|临时|[早晚夜]班)/, "")
    .replace(/^(?:老师|帮工|助理|实习生|.{1,3}学徒)?$/, text);

/** The phrases that can fill the slots of a text about a wish. */
export function phrasesFor(form: Form, brief: Brief, known: Tables): Tables {
  const { text, subject, thing, points, field, account } = brief;
  const words = wordsOf(field);
  const fitting = fittingTables(form, [text, ...signsOf(brief)].join("\n"), taskIn(text));
  const own = allowed(fitting, text);
  const merits = own.merit?.length ? own.merit : words.merit;
  return {
    account,
    name: [nameOf(brief, saidTo(account).name)],
    gist: [gistIn(text)],
    ...petitionOf(brief),
    point: merits,
    good: merits,
    item: merits,
    tail: remarksOn("tail", text),
    chat: remarksOn("chat", subject).slice(0, 1),
    call: remarksOn("call", text).slice(0, 2),
    headline: headlinesFor(brief, sortPhrases(brief).good),
    reader: [readerOf(brief).replace(/^给/, "")],
    polled: [asked.exec(text)?.[1] ?? "可能用得上的人"],
    choice: [choice.exec(text)?.[1] ?? subject],
    wished: [wish.exec(text)?.[1] ?? subject],
    older: [olderIn(text)],
    cause: [called.exec(text)?.[1] ?? subject],
    ...stagesIn(text),
    ...words,
    ...own,
    ...leaveIn(text),
    ...known,
    merit: merits,
    subject: [subject],
    thing: [thing],
    ...staffIn(text, thing === unnamed ? subject : thing),
    text: [text.replace(/[。！!？?，,]+$/, "")],
    more: [points.map((point) => `，${point}`).join("")],
  };
}

const kin =
  /^(?:写?给|鼓励|安慰)?我?(老[公婆]|[爸妈]{1,2}|爷爷|奶奶|外[公婆]|姥[姥爷]|女儿|儿子|闺女|孩子|弟弟?|妹妹?|哥哥?|姐姐?|[表堂][哥姐弟妹]|闺蜜|徒弟|同桌|室友)(?!的)/;
const colleague =
  /(?:员工|同事|徒弟|学生|朋友|店长)([小阿老]\p{Script=Han}|\p{Script=Han}[姐哥叔姨])/u;

/** Who a text is for: "天天熬夜的表姐" is named last, whatever is told of her. */
export function readerOf({ text, subject, thing }: Brief): string {
  const [, whom = ""] = /的([^的，,。]{1,4})(?=，|$)/.exec(subject) ?? [];
  const known = kin.exec(text)?.[1] ?? kin.exec(whom)?.[1] ?? colleague.exec(text)?.[1];
  if (known) return known.replace(/^[爸妈弟妹哥姐]$/, "$&$&");
  const [, last] = /的([^的，,。]{1,6})$/.exec(text) ?? [];
  const someone = last && heroOf(last) === last ? last : undefined;
  if (someone || thing === subject) return someone ?? subject;
  return heroOf(subject.split("的").at(-1) ?? "") ?? heroOf(subject) ?? subject;
}

/** Whom an advert looks for: "宠物店招洗护师", "招聘小区快递驿站夜班分拣员". */
const jobIn = (text: string) =>
  (/招[工人](?=$|[，。])/.test(text) ? "帮工" : namedJobIn(text))?.replace(
    /^(?:人|工|工人|员工)$/,
    "帮工",
  );
const namedJobIn = (text: string) =>
  /(?:招聘?|聘|急招|诚聘|(?<!好)找)(?:一?[名位个]|\d+[名位个人])?([^，,。、\d待牌]{2,14}?)(?=$|[，,。、\d]|[一两三四五][名人位])/.exec(
    text,
  )?.[1];

/** Who looks for staff, by the trade: "火锅店招3名服务员". */
const employer =
  /^(?:我们?的?|本)?((?!们)[^，,。招聘我]{1,10}(?:[店馆铺摊厂坊院园校所吧司站]|民宿|客栈|超市|餐厅))(?:现在?|长期|急|诚)?(?:招|聘)/;

const headcount =
  /(?<![管带]过?)(?<!\d)[\d一二两三四五六七八九十]+(?=[名位个](?![月年天星])|人(?=$|，))/;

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
function nameOf(
  { text, thing, subject, account: [first = subject] }: Brief,
  reader?: string,
): string {
  if (reader) return `写给${reader}`;
  // Many write the title first: "邻居张爷爷的鸽子。"
  const [, title] = /^([^，。了]{2,14})。/.exec(text) ?? [];
  if (title) return title;
  const [beginning = ""] = first.replace(/^我想(.)\1/, "").split("，");
  return thing === unnamed ? beginning : thing;
}

/** In characters. */
const longestTitle = 26;

/** What happened and how it ended, if that is short enough for a title. */
function gistIn(text: string): string {
  const gist = gistOf(text);
  return gist.length > longestTitle ? (gist.split("，")[0] ?? gist) : gist;
}
