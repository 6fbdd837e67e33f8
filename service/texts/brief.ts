import { cut, nounIn, type Piece } from "../../studio/studio";
import { accountOf, introduces, isOrder } from "./account";
import { askedSeconds } from "./askedSeconds";
import { type FieldName, fieldOf } from "./fields";

/** What the user wants written, taken apart. */
export interface Brief {
  /** All that they wrote. */
  text: string;
  /** What it is about, in their words: a thing, or a whole sentence. */
  subject: string;
  /** Its name, which can stand wherever a noun can. */
  thing: string;
  /** Who speaks, where they say it: "新郎的爸爸". */
  speaker?: string;
  /** What their shop or company is called. */
  company?: string;
  /** What else they said, in their own words and order. */
  points: string[];
  /** The same in sentences, as they can be told again. */
  account: string[];
  /** How many characters they asked for. */
  length?: number;
  field: FieldName;
}

/** Stands for what has no name of its own. */
export const unnamed = "这件事";

/** What stands between two marks. The marks in a title belong to it. */
const anyPhrase = /(?:《[^》]*》|[^。！!？?；;，,、：:\s])+/g;
/** Says how it is to be written, not what about. */
const manner =
  /^(?:想?要|需要|感兴趣|喜欢)的.{0,6}(?:留言|私信|联系|评论|找我|报名|下单)|^欢迎.{0,6}(?:咨询|留言|私信|联系)|^(?:字数|时长|语气|风格|不超过|控制在|(?:大约|大概).*[字秒分钟]$)|^[\d一二两三四五十半]+\s*个?(?:字|秒|分钟)(?:左右|以内|以上)?的?(?:短?视频|口播)?$|写[一1两]?(?:[篇份封则段首]|[条句个](?:朋友圈|文案|脚本|标题|笔记|广告)$)|[上会礼宴式]的?(?:发言|演讲|致辞|讲话)稿?$|(?:发言|演讲|致辞|讲话)稿$|^[一两二三四五六几\d]+个?(?:方法|步骤?|招|要点|建议)$|^(?!.*(?:完成|上了|做了|讲了|[下这本]周|明天|今天)).*(?:班会|讲座|分享会|公开课)$|^(?:超?详细的?)?(?:避[雷坑])?(?:攻略|指南|教程|清单|分享)$|^(?:[感谢表扬道致歉邀请]{2,3}[信函]|申请书?|通知|公告)$/;
/** Before or around what it is about. */
const themes = [
  /写.*(?:信|卡片)给(.+)/,
  /[给对]([^，]+?)写?一?[个条篇份段]?(?:五星|满分)?(?:[好差]评|评[价论])/,
  /主题(?:是|为)(.+)/,
  /以(.+?)为(?:主?题|背景)/,
  /(?:关于|有关|围绕)(.+?)(?:的?(?:小红书|短视频|朋友圈|民谣|流行|古风|说唱)?(?:文章|文案|作文|演讲稿?|脚本|诗歌?|故事|笔记|歌词?)|$)/,
  /^(?:这部|一部)?(?:电影|影片|片子|电视剧|剧)(?:讲述?的?是?|说的是)(.{4,})$/,
  /^(?:讲|说|解说|推荐)?一[部个](?:讲述?|关于)?(.+)的(?:电影|影片|片子|故事)$/,
  /《([^》]+)》/,
];
const kind =
  /(?:[一二两三四五六\d]+名|(?<![\d十百])[一二两三四五六]位)$|的我$|(?<![写发签交寄送丢拿改看]|了.*)的?(?:小红书|短视频|朋友圈|推广|宣传)?(?:文章|文案|作文|[好差]评|脚本|笔记|通知|公告|合同|协议)$|(?<=[班课校营])招生$|(?<=.{3})(?:动员)?(?:讲话|发言|致辞|主持)$/;
