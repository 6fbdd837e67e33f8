import type { Brief } from "./brief";
import { heroOf } from "./hero";

const wanted = /^我?(?:要求|希望|请求?(?!假)|申请|恳请|想要?)能?|能不能/;

/** What somebody has done already to make up for it. */
const remedy = /^(?:我们?)?(?:已|以后|今后|会|马上|立刻|补|退|赔|换|送|重[新做发])/;

/** "写一封请求调座位的信" says what is asked for in passing. */
const inPassing =
  /(?:请求|申请|要求|希望|想要?)([^，,。]{2,14}?)的?(?:信|申请书?|函|报告)(?=$|[，,。])/;

/** "否则从房租里扣" belongs to what is asked for. */
const otherwise = /^(?:否则|不然|要不然?)/;

/** "地下车库想装充电桩" asks for it in the middle. */
const within = /(?<=.)想(?=[装换借用办调加修租])/;

const letters = "(?:道歉|感谢|投诉)";
/** "给救了我爸的王师傅": what somebody has done, and then who that is. */
const doer =
  /给([^，,。]{1,14}(?:了|找回|送到|帮)[^，,。]{1,12}|(?:帮|照顾|救|教)[^，,。]{2,14})的([^的，,。]{1,12})(?:$|[，,。])/;
const receiver =
  /(?:[给跟]|投诉(?!信)|邀请(?!函))([^，,。]{1,12}?)(?:写|发|提|参加|来|[，,。]|的(?:.{0,2}信|申请|邀请|道歉|感谢|投诉))/;
const formal = /向(.{2,8}?)(?:申请|请求|要求|提出)([^，,。]{2,14})/;
/** How a letter is asked for, which is no part of it. */
const orderly = new RegExp(
  `^(?:我想写+|写?给|跟)[^，]*?(?:的?${letters}信?|信|函|申请|写个?投诉信?|假条|通知)(?:给[^，]*)?(?:说|，)?|^.{0,6}通知给[^，]*$`,
);
const isOrder =
  /^(?:投诉.{1,12}|邀请函|(?:辞职|离职)(?:信|报告|申请书?)|请柬|.{0,8}(?:[致道]歉|感谢|投诉)信|.{0,4}情况说明|[给致].{1,8}(?:业主|居民|客户|顾客|家长|邻居|老师|朋友)们?|给.{1,12}(?:女士|先生|小姐|阿姨|师傅)|[给致][^，]{1,10}(?:公司|平台|商家|物业|单位))$|^向.{2,8}(?:申请|请求|要求|提出)/;

/** "市医院骨科刘医生" is called by his name. */
const titled =
  /[王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董程曹袁邓许沈曾彭吕苏卢蒋蔡贾丁魏薛叶余潘杜戴夏钟汪田任姜范方石姚谭廖邹熊金陆郝孔白崔康毛邱秦江史顾侯邵孟龙段雷钱汤尹黎](?:医生|大夫|护士|老师|师傅|教练|警官|主任|阿姨)/;

/** What the user tells, clause by clause, as it is said to whom the letter goes. */
function toldIn({ text, account }: Brief, thanked?: string): string[] {
  const isThanks = /感谢/.test(text);
  return (
    account
      .flatMap((phrase) => phrase.split("，"))
      .map((phrase) => phrase.replace(orderly, "").replace(/^(?:因为|由于)/, ""))
      .map((phrase) =>
        thanked ? phrase.replace(new RegExp(`^.*感谢.*?${thanked}`), "您") : phrase,
      )
      // Where others are named beside whoever is thanked, "他" may be any of them.
      .map((phrase) =>
        isThanks && /^.{0,4}[他她]/.test(phrase) && !/我.*[他她]/.test(phrase)
          ? phrase.replace(/(?<!其)[他她]/g, "您")
          : phrase,
      )
      .map((phrase) => phrase.replace(/^邀请(?!函).{1,12}?(?=参加|来)/, "欢迎您"))
      .filter((phrase) => !/^您?$/.test(phrase) && !isOrder.test(phrase))
  );
}

