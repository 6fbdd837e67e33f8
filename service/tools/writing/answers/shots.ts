import { cut, nounIn, readWish } from "../../../../studio/studio";
import { askedSeconds } from "../../../texts/askedSeconds";
import { type Brief, hour, isStory, teaches, unnamed } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { fieldOf } from "../../../texts/fields";
import { heroOf } from "../../../texts/hero";
import { remarksOn } from "../../../texts/remarks";

/** What a camera sees and what is said to it; nothing is said where the work is to be heard. */
type Shot = [size: string, picture: string, line: string];

/** Tells how the film is to be, and is no part of it. */
const tone =
  /^(?:不要|少用|多用|加上?)?.{0,3}(?:台词|旁白|字幕|镜头|画面|配乐|音乐)|^要?有?.{0,4}(?:对比|反差|慢动作|航拍|转场)$|^要?(?:有点|带点|更)?(?:感人|搞笑|好笑|温馨|温暖|真实|高级|有趣|幽默|催泪|治愈|热闹)(?:[一有]点|些)?$/;
const manner =
  /^(?:时长|语气|风格|节奏|画面|镜头)|^(?:大概|大约|约)?[\d一两二三四五半]+\s*(?:秒|分钟)|^(?:想|要)?(?:拍|做|剪)(?:得|成|出)?.{0,4}(?:温[度暖]|感[觉人动]|搞笑|好笑|真实|高级)|视频$|脚本$|^想?要?拍(?:一下|[个条])?.{0,8}(?:一天|日常|生活|对比)$/;
/** "拍一条裁缝店改裤脚的视频" is about what stands in the middle. */
const filmed =
  /(?:帮我|我?想)?(?:拍|做|剪|写)一?[条个段支]?([^，,。]{3,}?)的?(?:短?视频|脚本|短片)/;
const stressed = /^(?:重点|主要)?(?:想|要|希望)?(?:重点)?(?:突出|强调|体现|突显)(.+)/;
/** "新开的花店宣传" and "修鞋的日常" say what such a film is, and no more. */
const purpose = /(?<=.{2})的?(?:宣传片?|全?过程|推广|日常|广告|vlog|(?<=的)一天)$/i;
const shop =
  /(?:工作室|公司|诊所|驿站|[茶果菜花]园|农场|大棚|鱼塘|(?:餐|咖啡|小吃|水果|奶茶|冰淇淋)车|[店铺摊馆坊行厂])/;
const shopEnd = /(?:工作室|公司|诊所|驿站|[车店铺摊馆坊行厂])$/;
/** "我家开洗车店的" */
const opened = /^我们?家?是?开(.{1,10}[店铺馆摊厂])的?$/;
/** "开了一家只做糖炒栗子的小店" */
const started = /^我?们?新?开了?一?[家个间](?:只|专门?)?[做卖]?([^，的]{2,8}?)的?小?[店铺馆]$/;
/** Whose hands are worth a film, and how it begins what they do. */
const crafts = /匠|师傅$|裁缝|厨|大叔|阿姨/;
const crafting = /^(?:用|把|给|做|修|缝|雕|补|洗|炒|剪|打|织|刻|编)/;
const handwork =
  /^[洗修理补配磨擦贴装搬开印裁改养刻编织绣]|[修洗剪绣]$|理发|美[发甲容]|按摩|推拿|足疗/;

/** What is done in a shop: "洗车" in a "洗车店", "做包子" in a "包子铺". */
function workIn(after: string, place: string): string | undefined {
  const [, begun] = /(?:开始|正在)(.{2,}?)了?$/.exec(after) ?? [];
  if (begun) return begun;
  const told = after.replace(/^.{0,4}点[半钟]?(?:起床)?|到?(?:收摊|关门)$/g, "");
  const isOpening = /^[有是能会]|[出收]摊|开门|关门|营业|开张|开业/.test(told);
  const isTimed = told !== after && told.length > 1;
  const isDone =
    /^(?:布置|装修|安装|制作|生产|加工|准备|打包)/.test(told) ||
    cut(told).some(({ tag, text }) => tag.startsWith("v") && text !== "开");
  if (!isOpening && (isTimed || isDone)) return told;
  const goods = place
    .replace(/^.*的|^(?:社区|小区|街角|巷口|镇上|小镇|县城|老街|古镇|村口)/g, "")
    .replace(shopEnd, "");
  const isUnsaid = goods === place || /^[小老夜早]*$/.test(goods) || /[所站室司]$/.test(place);
  if (isUnsaid || after.startsWith("有")) return undefined;
  if (handwork.test(goods)) return goods;
  const isMade = /food|dining|drink/.test(fieldOf(goods)) || /手工|定制|陶/.test(goods);
  return `${goods.endsWith("花") ? "包" : isMade ? "做" : "卖"}${goods}`;
}

