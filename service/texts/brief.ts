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
  /^(?:字数|时长|语气|风格|大约|大概|不超过|控制在)|^[\d一二两三四五十半]+\s*个?(?:字|秒|分钟)(?:左右|以内|以上)?的?(?:短?视频|口播)?$|写[一1两]?(?:[篇份封则段首]|[条句个](?:朋友圈|文案|脚本|标题|笔记|广告)$)|[上会礼宴式]的?(?:发言|演讲|致辞|讲话)稿?$|(?:发言|演讲|致辞|讲话)稿$|^[一两二三四五六几\d]+个?(?:方法|步骤?|招|要点|建议)$|^(?!.*(?:完成|上了|做了|讲了)).*(?:班会|讲座|分享会|公开课)$|^(?:超?详细的?)?(?:避[雷坑])?(?:攻略|指南|教程|清单|分享)$|^(?:[感谢表扬道致歉邀请]{2,3}[信函]|申请书?|通知|公告)$/;
/** Before or around what it is about. */
const themes = [
  /写.*(?:信|卡片)给(.+)/,
  /[给对]([^，]+?)写一?[个条篇份段]?(?:[好差]评|评[价论])/,
  /主题(?:是|为)(.+)/,
  /以(.+?)为(?:主?题|背景)/,
  /(?:关于|有关|围绕)(.+?)(?:的?(?:小红书|短视频|朋友圈|民谣|流行|古风|说唱)?(?:文章|文案|作文|演讲稿?|脚本|诗歌?|故事|笔记|歌词?)|$)/,
  /^(?:这部|一部)?(?:电影|影片|片子|电视剧|剧)(?:讲述?的?是?|说的是)(.{4,})$/,
  /^(?:讲|说|解说|推荐)?一[部个](?:讲述?|关于)?(.+)的(?:电影|影片|片子|故事)$/,
  /《([^》]+)》/,
];
const kind =
  /[一二两三四五六\d]+[名位]$|的我$|(?<!写)的?(?:小红书|短视频|朋友圈|推广|宣传)?(?:文章|文案|作文|[好差]评|脚本|笔记|通知|公告|合同|协议)$|(?<=[班课校营])招生$|(?<=.{3})(?:动员)?(?:讲话|发言|致辞)$/;
/** What the text is for, which is no part of it: "想拍一条60秒的视频". */
const purpose =
  /^我?们?(?:想|要|打算|准备|需要)?(?:用?在|发到?在?|[拍录写做放](?!了)).{0,12}(?:朋友圈|抖音|小红书|快手|视频|账号|公众号|直播间)上?(?:[发卖用讲]|推广|宣传)?$|^想?多?卖(?:点|一点|出去)?$|^想?(?:卖|推广|宣传|介绍)给.{1,10}$/;
/** How people say what they sell, or who they are. */
const trade = /^我们?(?:公司|店|厂|家)?是?(?:专门)?(?:做|卖|开|经营|教)([^，。]{2,16}?)的$/;
/** What their shop is called. Who looks for staff or reports to somebody writes of something else. */
const called =
  /^(?:我们?)?的?(?:公司|品牌|小?店|店名|工作室|工厂|厂)(?:的?名字?)?(?:叫做?|名叫|是叫)(.{2,12})$/;
const inHouse = /招|诚聘|[本这上下]周(?!年)|[今昨]天|汇报|总结|检讨|通知|[周日月]报|会议|[年例]会/;
const role = /^我(?:是|叫)(?![不否怎想觉因为从在])(.{2,20})$/;
/** Who says what they have done says it of themselves: "当了35年老师的李秀兰". */
const career = /^(?:一?[名位个])?((?:当|做|干|教|开|修|卖)了.{2,12})的(.{2,4})$/;
const introduction = /自我介绍|介绍一?下?我?自己/;
const audience = /^(?:提醒|讲给|说给|发给|送给)/;
/** Whom it is told to, and who offers it. */
const telling =
  /^(?:(?:讲讲?|说说?|聊聊?|谈谈?)(?=[我你他她]..)|提醒(?=.{3})|(?:想|要)?(?:告诉|教|提醒|带|劝|让)大家(?:知道)?|[给对向跟].{1,8}?(?:讲讲?|介绍|说说?)(?=.{2})|我们?(?:家|店里?|公司|厂|新?开了)(?:的|一?[家间个])?(?=.{2}))/;
