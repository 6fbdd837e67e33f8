import type { Brief } from "./brief";
import { heroOf } from "./hero";

const wanted = /^我?(?:要求|希望|请求?(?!假)|申请|恳请|想要?)能?|能不能/;

/** What somebody has done already to make up for it. */
const remedy = /^(?:已|以后|今后|会|马上|立刻|补|退|赔|换|送|重[新做发])/;

/** "写一封请求调座位的信" says what is asked for in passing. */
const inPassing =
  /(?:请求|申请|要求|希望|想要?)([^，,。]{2,14}?)的?(?:信|申请书?|函|报告)(?=$|[，,。])/;

/** Whom a letter goes to, what has happened, and what its writer asks for. */
export function petitionOf({ text, account }: Brief) {
  // "给救了我爸的王师傅": what somebody has done, and then who that is.
  const [, deed, someone] =
    /给([^，,。]{1,14}(?:了|找回|送到|帮)[^，,。]{1,12}|(?:帮|照顾|救|教)[^，,。]{2,14})的([^的，,。]{1,12})(?:$|[，,。])/.exec(
      text,
    ) ?? [];
  const to =
    someone ??
    /(?:[给跟]|投诉|邀请(?!函))([^，,。]{1,12}?)(?:写|发|提|参加|来|[，,。]|的(?:.{0,2}信|申请|邀请|道歉|感谢|投诉))/.exec(
      text,
    )?.[1];
  // "感谢骨科的王医生治好了我爸的腿" is said to him.
  const thanks = /感谢(?!信)([^，,。]{2,})/.exec(text)?.[1];
  const thanked = thanks && heroOf(thanks);
  const [, whom, wish] = /向(.{2,8}?)(?:申请|请求|要求|提出)([^，,。]{2,14})/.exec(text) ?? [];
  const told = account
    .flatMap((phrase) => phrase.split("，"))
    .map((phrase) =>
      phrase.replace(
        /^(?:我想写+|写?给|跟)[^，]*?(?:的?(?:道歉|感谢|投诉)信?|信|函|申请|写个?投诉|假条|通知)(?:给[^，]*)?(?:说|，)?/,
        "",
      ),
    )
    .map((phrase) => phrase.replace(/^(?:因为|由于)/, ""))
    .map((phrase) => (thanked ? phrase.replace(new RegExp(`^.*感谢.*?${thanked}`), "您") : phrase))
    // Where others are named beside whoever is thanked, "他" may be any of them.
    .map((phrase) =>
      /感谢/.test(text) && /^.{0,4}[他她]/.test(phrase) && !/我.*[他她]/.test(phrase)
        ? phrase.replace(/(?<!其)[他她]/g, "您")
        : phrase,
    )
    .map((phrase) => phrase.replace(/^.{0,6}通知给[^，]*$/, ""))
    .map((phrase) => phrase.replace(/^邀请(?!函).{1,12}?(?=参加|来)/, "欢迎您"))
    .filter(
      (phrase) =>
        phrase !== "" &&
        !(deed && /^写给/.test(phrase)) &&
        !/^(?:投诉.{1,12}|邀请函|请柬)$/.test(phrase) &&
        !/^向.{2,8}(?:申请|请求|要求|提出)/.test(phrase),
    );
  // "从夜班调到白班" says more of what is wanted, and no reason for it.
  const details = told.filter((phrase) => wish && /^[从由改换调]/.test(phrase));
  const facts = [
    ...(deed ? [`您${deed}`] : []),
    ...told.filter((phrase) => !wanted.test(phrase) && !details.includes(phrase)),
  ];
  const passing =
    wish ?? inPassing.exec(text)?.[1] ?? /写一?[个份封]([^，,。]{2,8}?)的?申请/.exec(text)?.[1];
  const requests = told.filter((phrase) => wanted.test(phrase));
  if (passing && requests.length === 0) requests.push([passing, ...details].join("，"));
  // "给小区业主写一个停水通知" names the matter, and all else is what there is to know of it.
  const [order = "", matter = ""] =
    /[^，,。]*?(?:写|发|拟|出|做)?一?[个份则条篇张]?((?<=[个份则条篇张写发拟出]|^)[^，,。给写发拟]{1,10}?)的?(?:通知|公告)/.exec(
      text,
    ) ?? [];
  const noticed = text.replace(order, "").replace(/^[，,：:。\s]+|[。，,]+$/g, "");
  return {
    notice: [matter],
    noticed: [
      [matter, noticed].filter((part) => part && !noticed.startsWith(`${part}，`)).join("："),
    ],
    to: [
      (to ?? whom ?? thanked)?.replace(/(公司|单位|学校|小学|中学|幼儿园)$/, "$1领导") ??
        "________",
    ],
    mishap: [`${facts.filter((phrase) => !remedy.test(phrase)).join("，")}`],
    remedy: [facts.filter((phrase) => remedy.test(phrase)).join("，")],
    facts: [facts.length > 0 ? `${facts.join("，")}。` : ""],
    reason: [facts.length > 0 ? `${facts.join("，")}。为此，` : ""],
    request: [requests.map((phrase) => phrase.replace(wanted, "")).join("；") || "尽快查看并处理"],
  };
}
