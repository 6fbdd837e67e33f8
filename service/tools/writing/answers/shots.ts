import { cut, nounIn, readWish } from "../../../../studio/studio";
import { askedSeconds } from "../../../texts/askedSeconds";
import { type Brief, hour, isStory, isTale, teaches, unnamed } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { wordsOf } from "../../../texts/fields";
import { heroOf } from "../../../texts/hero";
import { remarksOn } from "../../../texts/remarks";
import { stepsIn } from "../../../texts/telling";

/** What a camera sees and what is said to it; nothing is said where the work is to be heard. */
type Shot = [size: string, picture: string, line: string];

/** Tells how the film is to be, and is no part of it. */
const tone =
  /^顺便|^(?:想|要|希望)?让人.{0,4}(?:看|想|觉得)|^(?:不要|少用|多用|加上?)?.{0,3}(?:台词|旁白|字幕|镜头|画面|配乐|音乐)|^要?有?.{0,4}(?:对比|反差|慢动作|航拍|转场)$|^要?(?:有点|带点|更)?(?:感人|搞笑|好笑|温馨|温暖|真实|高级|有趣|幽默|催泪|治愈|热闹)(?:[一有]点|些)?$/;
const manner =
  /^(?:时长|语气|风格|节奏|画面|镜头)|^(?:大概|大约|约)?[\d一两二三四五半]+\s*(?:秒|分钟)|^(?:想|要)?(?:拍|剪|写)得|^(?:想|要)?(?:拍|做|剪)(?:成|出)?.{0,4}(?:温[度暖]|感[觉人动]|搞笑|好笑|真实|高级)|视频$|脚本$|^(?:讲|说|拍|放|发)给.+(?:听|看)$|^想?要?拍(?:一下|[个条])?.{0,8}(?:一天|日常|生活|对比)$/;
/** "拍一条裁缝店改裤脚的视频" is about what stands in the middle. */
const filmed =
  /(?:帮我|我?想)?(?:拍|做|剪|写)一?[条个段支]?([^，,。]{3,}?)的?(?:短?视频|脚本|短片)/;
const stressed = /^(?:重点|主要)?(?:想|要|希望)?(?:重点)?(?:突出|强调|体现|突显)(.+)/;
/** "新开的花店宣传" and "修鞋的日常" say what such a film is, and no more. */
const purpose = /(?<=.{2})的?(?:宣传片?|全?过程|推广|日常|广告|vlog|(?<=的)一天)$/i;
const shop =
  /(?:民宿|客栈|农家乐|营地|酒店|工作室|公司|诊所|驿站|[茶果菜花]园|农场|大棚|鱼塘|(?:餐|咖啡|小吃|水果|奶茶|冰淇淋)车|[店铺摊馆坊厂]|(?<=[车商琴花银])行)/;
/** "我们厂做铜锁的" is about the locks. */
const trade = /^我们?[家厂店村]?是?专?门?[做卖](.{2,8})的$/;
/** "我家开洗车店的" */
const opened = /^我们?家?是?开(.{1,10}[店铺馆摊厂])的?$/;
/** "开了一家只做糖炒栗子的小店" */
const started = /^我?们?新?开了?一?[家个间](?:只|专门?)?[做卖]?([^，的]{2,8}?)的?小?[店铺馆]$/;
const price = /\d.*[元块]|[一二三四五六七八九十]块/;

const waysToShow = ["镜头慢慢靠近，停两秒", "先拍旁边，再摇过去", "从远到近，一镜到底"];

/** A detail that the user has named, as it can be seen. */
function shown(clause: string): Shot {
  const [, before, after] =
    /^(.+?)(?:变成|做成|改成|(?<![送寄等找来做看见遇])到(?!场|店|家|货))(.+)$/.exec(clause) ?? [];
  if (before && after && !/\d|点[半钟]?$/.test(clause))
    return ["特写", `先拍${before.replace(/^从/, "")}，同一个角度接${after}`, `${clause}。`];
  const whom = /^(?:适合|送给?)(.{2,8})$/.exec(clause)?.[1];
  if (whom)
    return readWish(whom).head?.kind === "person"
      ? ["中景", `${whom}正在用，自然一点，不看镜头`, `${clause}。`]
      : ["中景", `放到${whom}上，退后两步拍全`, `${clause}。`];
  if (price.test(clause)) return ["特写", `价目牌，数字占满画面：“${clause}”`, `${clause}。`];
  if (/分钟|小时|秒/.test(clause)) return ["特写", "画面角上打出计时，从动手到做完", `${clause}。`];
  const isWho = /^.{0,4}(?:们|夫妻俩?|全家|一家人|情侣)$/.test(clause);
  if (isWho) return ["中景", `${clause}各忙各的，偶尔搭一句话`, ""];
  if (/[路街巷]\d+号/.test(clause))
    return ["全景", "先拍招牌，再拍门牌，字要看得清", `我们在${clause}。`];
  if (clause.endsWith("声音")) return ["特写", `${clause}：镜头不动，只听`, ""];
  const way = waysToShow[clause.length % waysToShow.length];
  return ["特写", `${clause}：${way}`, `${clause}${remarksOn("pitch", clause)[0] ?? ""}。`];
}