const politeness =
  /^(?:请(?![假客教])|麻烦你?|能不能|可以|帮我|帮忙|给我|替我|我想要?|我要|需要|我认为|我觉得|写给|应聘)+/;
const order =
  /^(?:写|创作|生成|设计|制定|编写|起草|做|来)[一1两]?(?:篇|份|个|段|首|条|封|些|套|则)/;
const lead =
  /^(?:(?:冰箱|家|厨房)里?(?:只|还)?(?:有|剩下?)了?|(?:.{1,8}[店馆厂园铺院校所宿室坊吧社队]|.{1,4}公司|我们)?(?:急?招聘?|诚聘|找)(?:一?[名位个])(?=.{2})|(?:.{1,8}[店馆厂园铺院校所宿室坊吧社队]|.{1,4}公司|我们)?(?:急招|招聘(?!会|结束|完成|季|工作)|诚聘|招(?![牌待呼手生了]))|.{1,8}[店馆厂园铺]急?找(?=.{2})|要求|重点是|重点|关心|包括|想知道|希望|推广|宣传|介绍|推荐(?:一[款个部本])?|夸夸|但是|不过|就是|只是|但)/;

export function readBrief(written: string): Brief {
  const text = written.trim();
  const phrases =
    text.replace(/(?<=班会|讲座|分享会|公开课)[：:]/, "，主题是").match(anyPhrase) ?? [];
  const find = (sign: RegExp) => phrases.map((phrase) => sign.exec(phrase)?.[1]).find(Boolean);
  const company = find(called);
  const goods = find(trade) ?? (inHouse.test(text) ? undefined : company);
  const introduced = goods ? undefined : find(role);
  const [, done, name] = career.exec(introduced ?? "") ?? [];
  const speaker = name ?? introduced;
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
    thing: nounIn(subject) ?? unnamed,
    ...(speaker && { speaker }),
    ...(company && { company }),
    // "有猫" stays what it is.
    points: points
      .map((point) => (point.replace(lead, "").length > 1 ? point.replace(lead, "") : point))
      .filter((point) => point.length > 1),
    account: [...(done ? [`我${done}`] : []), ...accountOf(text)],
    ...(length && { length }),
    field: fieldOf(text),
  };
}

/** Whether they tell what happened, and don't only name a topic. */
export function isTold({ account, subject }: Brief): boolean {
  // Who says who they are has told nothing yet of what they want to speak about.
  const told = account.filter((phrase) => phrase === subject || !introduces(phrase));
  return told.length > 1 || told.some((phrase) => nounIn(phrase) !== phrase);
}

