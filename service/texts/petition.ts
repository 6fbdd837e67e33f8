import type { Brief } from "./brief";
import type { Tables } from "./form";
import { heroOf, isWho } from "./hero";
import { sentencesIn } from "./telling";

const wanted =
  /^我?(?:要求|希望|请求?(?!假|了|客)|申请|恳请|想要?)+(?:[他她]们?|对方|您|你)?能?|能不能/;

/** What somebody has done already to make up for it. */
const remedy =
  /^带.+(?:认错|道歉)|^(?:钱|费用|货款).{0,2}[退赔]|^(?:我们?)?(?:已|以后|今后|会|马上|立刻|补|退|赔|换|送|再[送补退赔]|重[新做发])/;

/** "写一封请求调座位的信" says what is asked for in passing. */
const inPassing =
  /(?:请求|申请|要求|希望|想要?)([^，,。]{2,14}?)的?(?:信|申请书?|函|报告)(?=$|[，,。])/;

/** "否则从房租里扣" belongs to what is asked for. */
const otherwise = /^(?:否则|不然|要不然?|逾期)|前(?:答复|回复)/;

/** "从缝纫车间调到质检" */
const transfer = /^我?从.+[调转换](?:到|去|成)/;

/** "地下车库想装充电桩" asks for it in the middle. */
const within = /(?<=.)想(?=[装换借用办调加修租])/;

const letters = "(?:道歉|感谢|投诉)";
/** "给救了我爸的王师傅": what somebody has done, and then who that is. */
const doer =
  /给([^，,。]{1,14}(?:了|找回|送到|帮)[^，,。]{1,12}|(?:帮|照顾|救|教|送|陪|捡|替)[^，,。]{2,14})的([^的，,。]{1,12})(?:$|[，,。])/;
const receiver =
  /(?:[给跟]|投诉(?!信)|邀请(?!函)|(?<!邀)请(?=[^，]{2,10}(?:参加|出席)))([^，,。]{1,12}?)(?:写|发|提|参加|来|[，,。]|的(?:.{0,2}信|申请|邀请|道歉|感谢|投诉))/;
const formal = /[向给](.{2,8}?)(?:申请|请求|要求|提出)(?!书)([^，,。]{2,24})/;
/** How a letter is asked for, which is no part of it. */
const orderly = new RegExp(
  `^(?:我想写+|写?给|跟)[^，]*?(?:的?${letters}信?|信|函|申请|写个?投诉信?|假条|通知)(?:给[^，]*)?(?:说|，)?|^.{0,6}通知给[^，]*$`,
);
const isOrder =
  /^(?:请?假条|(?:招领|寻[物狗猫找])启事|投诉.{1,12}|邀请函|(?:辞职|离职)(?:信|报告|申请书?)|请柬|.{0,8}(?:[致道]歉|感谢|投诉)信|.{0,4}情况说明|[给致].{1,8}(?:业主|居民|客户|顾客|家长|邻居|老师|朋友)们?|给.{1,12}(?:女士|先生|小姐|阿姨|师傅)|[给致][^，]{1,10}(?:公司|平台|商家|物业|单位))$|^向.{2,8}(?:申请|请求|要求|提出)/;

/** "市医院骨科刘医生" is called by his name. */
const titled =
  /[王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董程曹袁邓许沈曾彭吕苏卢蒋蔡贾丁魏薛叶余潘杜戴夏钟汪田任姜范方石姚谭廖邹熊金陆郝孔白崔康毛邱秦江史顾侯邵孟龙段雷钱汤尹黎](?:医生|大夫|护士|老师|师傅|教练|警官|主任|阿姨)/;

/** Who does something stands before it, and is spoken to. */
const doing = /(?<![陪帮给替背扶把对跟送为其])[他她](?!们)/g;