interface Film {
  shots: Shot[];
  /** Who speaks: somebody in the picture, or nobody who is seen. */
  voice: "台词" | "旁白";
}

const atPlace = (place: string, details: Shot[]): Shot[] => [
  ["全景", `从路上走到${place}门口，不剪断`, `今天带你们看看${place}。`],
  ["中景", "推门进去，镜头替客人转一圈", ""],
  ...details,
  ["近景", "一双手正在忙，只拍五秒，不加速", ""],
  ["全景", `离开时回头再拍一眼${place}`, "想来的，评论区问我怎么走。"],
];

const ofGoods = (thing: string, details: Shot[]): Shot[] => [
  ["特写", `${thing}直接放到镜头前，转一圈`, `${thing}，值不值得，看完再说。`],
  ...details,
  ["近景", `镜头贴近${thing}，让人看清细节和做工`, ""],
  ["全景", `退后一步，再看一眼${thing}`, "想要的，评论区留言。"],
];

const wayToFilm = (step: string, index: number) => {
  const ways = remarksOn("filmed", step).sort();
  return ways[index % ways.length];
};

/** What happens is followed as it was told; nothing is made up for it. */
function inLife(steps: string[], details: Shot[]): Shot[] {
  const [first = "", ...rest] = steps;
  const hero = heroOf(first) ?? steps.map(heroOf).find(Boolean) ?? "";
  const isPerson = readWish(hero).head?.kind === "person";
  const sizes = ["中景", "近景", "特写"];
  const [thought = ""] = remarksOn("insight", first);
  return [
    ["全景", "先站远一点，看清是在哪里，停两秒", ""],
    ["中景", `${first}：跟着拍，别打断`, `${first}。`],
    ...rest.map(
      (step, index): Shot =>
        price.test(step)
          ? shown(step)
          : [sizes[index % 3] ?? "中景", `${step}：${wayToFilm(step, index)}`, `${step}。`],
    ),
    ...details,
    ["特写", isPerson ? `${hero}的脸，不说话，停三秒` : "最安静的一个瞬间，停三秒", thought],
    ["全景", "镜头慢慢拉远，打出标题", ""],
  ];
}

/** Where a film takes place, if it shows a shop or another place. */
function placeIn(first: string, { thing, field, text }: Brief): string | undefined {
  const shopHere = new RegExp(
    `^(?:我(?![爸妈爷奶外姥舅叔姑姨哥姐弟妹老])们?家?的?|.{0,8}[一这]家)?(.{0,8}?${shop.source})`,
  ).exec(first)?.[1];
  // "两个姐妹开花店" tells of the sisters.
  if (shopHere)
    return /.[开办][^的]+$/.test(shopHere)
      ? undefined
      : shopHere.replace(/^(?=[镇村县乡]的)/, "我们");
  const { head } = readWish(first);
  const isPlace =
    head?.kind === "place" || (head?.kind !== "thing" && /travel|dining|shop/.test(field));
  return isPlace && !isStory({ text } as Brief) ? (head?.text ?? thing) : undefined;
}

/** Finds out whether a film shows a place, goods, or what somebody does. */
function filmOf(first: string, others: string[], details: Shot[], brief: Brief): Film {
  const { subject, thing, company } = brief;
  const own = [...others.map(shown), ...details];
  const place = placeIn(first, brief);
  if (place) {
    const after = first.slice(first.indexOf(place) + place.length).replace(/^的/, "");
    const shots = [...(after.length > 2 ? [shown(after)] : []), ...own];
    return { shots: atPlace(company ? `「${company}」` : place, shots), voice: "台词" };
  }
  // "图书车开进山里的小学" is nothing to be sold.
  const isThing =
    nounIn(first) === first &&
    readWish(first).head?.kind !== "person" &&
    !/[席宴会节]$/.test(first) &&
    !cut(first).some(({ tag }) => tag === "v");
  const isGoods = trade.test(brief.text.split("，")[0] ?? "");
  if (!isGoods && (!isThing || isStory(brief) || isTale(brief)))
    return { shots: inLife([first, ...others], details), voice: "旁白" };
  return {
    shots: ofGoods(thing === unnamed || thing.length > 10 ? subject : thing, own),
    voice: "台词",
  };
}