/** What the text is for, which is no part of it: "想拍一条60秒的视频". */
const purpose =
  /^我?们?(?:想|要|打算|准备|需要)?(?:用?在|发到?在?|放[在到]|[拍录写做](?!了)).{0,12}(?:朋友圈|抖音|小红书|快手|视频|账号|公众号|直播间)上?(?:[发卖用讲]|推广|宣传)?$|^想?多?卖(?:点|一点|出去)?$|^想?(?:卖|推广|宣传|介绍)给.{1,10}$/;
/** How people say what they sell, or who they are. */
const trade = /^我们?(?:公司|店|厂|家)?是?(?:专门)?(?:做|卖|开|经营|教)([^，。]{2,16}?)的$/;
/** What their shop is called. Who looks for staff or reports to somebody writes of something else. */
const called =
  /^(?:我们?)?的?(?:公司|品牌|小?店|店名|工作室|工厂|厂)(?:的?名字?)?(?:叫做?|名叫|是叫)(.{2,12})$/;
const inHouse = /招|诚聘|[本这上下]周(?!年)|[今昨]天|汇报|总结|检讨|通知|[周日月]报|会议|[年例]会/;
const role = /^(?:我(?:是|叫)|我?作为)(?![不否怎想觉因为从在])(.{2,20})$/;
/** Who says what they have done says it of themselves: "当了35年老师的李秀兰". */
const career = /^(?:一?[名位个])?((?:当|做|干|教|开|修|卖)了.{2,12})的(.{2,4})$/;
const introduction = /(?<!有|包括|环节.*)自我介绍|介绍一?下?我?自己/;
const audience = /^(?:提醒|讲给|说给|发给|送给)/;
/** Whom it is told to, and who offers it. */
const telling =
  /^(?:(?:讲讲?|说说?|聊聊?|谈谈?)(?=[我你他她]..)|提醒(?=.{3})|(?:想|要)?(?:告诉|教|提醒|带|劝|让)大家(?:知道)?|[给对向跟].{1,8}?(?:讲讲?|介绍|说说?)(?=.{2})|我们?(?:家|店里?|公司|厂|新?开了)(?:的|一?[家间个])?(?=.{2}))/;
const politeness =
  /^(?:请(?![假客教的])|麻烦你?|能不能|可以|帮我|帮忙|给我|替我|我想要?|我要|需要|我认为|我觉得|写给|应聘)+/;
const order =
  /^(?:写|创作|生成|设计|制定|编写|起草|做|来)[一1两]?(?:篇|份|个|段|首|条|封|些|套|则)/;
const lead =
  /^(?:(?:冰箱|家|厨房)里?(?:只|还)?(?:有|剩下?)了?|(?:.{1,8}[店馆厂园铺院校所宿室坊吧社队]|.{1,4}公司|我们)?(?:急?招聘?|诚聘|找)(?:一?[名位个])(?=.{2})|(?:.{1,8}[店馆厂园铺院校所宿室坊吧社队]|.{1,4}公司|我们)?(?:急招|招聘(?!会|结束|完成|季|工作)|诚聘|招(?![牌待呼手生了新]))|.{1,8}[店馆厂园铺]急?找(?=.{2})|要求|重点是|重点|关心|包括|想知道|希望|推广|宣传|介绍|推荐(?:一[款个部本])?|夸夸?(?!张|大|奖)|但是|不过|就是|只是|但)/;

/** "爸爸做完手术" ends with a noun, and is none. */
const thingIn = (subject: string) =>
  ((!subject.includes("的") || /^[给为替]/.test(subject)) && isDone(subject)
    ? undefined
    : nounIn(subject)) ?? unnamed;