const price = /\d.*[元块]|[一二三四五六七八九十]块/;

/** A detail that the user has named, as it can be seen. */
function shown(clause: string): Shot {
  const [, before, after] =
    /^(.+?)(?:变成|做成|改成|(?<![送寄等找来做看见遇])到)(.+)$/.exec(clause) ?? [];
  if (before && after && !/\d|点[半钟]?$/.test(clause))
    return ["特写", `先拍${before.replace(/^从/, "")}，同一个角度接${after}`, `${clause}。`];
  const whom = /^(?:适合|送给?)(.{2,8})$/.exec(clause)?.[1];
  if (whom)
    return readWish(whom).head?.kind === "person"
      ? ["中景", `${whom}正在用，自然一点，不看镜头`, `${clause}。`]
      : ["中景", `放到${whom}上，退后两步拍全`, `${clause}。`];
  if (price.test(clause)) return ["特写", `价目牌，数字占满画面：“${clause}”`, `${clause}。`];
  if (/分钟|小时|秒/.test(clause)) return ["特写", "画面角上打出计时，从动手到做完", `${clause}。`];
  const isWho = readWish(clause).head?.kind === "person" && nounIn(clause) === clause;
  if (isWho) return ["中景", `${clause}各忙各的，偶尔搭一句话`, ""];
  return ["特写", `让人亲眼看到“${clause}”`, `${clause}${remarksOn("pitch", clause)[0] ?? ""}。`];
}

/** "老板自己熬底料": who does it is seen anyway. */
const byWhom = /^.{0,3}(?:老板娘?|师傅|店主|店员)?(?:自己|亲手|每天)(?=..)/;

const crafted = "[卖做修补炸烤磨洗剪编雕缝包煮捏弹扎蒸熬揉切擀]";
/** Whose work it is, and what they do: "卖豆腐的夫妻", "阿姨四点开始包包子". */
const makers = [
  new RegExp(
    `^(?:正在)?(?<work>${crafted}[^的，]{1,6})的(?<who>夫妻|老?[^的，]{0,3}(?:人|匠|师傅|大[爷妈叔姐哥]|阿姨|老板娘?|奶奶|爷爷|姑娘|小伙))$`,
  ),
  new RegExp(
    `^(?<who>[^，\\d]{1,4}?)(?:(?:每天|凌晨|早上|清晨)*[\\d一两三四五六七八九十]+点[半钟]?)?就?(?:开始|正在|在)(?<work>${crafted}[^，]{1,7})$`,
  ),
];
const makerIn = (clause = ""): Record<string, string | undefined> | undefined =>
  makers.map((sign) => sign.exec(clause)?.groups).find((groups) => groups !== undefined);

const isMending = /[洗修理补擦磨改装剪通]/;

function atWork(work: string, place: string, who: string, details: Shot[]): Shot[] {
  const result: Shot = isMending.test(work)
    ? ["对比", `同一个角度，${work}之前和之后接在一起`, "前后差在哪儿，您自己看。"]
    : [
        "特写",
        `做好的${/^[做卖包]/.test(work) ? work.slice(1) : "样子"}，慢慢推近，停两秒`,
        "一样一样，都是这么来的。",
      ];
  return [
    ["特写", `${work}最利落的一个动作，带现场声`, ""],
    ["全景", `${place}刚开门，东西一样样摆出来`, `${place}的一天，从这里开始。`],
    ["近景", `${work}：双手从头做到尾，不加速`, "慢一点没关系，做好才要紧。"],
    ...details,
    ["中景", `${who}停下来，和客人说两句话，笑一下`, "客人放心，我们就踏实。"],
    result,
    ["全景", `${place}的招牌，停两秒`, `${place}，等您来。`],
  ];
}

const atPlace = (place: string, details: Shot[]): Shot[] => [
  ["全景", `从路上走到${place}门口，不剪断`, `今天带你们看看${place}。`],
  ["中景", "推门进去，镜头替客人转一圈", ""],
  ...details,
  ["近景", "有人坐下来，什么也不做，待十秒", ""],
  ["全景", `离开时回头再拍一眼${place}`, "想来的，评论区问我怎么走。"],
];