/** Who asks so wants to learn how something is done. */
export const teaches = (text: string) =>
  /[天日][一两三四五六七八\d]*[晚夜]?.{0,3}游|游[一两三四五六七八\d]+[天日]|教程|教学|蒸熟|煮熟|焯水|打[成泥]|翻炒|\d+克|[大中小]火|(?:制作|操作)(?:全)?过程|^分享(?=用|怎)|，分享(?=用|怎)|[\d一两三半]勺|怎么|怎样|如何|方法|步骤|[一二两三四五六\d]步|做法|攻略|技巧|新手(?!机|爸|妈|奶|司)|清单|^教|教[你大]|(?<!没)什么(?![^，。]{0,4}[都也])|哪[里个些]|多少|吗$/.test(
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

/** Whether somebody tells what they, or people they know, have done. */
export function isStory({ text }: Brief): boolean {
  if (teaches(text) || offers.test(text)) return false;
  const [first = "", ...others] = text.split(/[，,。；;！!？?\n]/);
  // Who is only taken along does nothing: "带爸妈旅行".
  const tells = (clause: string) => {
    const pieces = cut(clause);
    const who = pieces.findIndex((piece, index) => isPerson(piece) && !isTaken(pieces, index));
    // What is done stands before "了", whatever a dictionary takes it for.
    const deed = pieces.findLastIndex(
      (piece, index) => isDeed(piece) || /^u[lg]/.test(pieces[index + 1]?.tag ?? ""),
    );
    return who >= 0 && deed > who;
  };
  const isLong =
    /^[\d一二三四五六七八九十]+岁|第[一二三]次|\d+[天年]$|[一二三两半]年$|全过程|的一天$|终于/.test(
      first,
    );
  return (
    (isLong && cut(first).some(isDeed)) ||
    /^(?:一个人$|辞职|裸辞|离婚|退休|失业)/.test(first) ||
    tells(first) ||
    cut(first).some(
      (piece, index, pieces) =>
        index === pieces.length - 1 &&
        ((isPerson(piece) && !isTaken(pieces, index)) || piece.text.endsWith("匠")),
    ) ||
    others.some((clause) => clause.startsWith("我") && tells(clause))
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
    ? askedSeconds(text)
    : undefined;
  return seconds && seconds >= 60 ? Math.round((seconds / 60) * 220) : undefined;
}

const signs = {
  /** What is still to come. */
  plan: /^(?:下周|下个?月|明天|接下来|准备|计划|打算|想(?:再?[换招添改]|增加|申请|调整))/,
  /** What a job gives, and where it is. */
  gain: /[单双]休|[单每一][场次单节]\d|^(?:周末|晚上|白天)为主$|每月\d{3,5}|\d点[到至]|包(?:吃|住|食宿|[早午晚中一两三]?[餐饭])|管.{0,3}[吃住饭]|薪|五险|宿舍|食堂|班车|社保|双休|提成|补贴|奖金|餐补|工资|月.{0,2}休|远程|每[天月时小]+\d+元|^一[晚天月]\d+|时薪|每天.{0,3}小时|[早中晚]班|点到.*点|朝九晚|^\d+元$|^\d{4,5}(?!人)/,
  duty: /^(?:主要)?负责|^工作内容/,
  place: /地点|地址|^在.{2,12}(?:路|街|区|市|县|店|号|附近|商场)$/,
  /** Where, when and for how much. */
  term: /地点|薪资|工资|(?<!超出?)预算|^只有|只有.{0,4}[壶锅炉灶]|^每[天周](?:练|学|能)?[\d一两几半]/,
  bad: /卡纸|死机|断网|停机|中暑|受伤|晕倒|被堵|贵了?[一二两三四五六七八九十]+百?|不及时|不方便(?!面)|(?:差评|投诉|退单|客诉).{0,4}(?:增|变?多|上升)|招不到|找不到(?!第二)|[吵顶]过|吵过.{1,2}次|少了.{1,3}[箱件个瓶包元块袋份]|走了\d+[人个]|离职\d|(?:不行|差劲|下滑|退步)$|不太(?![贵难远吵累])|不爱说|成本.{0,4}[涨升增]|超.{0,2}预算|超支|费.{0,2}超了?\d|(?:发现|还)少了|(?:烟|霉|臭|怪|油漆|塑料)味|占地方|不会用|不理人|排队太久|洒了|不好(?!意思)|脾气[大差]|少发|漏发|^不[爱肯愿](?!抱怨|计较|发火|生气)|(?<![不没])(?:磨脚|麻烦$|慢(?![炒煮炖熬火工烤跑走下])|错|坏|破|拖|缺|漏|(?<!出)差$|难$)|很少|不足|偏[贵高低少多慢]|有点|不够|下降|延期|延误|故障|投诉|失败|流失|迟到|早退|马虎|粗心|还没|尚未|一般$|久$|负的|亏|嫌|晚了|不会|退货率?\d|没签|没成|晚到|丢过|丢了|退货率?上升|成本上升|[太很](?!小[心巧])[贵久吵咸油腻挤小脏]|[加多乱另]收|吃出|头发|虫子|没有?道歉|贵\d|等了.{0,4}(?:小时|分钟|天)|不给退|不退|一直推销|没有?(?:热水|空调|信号|电梯|停车)|限流|违规|推来推去|不处理|敷衍|异响|漏油|报警|会卡|卡了|没付款|没发出|凉了|冷掉|打不通|联系不上|没人[理接管]|拉肚子|过期|发霉|褪色|皱(?!纹)|假货|卡住|卡顿|脱线|掉色|开裂|起球|缩水|异味|掉毛|划痕|瑕疵|毛刺|破损|声音大|噪音|缺货|容易[断坏裂进掉脏漏沾刮变起]|[重贵慢短吵薄]了?一?点$|还在等|请假|^有(?:股|点|些)?.{0,3}味道?$|(?:木头|塑料|皮|漆|衣服|鞋).{0,3}有味道/,
};

/** "苏州平江路" is one, "会走路" isn't. */
const isStreet = (phrase: string) =>
  (/^在.{2,4}$/.test(phrase) && /^n/.test(cut(phrase).at(-1)?.tag ?? "")) ||
  (/[路街巷区镇]$/.test(phrase)
    ? cut(phrase).every(({ tag }) => /^(?:n|j|$)/.test(tag))
    : cut(phrase).every(({ tag }) => /^(?:n[rs]|q|$)/.test(tag)) && cut(phrase)[0]?.tag === "ns");

/** A fault that there was not: "没多收钱", "不掉色". */
const denied =
  /(?:没有?|从[不没未]|[不无])(?:会|再|被|出现?|有|任何|过|一次)*(?:差错|过?错|占(?:地方|位置)|[加多乱另]收|卡[住顿]?|脱线|掉色|开裂|起球|缩水|异味|掉毛|划痕|瑕疵|毛刺|破损|噪音|缺货|延[期误]|故障|投诉|迟到|早退|请假|容易)/g;
/** Good news that is told in the words of bad. */
const relief =
  /零.{0,2}(?:错|投诉|事故)|从[不未没]|解决|修复|修好|包赔|包退|包换|(?:投诉|退货|退费|退款|差错|故障|流失|成本).{0,3}(?:下降|减少|降低)/;

/** How a point that was jotted down is said: "人均90", "送男朋友". */
const jotted: [sign: RegExp, said: string][] = [
  [/^(\d+(?:小时|[次节天个]))(\d{2,4})$/, "$1$2元"],
  [/^(人均|每人|[只才]要)(\d+)$/, "$1$2元"],
  [/(\d)(一[晚位斤份杯])$/, "$1元$2"],
  [/^(送(?:给)?(?:[男女]朋友|老[公婆师人]|[爸妈].{0,2}|长辈|朋友|闺蜜|孩子|客户|礼))$/, "$1正合适"],
  [/^(.{2,8}[^使有作能以会天在])用$/, "$1用正合适"],
];
/** A number by itself is what something costs, unless sizes are told. */
const said = (point: string, text: string) =>
  /^\d{2,4}$/.test(point) && !/身高|[小高]个|尺码|cm|岁/i.test(text)
    ? `${point}元`
    : jotted.reduce((phrase, [sign, full]) => phrase.replace(sign, full), point);

const bareStep = (point: string) =>
  point.replace(/^(?:(?:流程|环节|节目)?[是有]|包括|首先|先|然后|接着|再|最后)是?/, "");

/** The user's phrases by what they are good for. */
export function sortPhrases({ text, subject, points, speaker, company }: Brief) {
  const isOf = (name: keyof typeof signs) => (phrase: string) =>
    signs[name].test(name === "bad" ? phrase.replace(denied, "") : phrase) ||
    (name === "place" && isStreet(phrase));
  const isPlain = (phrase: string) => !isOf("plan")(phrase) && !isOf("term")(phrase);
  // "就是有股味道" is what somebody minds.
  const isMinded = (phrase: string) =>
    ["就是", "可惜", "美中不足的是"].some((turn) => text.includes(`，${turn}${phrase}`));
  // Who warns of something means every point that no "但是" stands before.
  const warns = /避雷|踩雷|吐槽/.test(text);
  const isWarning = (phrase: string) =>
    warns && !["但是", "不过", "但"].some((turn) => text.includes(turn + phrase));
  const isBad = (phrase: string) =>
    (isOf("bad")(phrase) || isMinded(phrase) || isWarning(phrase)) && !relief.test(phrase);
  const all = [subject, ...points].filter(isPlain);
  const items = all.filter((phrase) => !isBad(phrase));
  const bad = points.filter(isBad);
  const good = points
    .filter((point) => isPlain(point) && !isBad(point))
    .map((point) => said(point, text));
  return {
    point: points.map((point) => said(point, text)),
    item: items.length > 0 ? items : all,
    trouble: items.length > 0 ? all.filter(isBad) : [],
    plan: points.filter(isOf("plan")),
    term: points.filter(isOf("term")),
    good,
    liked: good,
    bad,
    minded: bad,
    agenda: points
      .slice(
        Math.max(
          0,
          points.findIndex((point) => /^(?:首?先|有|流程|环节|包括)/.test(point)),
        ),
      )
      .map(bareStep),
    speaker: speaker ? [speaker] : [],
    company: company ? [company] : [],
    suited: points.flatMap((point) => /^(?:很|最)?适合(.{2,12})$/.exec(point)?.[1] ?? []),
    offered: points.filter(isOf("gain")),
    where: points.filter(isOf("place")),
    duties: points.filter(isOf("duty")),
    asked: points.filter(
      (point) => !isOf("gain")(point) && !isOf("place")(point) && !isOf("duty")(point),
    ),
  };
}