/** "草莓500克" is laid out, and no step of its own. */
const ingredient = /(?:\d|[一二两三半几]).{0,2}(?:克|斤|两|勺|个|只|根|颗|片|把|碗|毫升)$/;

/** What one only has to know is told; all else is done before the camera. */
const knowing =
  /[挑选认识辨量存]|什么|哪[些几]|区分|防|看懂|避[雷坑]|注意|判断|保存|相处|省[钱电水]/;

/** Shows from above how something is made, with all that it takes. */
function recipe(title: string, steps: readonly string[]): Shot[] {
  const things = steps.filter((step) => ingredient.test(step));
  return [
    ["特写", "先放最要紧的那一下，停两秒", `${title}，一步一步做给你看。`],
    ...(things.length > 0
      ? [["俯拍", "用到的排成一排，用量打在旁边", `${things.join("，")}。`] satisfies Shot]
      : []),
    ...steps
      .filter((step) => !things.includes(step))
      .map(
        (step): Shot =>
          price.test(step)
            ? ["近景", `花的钱打在屏幕上：${step}`, `${step}。`]
            : ["俯拍", `${step}：镜头跟着手走，慢一点`, `${step}。`],
      ),
    ["近景", "从头到尾连起来再做一遍，不剪断", "就这几步，记不住的先收藏。"],
  ];
}

const isMade = (thing: string) => nounIn(thing) === thing && !/点|开工|开始/.test(thing);

/** How something comes to be, a shot for each step, and then what is special about it. */
function making(thing: string, steps: readonly string[], details: Shot[]): Shot[] {
  const when = (index: number) =>
    index === 0 ? "先" : index === steps.length - 1 ? "最后" : index % 2 === 0 ? "然后" : "接着";
  const [first, last] = endsOf(thing);
  return [
    first,
    ...steps.map(
      (step, index): Shot => [
        index % 2 === 0 ? "特写" : "俯拍",
        `${step}：${wayToFilm(step, index)}`,
        `${when(index)}${step.replace(/^(?:先|再|最后|然后)/, "")}。`,
      ],
    ),
    ...details,
    last,
  ];
}

/** How such a film begins and ends. */
function endsOf(thing: string): [Shot, Shot] {
  const offer = "就是这样做出来的。想要的，评论区留言。";
  if (/进水|坏|破|旧|脏|断|打结|生锈/.test(thing))
    return [
      ["近景", `${thing}：先看清原来的样子，停两秒`, `${thing}，还救得回来吗？`],
      ["全景", "弄好的和一开始的样子，左右放在一起", "就是这样救回来的。你家也有的，先别扔。"],
    ];
  // "豆腐坊凌晨两点开工" is where it begins, and nothing that is made.
  if (!isMade(thing))
    return [
      ["全景", "门口的灯和第一个动起来的人，停三秒", `${thing}。`],
      ["全景", "做好的摆成一排，和做它的人一起入镜", offer],
    ];
  return [
    ["近景", `做好的${thing}先放到镜头前，停两秒`, `${thing}是怎么来的？从头看一遍。`],
    ["全景", `做好的${thing}和做它的人一起入镜`, offer],
  ];
}

/** Somebody who knows tells what matters, and points at it. */
const advice = (title: string, points: readonly string[], who = ""): Shot[] => [
  ["中景", "对着镜头开口，要用的东西就在手边", `${who}今天说说${title}。`],
  ...points.map(
    (point, index): Shot => [
      index % 2 === 0 ? "特写" : "近景",
      `手指着讲，字幕打出：${point}`,
      `${index === 0 ? "先记住：" : ""}${point}。`,
    ],
  ),
  ["中景", `${points.length}条一起打在屏幕上，停三秒`, "记不住的，先收藏。"],
];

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
        .replace(/^(?:关于|介绍|记录)(?=.{2})/, "")
        .replace(trade, "$1")
        .replace(opened, "我们$1")
        .replace(started, "$1店"),
    );
  const details = clauses.flatMap((clause): Shot[] => {
    const quality = stressed.exec(clause)?.[1];
    return quality?.split("、").map(shown) ?? [];
  });
  return { told, details };
}