/** Which of them a notice is for: "给三年级二班家长". */
const group =
  /([^，,。给对向]{0,10}(?:班|年级|[栋幢]|号楼|单元|车间|部门?|科室))的?(?:全体|各位)?(?:家长|业主|居民|住户|员工|同事)/;

/** "给小区业主写一个停水通知" names the matter, and all else is what there is to know of it. */
function noticeIn(text: string) {
  const [order = "", matter = ""] =
    /[^，,。]*?(?:写|发|拟|出|做)?一?[个份则条篇张]?((?<=[个份则条篇张写发拟出]|^)[^，,。给写发拟]{1,10}?)?的?(?:通知|公告)/.exec(
      text,
    ) ?? [];
  const known = text
    .replace(order, "")
    .replace(/^[，,：:。\s]+|[。，,]+$/g, "")
    .replace(/^给[^，]{1,8}，/, "");
  const isRepeated = known.startsWith(`${matter}，`);
  return {
    group: [group.exec(text)?.[1] ?? ""],
    notice: [matter],
    noticed: [[matter, known].filter((part) => part && !isRepeated).join("：") || known],
  };
}

/** "感谢骨科的王医生治好了我爸的腿" is said to him. */
function thankedIn(text: string): string | undefined {
  const thanks = /感谢(?!信)([^，,。]{2,})/.exec(text)?.[1];
  return thanks && (titled.exec(thanks)?.[0] ?? heroOf(thanks));
}

/** Whom a letter goes to, what has happened, and what its writer asks for. */
export function petitionOf(brief: Brief) {
  const { text } = brief;
  const [, deed, someone] = doer.exec(text) ?? [];
  const thanked = thankedIn(text);
  const [, whom, wish] = formal.exec(text) ?? [];
  const to = someone ?? receiver.exec(text)?.[1] ?? whom ?? thanked;
  const told = toldIn(brief, thanked)
    .filter((phrase) => !(deed && /^写给/.test(phrase)))
    // Whoever reads it is spoken to.
    .map((phrase) => (to && phrase.startsWith(to) ? `您${phrase.slice(to.length)}` : phrase));
  // "从夜班调到白班" says more of what is wanted, and no reason for it.
  const details = told.filter((phrase) => wish && /^[从由改换调]/.test(phrase));
  const asked = told.filter((phrase) =>
    [wanted, otherwise, within].some((sign) => sign.test(phrase)),
  );
  const facts = [
    ...(deed ? [`您${deed}`] : []),
    ...told.filter((phrase) => !asked.includes(phrase) && !details.includes(phrase)),
  ];
  const passing =
    wish ?? inPassing.exec(text)?.[1] ?? /写一?[个份封]([^，,。]{2,8}?)的?申请/.exec(text)?.[1];
  if (passing && asked.length === 0) asked.push([passing, ...details].join("，"));
  const request = asked
    .map((phrase) => phrase.replace(wanted, "").replace(within, ""))
    .join("；")
    .replace(/；(?=否则|不然|要不)/g, "，");
  const happened = facts.length > 0 ? `${facts.join("，")}。` : "";
  return {
    ...noticeIn(text),
    to: [
      to
        ?.replace(/^.{2,6}的(?=.{2,6}$)/, "")
        .replace(/(公司|单位|学校|小学|中学|幼儿园)$/, "$1领导") ?? "________",
    ],
    mishap: [facts.filter((phrase) => !remedy.test(phrase)).join("，")],
    remedy: [facts.filter((phrase) => remedy.test(phrase)).join("，")],
    facts: [happened],
    reason: [happened && `${happened}为此，`],
    request: [request || "尽快查看并处理"],
    plea: [request || "换个时间，或者想个别的办法"],
  };
}