/** What the user tells, clause by clause, as it is said to whom the letter goes. */
function toldIn({ text, account }: Brief, thanked?: string): string[] {
  const isThanks = /感谢/.test(text);
  // "陪她说话" means the mother who was cared for.
  const isCared =
    /我(?:家)?(?:[爸妈]|爷爷|奶奶|外[公婆]|女儿|儿子|孩子|老[公婆]).*(?:陪|帮|给|替|背|扶)[他她]/.test(
      text,
    );
  return (
    account
      .flatMap((phrase) => phrase.split("，"))
      .map((phrase) => phrase.replace(orderly, "").replace(/^(?:因为|由于)/, ""))
      .map((phrase) =>
        thanked ? phrase.replace(new RegExp(`^.*感谢.*?${thanked}`), "您") : phrase,
      )
      // Where others are named beside whoever is thanked, "他" may be any of them.
      .map((phrase) =>
        isThanks ? phrase.replace(isCared ? doing : /(?<!其|我.*)[他她]/g, "您") : phrase,
      )
      .map((phrase) =>
        phrase.replace(/^邀?请(?!函).{1,12}?(?:回来|前来)?(?=参加|出席|来)/, "欢迎您"),
      )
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
    .replace(/^给[^，]{1,8}，|^[^，]{0,12}(?:家长|业主|居民|住户|员工|同事)们?，/, "");
  const [, told = known, office = ""] =
    /^(.+)[，。]([^，。]*(?:物业|居委会|村委会|业委会|公司|学校|幼儿园|社区|办公室|[店馆厂班]))$/.exec(
      known,
    ) ?? [];
  // "停水" needn't stand before "明天停水".
  const isRepeated = told.includes(matter);
  return {
    office: [office || "________________"],
    group: [group.exec(text)?.[1]?.replace(/^通知/, "") ?? ""],
    notice: [matter],
    noticed: [sentencesIn(isRepeated ? told : `${matter}：${told}`).join("。")],
  };
}

/** "感谢骨科的王医生治好了我爸的腿" is said to him. */
function thankedIn(text: string): string | undefined {
  const thanks = /感谢(?!信)([^，,。]{2,})/.exec(text)?.[1];
  return thanks && (titled.exec(thanks)?.[0] ?? heroOf(thanks));
}

/** Whom a letter goes to, as its writer names them. */
function recipientIn(text: string, thanked?: string): string | undefined {
  const someone = doer.exec(text)?.[2];
  const whom = formal.exec(text)?.[1];
  const received = receiver.exec(text)?.[1];
  if (someone) return someone;
  if (whom && /^[向给].*申请/.test(text)) return whom;
  // "给客人做的蛋糕" was made for a guest.
  const to = received && /[做买订]的/.test(received) ? heroOf(received) : received;
  return to ?? whom ?? thanked;
}

/** Whoever reads it is spoken to. */
const spokenTo = (to: string) => (phrase: string) =>
  (phrase.startsWith(to) ? `您${phrase.slice(to.length)}` : phrase)
    .replace(/班主任|老师/.test(to) ? /^老师(?!们)/ : /^$/, "您")
    .replace(/^[他她你]们?家/, "您家")
    .replace(/(?<=[吵扰响]到)[他她]们?/, "您");

/** Who is thanked has done it, also where nobody says so. */
const unnamedDeed =
  /^(.{0,8}?(?:时候?|期间|那[天年次]))?(?=(?:每[天次]都?|一直)?(?:给|帮|送|把|替|陪|照顾|救|借|教))/;

/** What its writer asks for, and what else they tell. */
function askedIn(text: string, told: string[]): { request: string; facts: string[] } {
  const wish = formal.exec(text)?.[2];
  // "从夜班调到白班" says more of what is wanted, and no reason for it.
  const details = told.filter((phrase) => wish && /^[从由改换调]/.test(phrase));
  const find = (...signs: RegExp[]) =>
    told.filter((phrase) => signs.some((sign) => sign.test(phrase)));
  const wishes = find(wanted, otherwise, within, transfer);
  const asked =
    wishes.length > 0 ? wishes : find(/^[^我了]*(?:不能|不要|别(?!人|的))|万一|^(?:请|麻烦|最好)/);
  // What follows a wish is a part of it: "想不上体育课，中午在教室吃饭".
  const from = told.indexOf(asked[0] ?? "");
  if (from >= 0)
    asked.push(
      ...told.slice(from + 1).filter((each) => !asked.includes(each) && !/[了是]|因为/.test(each)),
    );
  const facts = told.filter(
    (phrase) => phrase !== wish && !asked.includes(phrase) && !details.includes(phrase),
  );
  const passing =
    wish ??
    inPassing.exec(text)?.[1] ??
    /写(?:一?[个份封])?([^，,。写]{2,8}?)的?申请/.exec(text)?.[1];
  if (passing && asked.length === 0) asked.push([passing, ...details].join("，"));
  const request = asked
    .map((phrase) => phrase.replace(wanted, "").replace(within, ""))
    .join("；")
    .replace(/；(?=否则|不然|要不)/g, "，");
  return { request, facts };
}

const asksLeave =
  /请.{0,8}(?:假|天$|[上下]午$|晚上$)|早走|提前.{0,4}(?:走|下班)|晚到|调休|在家(?:办公|上班|.{0,6}[天午]$)|居家/;
const covers =
  /交给|[代替帮]我|代[班课]|顶班|替班|接手|^由.+代|已经发给|换好|换班|改到|请.{1,4}(?:主持|负责|帮忙|照看)|(?:今晚|今天|明早).{0,4}[发交]|正常上班|会接|会回|带(?:上|着)?电脑/;

/** Why somebody asks for leave, for how long, and who does their work meanwhile. */
export function leaveIn(text: string): Tables {
  const clauses = text.split(/[，。；！]+/).filter((clause) => clause && !isOrder.test(clause));
  const leave = clauses.find((clause) => asksLeave.test(clause));
  const cover = clauses.filter((clause) => covers.test(clause));
  const ground = clauses.filter(
    (clause) => clause !== leave && !cover.includes(clause) && !isWho(clause),
  );
  return {
    ground: [ground.join("，")],
    ...(leave && {
      leave: [leave.replace(/^(?:我?想|需?要)+/, "").replace(/^(请[^假]*[天午上])$/, "$1的假")],
    }),
    ...(cover.length > 0 && { cover: [cover.join("，")] }),
  };
}

/** Whom a letter goes to, what has happened, and what its writer asks for. */
export function petitionOf(brief: Brief) {
  const { text } = brief;
  const deed = doer.exec(text)?.[1];
  const thanked = thankedIn(text);
  const to = recipientIn(text, thanked);
  const told = toldIn(brief, thanked).filter((phrase) => !(deed && /^写给/.test(phrase)));
  const { request, facts: others } = askedIn(text, to ? told.map(spokenTo(to)) : told);
  const [first, ...rest] = [...(deed ? [`您${deed}`] : []), ...others];
  const isThanks = /感谢|表扬/.test(text);
  const facts = first ? [isThanks ? first.replace(unnamedDeed, "$1您") : first, ...rest] : [];
  // Whoever has said how they make up for it says nothing else behind it.
  const amends = facts.findIndex((phrase) => remedy.test(phrase));
  const mishaps = amends < 0 ? facts : facts.slice(0, amends);
  const happened = facts.length > 0 ? `${facts.join("，")}。` : "";
  return {
    ...noticeIn(text),
    to: [
      to
        ?.replace(/回来?$/, "")
        .replace(/^.{2,6}的(?=.{2,6}$)/, "")
        .replace(/(公司|单位|学校|小学|中学|幼儿园)$/, "$1领导") ?? "________",
    ],
    mishap: [mishaps.join("，")],
    remedy: [facts.slice(mishaps.length).join("，")],
    facts: [happened],
    reason: [happened && `${happened}为此，`],
    request: [
      request.replace(/^麻烦/, "").replace(/^(?=一[个盏台张把])/, "增加") || "尽快查看并处理",
    ],
    plea: [request.replace(/^麻烦/, "") || "换个时间，或者想个别的办法"],
  };
}