function inLife(steps: string[], details: Shot[]): Shot[] {
  const [first = "", ...rest] = steps;
  const hero = heroOf(first) ?? steps.map(heroOf).find(Boolean) ?? "主角";
  const sizes = ["中景", "近景", "特写"];
  const [thought = ""] = remarksOn("thought", first);
  return [
    ["特写", `${hero}最后的那个表情，只放一秒就切走`, ""],
    ["全景", `开始之前：${hero}在做准备，手有点忙`, `${first}。`],
    ["中景", `${first}：跟着拍，别打断`, thought],
    ...rest.map(
      (step, index): Shot =>
        price.test(step) ? shown(step) : [sizes[index % 3] ?? "中景", step, `${step}。`],
    ),
    ...details,
    ["特写", `${hero}的脸，不说话，停三秒`, ""],
    ["中景", "身边的人怎么看：拍一两个真实的反应", ""],
    ["近景", `事情过后，${hero}对着镜头只说一句心里话`, ""],
  ];
}

const ofGoods = (thing: string, details: Shot[]): Shot[] => [
  ["特写", `${thing}直接放到镜头前，转一圈`, `${thing}，值不值得，看完再说。`],
  ["中景", `平时会用到${thing}的地方，先拍没有它的样子`, ""],
  ...details,
  ["近景", `镜头贴近${thing}，让人看清细节和做工`, "好不好，上手就知道。"],
  ["全景", `用完${thing}以后的样子，和第二个镜头同一个角度`, "喜欢的，去主页看看。"],
];

interface Film {
  shots: Shot[];
  /** Who speaks: somebody in the picture, or nobody who is seen. */
  voice: "台词" | "旁白";
}

/** In characters. */
const longestWork = 12;

/** Finds out whether a film shows somebody's work or day, a place or goods. */
function filmOf(first: string, others: string[], details: Shot[], brief: Brief): Film {
  const spoken = (shots: Shot[]): Film => ({ shots, voice: "台词" });
  // "卖豆腐的夫妻" are those whose work is shown.
  const maker = others.find((clause) => makerIn(clause));
  const own = [...others.filter((clause) => clause !== maker).map(shown), ...details];
  const shopHere = new RegExp(`^(?:我们?家?的?|[一这]家)?(.{0,8}?${shop.source})`).exec(first)?.[1];
  const { head, words } = readWish(first);
  // "两个姐妹开花店" tells of the sisters.
  const isOpened = /.[开办][^的]+$/.test(shopHere ?? "");
  const isFirst =
    /第一次|最后一次|头一回/.test(first) && words.some(({ kind }) => kind === "person");
  if (isOpened || isFirst || (!shopHere && (isStory(brief) || head?.kind === "person"))) {
    const hero = heroOf(first) ?? "";
    const craft = first.slice(first.indexOf(hero) + hero.length);
    return crafts.test(hero) && crafting.test(craft)
      ? spoken(atWork(craft, `${hero}的铺子`, hero, own))
      : { shots: inLife([first, ...others], details), voice: "旁白" };
  }
  const { subject, thing, field } = brief;
  const isPlace =
    head?.kind === "place" || (head?.kind !== "thing" && /travel|dining|shop/.test(field));
  const place = shopHere ?? (isPlace ? (head?.text ?? thing) : undefined);
  // "图书车开进山里的小学" is nothing to be sold.
  const isDeed = nounIn(first) !== first && cut(first).some(({ tag }) => tag === "v");
  if (!place && isDeed) return { shots: inLife([first, ...others], details), voice: "旁白" };
  if (!place) return spoken(ofGoods(thing === unnamed || thing.length > 10 ? subject : thing, own));
  const after = first.slice(first.indexOf(place) + place.length).replace(/^的/, "");
  // Who visits a place doesn't work there.
  const isVisit = /探店|打卡|逛/.test(brief.text);
  const { work: craft, who: someone } = makerIn(maker) ?? {};
  const work = craft ?? (isVisit ? undefined : workIn(after, place)?.replace(byWhom, ""));
  const name = brief.company ? `「${brief.company}」` : place;
  // "老板娘记得每个学生的口味" is no work of hands.
  if (work && (work.length > longestWork || /^(?:老板|店主|记得|知道|认识)/.test(work)))
    return { shots: inLife([first, ...others], details), voice: "旁白" };
  if (!work) return spoken(atPlace(name, [...(after.length > 2 ? [shown(after)] : []), ...own]));
  // Whom something is done for doesn't do it.
  const worker = /[给为帮]/.test(after)
    ? undefined
    : words.find(
        ({ kind, text }) => kind === "person" && !/情侣|孩子|客人|学生|老人|亲子/.test(text),
      );
  return spoken(atWork(work, name, someone ?? worker?.text ?? "干活的人", own));
}