export function readBrief(written: string): Brief {
  const text = written.trim();
  const phrases =
    text.replace(/(?<=班会|讲座|分享会|公开课)[：:]/, "，主题是").match(anyPhrase) ?? [];
  const find = (sign: RegExp) => phrases.map((phrase) => sign.exec(phrase)?.[1]).find(Boolean);
  const company = find(called);
  const goods = find(trade) ?? (inHouse.test(text) ? undefined : company);
  const introduced = goods ? undefined : find(role);
  const [, done, name] = career.exec(introduced ?? "") ?? [];
  const speaker = (name ?? introduced)?.replace(
    /(?:在.{2,8}讲.{1,6}|在.{2,20}(?:发言|讲话|致辞|演讲)|[讲说][几两]句.{0,2})$/,
    "",
  );
  const themed = phrases.find((phrase) => themeOf(phrase));
  const isAside = (phrase: string, index: number) =>
    isOrder(phrase) ||
    [manner, purpose, trade, called, role, introduction].some((sign) => sign.test(phrase)) ||
    (index > 0 && audience.test(phrase));
  const own = phrases
    .filter((phrase, index) => phrase !== themed && !isAside(phrase, index))
    .map(told);
  // Who introduces themselves speaks of nothing else.
  const first = themed ?? goods ?? (introduction.test(text) ? speaker : undefined);
  const [opening = text, ...points] = first ? [first, ...own] : own;
  const length = askedLength(text);
  const subject = themeOf(opening) ?? bare(opening);
  return {
    text,
    subject,
    thing: thingIn(subject),
    ...(speaker && { speaker }),
    ...(company && { company }),
    // "有猫" stays what it is.
    points: points
      .map((point) => {
        const bare = /[校社]招/.test(point) ? point : point.replace(lead, "");
        return bare.length > 1 ? bare : point;
      })
      .filter((point) => point.length > 1),
    account: [...(done ? [`我${done}`] : []), ...accountOf(text)],
    ...(length && { length }),
    // "质地像酸奶" says nothing of food.
    field: fieldOf(subject) === "life" ? fieldOf(text) : fieldOf(subject),
  };
}

/** Whether they tell what happened, and don't only name a topic. */
export function isTold({ account, subject }: Brief): boolean {
  // Who says who they are has told nothing yet of what they want to speak about.
  const told = account.filter((phrase) => phrase === subject || !introduces(phrase));
  const isSaid = (phrase: string) =>
    /，|^我们?[想要]?(?:感谢|祝|希望|道歉)/.test(phrase) || nounIn(phrase) !== phrase;
  return told.length > 1 || told.some(isSaid);
}

/** "趁睡着剪，用婴儿剪刀，别剪太短" tells others what to do. */
export const advises = (text: string) =>
  text
    .split(/[，,。；;！!\n]/)
    .slice(1)
    .filter((clause) => /^(?:先|再|最后|别|不要|记得|趁|提前|一定|千万|注意|要(?!是))/.test(clause))
    .length > 1;

/** Who asks so wants to learn how something is done. */
export const teaches = (text: string) =>
  /[天日][一两三四五六七八\d]*[晚夜]?.{0,3}游|游[一两三四五六七八\d]+[天日]|教程|教学|蒸熟|煮熟|焯水|打[成泥]|翻炒|\d+克|[大中小]火|(?:制作|操作)(?:全)?过程|^分享(?=用|怎)|，分享(?=用|怎)|[\d一两三半]勺(?:盐|糖|油|醋|酱|料酒|淀粉|面粉|水)|怎么|怎样|如何|方法|步骤|[一二两三四五六\d]步|做法|攻略|技巧|新手(?!机|爸|妈|奶|司)|清单|^教(?![室师授练育学])|教[你大]|(?<!没)什么(?![^，。]{0,4}[都也])|哪[里个些]|多少|吗$/.test(
    text,
  );

/** "我们民宿" or "我家面馆" offers something, and tells nothing. */
export const isOffer = (text: string) => offers.test(text);
const offers =
  /^我(?:们?家?|[爸妈哥姐弟妹]|爷爷|奶奶|老[公婆])的?(?=[^在摆开去做卖]{0,4}(?:[店铺馆摊厂坊吧园]|民宿|酒店|工作室|公司))/;
const isPerson = ({ text, meaning }: Piece) =>
  /^(?:我们?|他们?|她们?|老[公婆])$/.test(text) || /person|animal/.test(meaning?.kind ?? "");
const isDeed = ({ text, tag, meaning }: Piece) =>
  !/^[有是能会要想在]$/.test(text) &&
  (tag.startsWith("v") || /^(?:act|feat)$/.test(meaning?.kind ?? ""));