/** What is made stands before its first step: "烤冷面从倒油到装盒", "旧牛仔裤改成包，先剪裤腿". */
function filmOfMaking(
  { text, subject }: Brief,
  steps: string[],
  told: string[],
  details: Shot[],
  dice: Dice,
): string {
  const isStep = (clause: string) => steps.some((step) => clause.includes(step));
  const at = told.findIndex(isStep);
  const [before = ""] = told[at]?.includes("从") ? told[at].split("从") : [];
  const title = (before || (at > 1 ? told[at - 1] : subject) || subject).replace(
    /^(?:(?:给.{1,4}?)?[做包编织缝扎]|(?:爸爸?|妈妈?|奶奶|爷爷|外[公婆]|师傅|老板娘?)[做包编织缝扎烙煎炸烤蒸熬])?(?:一[份碗个条杯锅双部台只辆件])?(?=.{2})/,
    "",
  );
  const thing = /[改做变缝织]成(?:一?[个只条])?(.+)$/.exec(title)?.[1] ?? title;
  const others = told.slice(1).filter((clause) => !isStep(clause) && !clause.includes(title));
  const shots = making(thing, steps, [...others.map(shown), ...details]);
  const cover = isMade(thing) && !/进水|坏/.test(thing) ? `${thing}是怎么来的` : title;
  return scripted(title, cover, { shots, voice: "台词" }, text, dice);
}

/** A script for a short film of how something is made, or of somebody's work, day or goods. */
export function writeShots(brief: Brief, dice: Dice): string | undefined {
  const { text, subject } = brief;
  const { told, details } = clausesOf(brief);
  const [begun = subject, ...others] = told;
  const cover = (title: string) => (title.length > 12 ? (others[0] ?? title) : title);
  const steps = stepsIn(text);
  if (steps.length > 0 && (text.includes("从") || !teaches(text)))
    return filmOfMaking(brief, steps, told, details, dice);
  if (!teaches(text))
    return scripted(begun, cover(begun), filmOf(begun, others, details, brief), text, dice);
  // "我在菜市场卖鱼，教大家挑鱼" is about the fish.
  const isIntroduced =
    !/怎么|如何|怎样/.test(begun) && /怎么|如何|怎样|教大家|讲讲/.test(others[0] ?? "");
  const [taught = "", ...points] = isIntroduced ? others : told;
  const title = taught
    .replace(
      /^(?:.{0,10}?教(?![程学练室])(?:[你我大]们?家?)?|.{0,8}?[讲说聊][讲说聊]?(?=.{0,6}[怎如什哪])|讲讲?|说说?|聊聊?)/,
      "",
    )
    .replace(/(?<=.)(?:怎么|如何)[做弄].*$|(?<=.)的?(?:新手教程|做法|教程|制作|制作过程)$/, "");
  const named = points.flatMap((clause) => clause.split(/、(?!.*\d)/));
  // What we know of drinks is how coffee is brewed by hand.
  const lessons = named.length === 0 && /手冲/.test(title) ? (wordsOf("drink").tip ?? []) : named;
  if (lessons.length < 2) return undefined;
  // "我卖了十二年瓜" says why one should listen.
  const career = lessons.find((each) => /^我.{0,2}了.+年/.test(each));
  const who = isIntroduced ? begun : career;
  const rules = lessons.filter((each) => each !== career);
  const shots = knowing.test(title)
    ? advice(title, rules, who ? `${who}，` : "")
    : recipe(isIntroduced ? `${begun}，${title}` : title, lessons);
  return scripted(title, cover(title), { shots, voice: "台词" }, text, dice);
}

const usualSeconds = 45;
const longestSeconds = 240;

/** Writes the shots down with their times, as many as there are seconds for. */
function scripted(title: string, cover: string, film: Film, text: string, dice: Dice): string {
  const asked = askedSeconds(text) ?? usualSeconds;
  // "换屏30分钟" is no film.
  const seconds = asked > longestSeconds ? usualSeconds : asked;
  const isSilent = /(?:不要|没有|不用)[^，]{0,3}(?:台词|旁白)/.test(text);
  const shots = fitted(film.shots, Math.max(4, Math.round(seconds / 5)));
  const starts = shots.map((_, index) => Math.round((seconds * index) / shots.length));
  return [
    `《${title}》短视频脚本`,
    `时长：${seconds}秒　画幅：竖屏　共${shots.length}个镜头`,
    ...shots.map(([size, picture, line], index) =>
      [
        `\n【镜头${index + 1}｜${starts[index]}—${starts[index + 1] ?? seconds}秒】${size}`,
        `画面：${picture}`,
        line === "" || isSilent ? "声音：只留现场声" : `${film.voice}：“${line}”`,
      ].join("\n"),
    ),
    "",
    `配乐：${dice.pick(["轻轻的木吉他，有人说话时压低", "干净的钢琴，最后一个镜头收住", "不急不慢的鼓点，跟着动作剪"])}`,
    `封面字：${cover}`,
  ].join("\n");
}

/** The first and the last stay, and all that the user has told. */
function fitted(shots: Shot[], most: number): Shot[] {
  const isUsual = ([, , line]: Shot) => line === "";
  let left = shots;
  while (left.length > most) {
    const index = left.findLastIndex((shot, at) => at > 0 && at < left.length - 1 && isUsual(shot));
    if (index < 1) break;
    left = left.filter((_, at) => at !== index);
  }
  return left;
}