/** "草莓500克" is laid out, and no step of its own. */
const ingredient = /(?:\d|[一二两三半几]).{0,2}(?:克|斤|两|勺|个|只|根|颗|片|把|碗|毫升)$/;

/** Shows from above how something is made, with all that it takes. */
function lesson(first: string, others: string[]): Shot[] {
  const things = others.filter((clause) => ingredient.test(clause));
  const steps = others.filter((clause) => !things.includes(clause));
  return [
    ["特写", "先看做好的样子，慢慢推近，停两秒", `${first}，从头做一遍给你看。`],
    ...(things.length > 0
      ? [["俯拍", "用到的排成一排，用量打在旁边", `${things.join("，")}。`] satisfies Shot]
      : []),
    ...steps.map((step): Shot => ["俯拍", `${step}：只拍手和东西，重复的地方加速`, `${step}。`]),
    ["近景", `和开头同一个角度，看${first}成了什么样`, "就这几步。做好了，拍给我看。"],
  ];
}

/** What is to be filmed, clause by clause, without how the film is to be. */
function clausesOf({ text, company }: Brief) {
  const clauses = text
    .replace(filmed, "$1")
    .split(/[，,。；;！!？?\n]+/)
    .map((clause) => clause.trim())
    .filter((clause) => clause !== "" && !manner.test(clause) && !tone.test(clause));
  const [begin = "", next] = clauses;
  // "早上五点" says nothing by itself.
  if (next && hour.test(begin)) clauses.splice(0, 2, `${begin}，${next}`);
  const told = clauses
    .filter((clause) => !stressed.test(clause) && !(company && clause.endsWith(company)))
    .map((clause) =>
      clause
        .replace(purpose, "")
        .replace(/^(?:关于|介绍)/, "")
        .replace(opened, "我们$1")
        .replace(started, "$1店"),
    );
  const details = clauses.flatMap((clause): Shot[] => {
    const quality = stressed.exec(clause)?.[1];
    return quality?.split("、").map(shown) ?? [];
  });
  return { told, details };
}

/** A script for a short film of how something is made, or of somebody's work, day or goods. */
export function writeShots(brief: Brief, dice: Dice): string | undefined {
  const { text, subject } = brief;
  const { told, details } = clausesOf(brief);
  const [begun = subject, ...others] = told;
  const cover = (title: string) => (title.length > 12 ? (others[0] ?? title) : title);
  if (!teaches(text))
    return scripted(begun, cover(begun), filmOf(begun, others, details, brief), text, dice);
  const title = begun
    .replace(/^我?教(?:[你我]们?|大家)/, "")
    .replace(/(?:怎么|如何)[做弄].*$|的?(?:做法|教程|制作|制作过程)$/, "");
  if (others.join("、").split("、").length < 2) return undefined;
  const steps = others.flatMap((clause) => clause.split(/、(?!.*\d)/));
  return scripted(title, cover(title), { shots: lesson(title, steps), voice: "台词" }, text, dice);
}

const usualSeconds = 45;
const longestSeconds = 300;

/** Writes the shots down with their times, as many as there are seconds for. */
function scripted(title: string, cover: string, film: Film, text: string, dice: Dice): string {
  const asked = askedSeconds(text) ?? usualSeconds;
  // "换屏30分钟" is no film.
  const seconds = asked > longestSeconds ? usualSeconds : asked;
  const shots = fitted(film.shots, Math.max(4, Math.round(seconds / 5)));
  const starts = shots.map((_, index) => Math.round((seconds * index) / shots.length));
  return [
    `《${title}》短视频脚本`,
    `时长：${seconds}秒　画幅：竖屏　共${shots.length}个镜头`,
    ...shots.map(([size, picture, line], index) =>
      [
        `\n【镜头${index + 1}｜${starts[index]}—${starts[index + 1] ?? seconds}秒】${size}`,
        `画面：${picture}`,
        line === "" ? "声音：只留现场声" : `${film.voice}：“${line}”`,
      ].join("\n"),
    ),
    "",
    `配乐：${dice.pick(["轻轻的木吉他，有人说话时压低", "干净的钢琴，最后一个镜头收住", "不急不慢的鼓点，跟着动作剪"])}`,
    `封面字：${cover}`,
  ].join("\n");
}

/** The first and the last stay; what the user has told goes last. */
function fitted(shots: Shot[], most: number): Shot[] {
  const isUsual = ([, , line]: Shot) => line === "";
  let left = shots;
  while (left.length > most) {
    const index = left.findLastIndex((shot, at) => at > 0 && at < left.length - 1 && isUsual(shot));
    const dropped = index > 0 ? index : left.length - 2;
    left = left.filter((_, at) => at !== dropped);
  }
  return left;
}