/** "带爸妈", "带5岁娃" */
const isTaken = (pieces: readonly Piece[], index: number) =>
  /(?:^|[^着])(?:带|陪|给|帮|送|跟|和|为|对|教)(?:[\d一二三四五六七八九十两]+(?:岁|个月?))?$/.test(
    pieces
      .slice(0, index)
      .map(({ text }) => text)
      .join(""),
  );

/** "早上六点，环卫工人在扫落叶" */
export const hour =
  /^(?:今天|昨天)?(?:凌晨|清晨|早上|中午|下午|傍晚|晚上|深夜|半夜|冬天|夏天|下雨天)?.{0,2}点?[半钟]?$/;

/** Somebody or a place has done something: "食堂开始接受预订". */
const isDone = (clause: string) =>
  /.(?:开始|正在|已经|终于|刚刚|准备)./.test(clause) ||
  (tells(clause) && /[完了过到]/.test(clause));

/** Whether a clause tells what somebody does. Who is only taken along does nothing: "带爸妈旅行". */
function tells(clause: string): boolean {
  const pieces = cut(clause);
  const who = pieces.findIndex((piece, index) => isPerson(piece) && !isTaken(pieces, index));
  // What is done stands before "了", whatever a dictionary takes it for.
  const deed = pieces.findLastIndex(
    (piece, index) => isDeed(piece) || /^u[lg]/.test(pieces[index + 1]?.tag ?? ""),
  );
  return who >= 0 && deed > who;
}

/** Who tells of people in half of what they say wants it told again; all else are points to go through. */
export function isTale({ text }: Brief): boolean {
  const clauses = text.split(/[，,。；;！!？?\n]/).filter((clause) => clause.length > 1);
  const goesOn = /[，,](?:结果|后来|没想到|原来|谁知|才发现)/.test(text);
  return goesOn || clauses.filter(tells).length * 2 >= clauses.length;
}

/** Whether somebody tells what they, or people they know, have done. */
export function isStory({ text }: Brief): boolean {
  if (teaches(text) || advises(text) || offers.test(text)) return false;
  const [first = "", ...others] = text.split(/[，,。；;！!？?\n]/);
  const isLong =
    /^[\d一二三四五六七八九十]+岁|第[一二三]次|\d+[天年]$|[一二三两半]年$|全过程|的一天$|终于/.test(
      first,
    );
  return (
    (isLong && cut(first).some(isDeed)) ||
    /[6-9]0后|0[05]后/.test(first) ||
    /^(?:一个人$|辞职|裸辞|离婚|退休|失业)/.test(first) ||
    tells(first) ||
    cut(first).some(
      (piece, index, pieces) =>
        index === pieces.length - 1 &&
        ((isPerson(piece) && !isTaken(pieces, index)) || piece.text.endsWith("匠")),
    ) ||
    others.some((clause) => (clause.startsWith("我") || hour.test(first)) && tells(clause))
  );
}

const told = (phrase: string) => phrase.replace(telling, "") || phrase;

const themeOf = (phrase: string) =>
  themes
    .map((theme) => theme.exec(phrase)?.[1])
    .find((theme) => theme)
    ?.replace(/^《(.+)》$/, "$1");

const bare = (phrase: string) =>
  told(phrase).replace(politeness, "").replace(order, "").replace(lead, "").replace(kind, "") ||
  phrase;

/** Who speaks for a minute says some 220 characters. */
function askedLength(text: string): number | undefined {
  const characters = /(?:^|[，,。；;、\s]写?|字数|一?篇|约|概|不超过|控制在)(\d{2,4})\s*个?字/.exec(
    text,
  )?.[1];
  if (characters) return Number(characters);
  const seconds = /演讲|致辞|发言|讲话|(?:年|班|家长)会/.test(text)
    ? // "每天练五分钟" is told, and not asked for.
      askedSeconds(text.replace(/[^，。]*每[天次晚周][^，。]*/g, ""))
    : undefined;
  return seconds && seconds >= 60 ? Math.round((seconds / 60) * 220) : undefined;
}
