import { canSpeak, createPeople, isLabel, isNarrator, type People } from "../../words/people";
import { isAmongElders, readWish, type Word } from "../../words/readWish";
import { meaningOf } from "../../words/vocabulary";
import { withEach } from "./withEach";
import { withoutPurpose } from "./withoutPurpose";

/** Something that is said in a film, or to be read in it. */
export interface Line {
  words: string;
  /** What the script says right before it, or behind it, of who speaks. */
  told: string;
  isWritten?: true;
}

/** A part of a script that is seen from one place. */
export interface Shot {
  text: string;
  lines: Line[];
}

const number = "[一二三四五六七八九十\\d]+";
const mark = `[【\\[]?(?:(?:镜头|分镜|场景)${number}(?![转变])|第${number}[幕场镜集]|\\d+\\s*[-~—至到]\\s*\\d+\\s*[秒s]|(?<![^\\n])\\d{1,2}[.、](?!\\d))[】\\]]?`;
const marks = new RegExp(`(?<![【\\[])(?=${mark})`);
const marked = new RegExp(`^(?:${mark}|场景)`);
/** What is said in quotes stays whole, with the one who says it behind them. */
const sentences = /(?<=[。！？；\n]”?)(?!”|[^“”]*”|[^。！？\n“，]{1,10}[说问喊道叫][。，])/;
/** After who says it, before that, or as a whole sentence of its own. */
const speech =
  /[^。！？；\n”]*?(?:[说问喊道叫][^，。：“]{0,3}|：)\s*“([^”]+)”|“([^”]+)”[^。！？\n“]{1,12}?[说问喊道叫]+。?|[^。！？；\n“”]*(?<![写着字牌幅幕题语名])“([^”]*[。！？…])”|[^，。！？；\n“”]{0,30}[写着字牌幅幕题语名]“([^”]+)”(?:字样|[几的]个?大?字)?/g;

/** Lines before a story that tell where it plays, and with whom; something has to follow them. */
const headed = /^(?:\s*(?:场景|时间|地点|人物|角色)[^\n：]{0,3}：[^\n]*\n)+(?=\s*\S)/;

/** "霸总甜宠剧：" tells what it is, and nothing that happens. */
const titled =
  /^\s*(?!场景|镜头|时间|地点)[^，。：\n]{0,12}(?:剧|片|广告|故事|视频|动画|脚本|剧本|文案|探店|种草|测评|日常|祝福|vlog)[：:]/i;

/** In a play a line stands behind a name: "沈孤鸿（冷笑）：你来了。" */
const played = /^([^\s，。：“]{1,8}?)([（(][^）)\n]*[）)])?：[^\S\n]*([^“”\s][^“”\n]*)$/gm;
/** Whoever does something before a colon says what follows: "主播拿着口红介绍：", "小李跑进来：". */
const doing =
  /(?<![^，。！？；：\n“”])([^，。！？；：\n“”]+?)(?:介绍|讲解|讲课|讲|宣布|表示|回答|提醒|解说|吆喝|推荐|感叹|安慰)?：[^\S\n]*(?=[^“”\s])/g;
/** Where lines stand in quotes, nothing else is said. */
const quoting = /(?:^|[：:说问道喊。！？\n])[“「『"]/;
/** What a shop tells of itself, where nobody does anything: "人均80元", "在人民路88号", "全场八折". */
const posted =
  /人均\d|\d(?:元|块(?!\p{Script=Han})|折)|[一二三四五六七八九]折|半价|免费|[买做办满充][^了着]{0,6}送(?!给)|立减|\d{7}|微信|[路街道巷弄]\d+号|地址|\d:\d\d ?[-—~至到]|营业|欢迎|报名|招[生新]|开业|上市|上新|限[时量]|预约|下单|第[一二三四五六七八九十\d]+家|号[口线楼]|今晚|开抢|抢购|好去处|必[吃去买入]|攻略|福利|值得|(?:只要|仅需|低至)\d/u;
/** Said to whoever sees the film, and not to be seen there. */
const addressed =
  /^(?:[今这][天次周]?)?(?:带[大你]家?|大家好|嗨|(?:[姐家宝]?[妹人宝]|朋友)们(?![举围坐站笑一])|老铁|快来|赶紧)[^，。！？；“”\n]*$/;

/** "咖啡馆叫慢时光" and "店名叫“慢时光”" give it its name. */
const shopName =
  /名?叫[做作]?“([^”，。！？…]{1,12})”|(?<=[店馆铺厅坊吧宿牌字])名?叫[做作]?([^，。！？“”\n]{2,12})(?=[，。！？\n]|$)/g;

/** What goods are and cost is to be read: "价格：89元". */
const facts =
  /(?<=^|[，。！？；”\n])[^，。！？；：\n“”]{0,8}(?:((?:[原现]价|价格|地址|(?<!打)电话|微信|营业时间|店名)：[^，“”。；\n]+)|(?:字幕|卖点|亮点|材质|功能|优惠|活动|规格|人群|口味)：([^“”。；\n]+))/g;

/** "奶茶的三步做法：第一步，…" begins with what it is called, and so does "龟兔赛跑：兔子跑得飞快，…". */
const heading = /^\s*([^，。：“”\n]{2,14})[：:](?=([^，。！？：\n]*(?:[，。！？：]|$)))/;
const isHeading = (name: string, next: string) =>
  isAbout(name) ||
  (!canSpeak(name) &&
    !isLabel(name) &&
    !marked.test(name) &&
    !/地址|价$|电话|时间|店名|[说问喊道叫]$/.test(name) &&
    (namesIn(name).length === 0 ? /[，。！？：]$/.test(next) : isTold(next, createPeople(next))) &&
    readWish(name).words.every(({ part }) => part !== "where"));

/** "职场妈妈的一天" tells what is to be seen, and nobody says so. */
const isAbout = (name: string) =>
  /的[^的，]{1,5}$/.test(name) && !canSpeak(name) && !/着.+的/.test(name);

/** Everyone whom a text names. */
function namesIn(text: string): string[] {
  const people = createPeople(text);
  return people.rolesIn(people.read(text)).map(({ name }) => name);
}

/** A name within a line: "咖啡店里，林晓：好久不见。陈默：是啊。" */
const called = /(?<=^|[\s，。！？；…”])[\p{L}·]{1,8}(?=(?:[（(][^）)\n]*[）)])?：)/gmu;

/** What is told of the film itself, and nobody says: "最后镜头给到红汤锅". */
const direction = `(?<=[。！？…])(?=${mark}|(?:然后|接着|随后|最后)?(?:镜头|画面|字幕|结尾|片尾|出现|打出))`;

/** Whether a sentence only tells what happens, or what is offered, and nobody says it. */
function isTold(sentence: string, people: People): boolean {
  if (/^“|[我你您咱吧吗呢啊呀！？]/.test(sentence)) return false;
  const { deeds, words } = people.read(sentence);
  const isAlive = (word?: Word) =>
    word?.part === "subject" && (word.kind ? /person|animal/.test(word.kind) : canSpeak(word.text));
  const isFelt = isAlive(words[0]) && words.some(({ kind }) => kind === "feeling");
  return isFelt || deeds.some(({ who }) => isAlive(who)) || posted.test(sentence);
}

/** Gives everyone who speaks without quotes a line of their own, and what is done after it another. */
function inLines(script: string): string {
  const [before = "", ...said] = script.split("：");
  if (said.length === 0) return script;
  const people = createPeople(script);
  const speakers = [...new Set(script.match(called))].filter(canSpeak);
  const names = [...speakers, ...namesIn(before)].join("|");
  const turn = `(?<=[\\s，。！？；…”])(?=(?:${names})(?:[（(][^）)\\n]*[）)])?：)`;
  const deed = `(?<=[。！？…])(?=(?:${names})[^，。！？：]*[，。])`;
  const next = "(?<=[。！？；…”])([^\\s。！？；：“”]{2,24})(?=：)";
  const ends = names ? [direction, turn, deed, next] : [direction, next];
  return script
    .replace(new RegExp(`“[^”]*”|${ends.join("|")}`, "g"), (told, who?: string) =>
      told && !(who && namesIn(who)[0]) ? told : `\n${told}`,
    )
    .replace(/“[^”]*”|(?<=[。！？…])[^。！？…：“”\n]+(?=[。！？…\n]|$)(?!”)/g, (told) =>
      isTold(told, people) ? `\n${told}` : told,
    );
}

/** "妈妈说你怎么才回来": what somebody says to another needs no quotes. "据说" is nobody's word. */
const unquoted =
  /(?<!：[^。！？\n]*|“[^”]*)([^，。！？；：\n“”]{0,12}?(?<![据听传小解再都提])[说问喊](?:道|(?![道话法明起到得不过了着服完题候号答卷])))，?([^“”。！？\n：]+?)([。！？]|，(?=[^，。！？]{1,10}[说问喊])|$)/gm;
const direct = /[你您咱]|^我|我们|[吧吗呢啊呀]$|多少|什么|怎么|谁|^.{1,6}$/;
const withQuotes = (script: string) =>
  script.replace(unquoted, (told, who: string, words: string, end: string) =>
    direct.test(words) || /[！？]/.test(end)
      ? `${who}：“${words}${/[！？]/.test(end) ? end : "。"}”${end === "，" ? "\n" : ""}`
      : told,
  );

/** A clause with the names in it: "瑜伽馆“静舍”招新". What somebody says, or what stands on a sign, is none. */
const outside =
  /(?:[^“”，。！？；\n]|(?<![：说问喊道叫写着字牌幅幕题语名])“[^”，。！？…]{1,12}”(?![^。！？\n“]{0,11}[说问喊道叫]))+|“[^”]*”/g;

/**
 * Puts over the picture what a shop tells of itself; what it names beside that is still to be seen. In an
 * advertisement that is all that names nothing: "纯手工现做".
 */
const withPosts = (script: string) => {
  const isOffer = posted.test(script.replace(/“[^”]*”|第.家/g, ""));
  return script.replace(outside, (told, at: number) => {
    const [, name] = /“(.*?)”/.exec(told) ?? [];
    const isQuoted = told.startsWith("“") || script[at + told.length] === "“";
    if (isQuoted || /^(?:[镜画字旁]|以图)/.test(told)) return told;
    const telling = readWish(told);
    // "朋友们弹吉他" tells what they do, and "朋友们快来" is said to whoever sees the film.
    const isPlayed =
      telling.deeds.some(
        ({ who, act }) => who?.kind === "person" && (act.draws.pose || act.draws.thing),
      ) ||
      (/^.{0,2}们/.test(told) && telling.words.some(({ part }) => part === "where"));
    if (addressed.test(told.trim()) && !isPlayed) return "";
    const isDone = telling.deeds.some(({ who, act }) => who?.kind === "person" && act.kind);
    const isEmpty = isOffer && !/地|[了着]$/.test(told) && telling.words.every(isUnseen);
    // "张姐卤味，猪蹄38元一斤" begins with who sells.
    const isSeen = telling.deeds.some(({ who }) => /person|animal/.test(who?.kind ?? ""));
    const isName = isOffer && at === 0 && told.length < 13 && !isSeen;
    const isPosted =
      !isDone && (isName || posted.test(told) || (isEmpty && told.trim().length > 2));
    if (!isPosted && !name) return told;
    const words = isPosted ? told.replace(/[“”]/g, "").trim() : name;
    // Of "阿婆年糕" one sees the cakes, and of "双人下午茶98元" the tea.
    const isAddress = /号|第.家|\d{7}|地址|微信|电话/.test(told);
    const seen = !isPosted ? told : isAddress ? "" : goodsIn(told) || goodsIn(name ?? "");
    return `${seen}\n字幕“${words}”\n`;
  });
};
const isUnseen = ({ draws, kind }: Word) =>
  kind === "feeling" || Object.keys(draws).every((part) => part === "isPlain" || part === "tint");
const goodsIn = (text: string) =>
  readWish(text)
    .words.filter(({ kind = "", draws }) => /food|thing|place/.test(kind) && !draws.isPlain)
    .map((word) => word.text)
    .join("");

/** Quotes of all kinds, and lines without any, as novels have them. */
const inQuotes = (script: string) =>
  inLines(
    withQuotes(script)
      .replace(/(?<!\d):|:(?!\d)/g, "：")
      .replace(/(?<=^|[。！？；，])([男女])(?=[：从把拿递走转看伸抱笑推坐站低抬突])/gm, "$1生")
      .replace(/：\s*([（(][^）)\n]*[）)])\s*/g, "$1：")
      .replace(
        /[「『]([^」』]+)[」』]|"([^"]+)"/g,
        (_, one?: string, other?: string) => `“${one ?? other}”`,
      )
      // What somebody quotes ends no line of theirs.
      .replace(/(“[^“”]*)“([^“”]*)”(?=[^“”]*”)/g, "$1‘$2’"),
  )
    .replace(facts, (_, named?: string, words?: string) => `\n字幕“${named ?? words}”`)
    .replace(doing, (told, who: string, at: number, all: string) => {
      // "老板娘端出包子，笑着招呼：" names her before.
      const [sentence = ""] = /[^。！？；\n”]*$/.exec(all.slice(Math.max(0, at - 30), at)) ?? [];
      const isSaid =
        !isLabel(who) && !isAbout(who) && !quoting.test(script) && namesIn(sentence + who)[0];
      return isSaid || /[说问喊道叫]$/.test(who) ? `${who}：『` : told;
    })
    .replace(/『(.*)$/gm, "“$1”")
    .replace(played, (line, name: string, manner = "", words: string) =>
      (isLabel(name) && !isNarrator(name)) || marked.test(name)
        ? line
        : `${name}${manner}：“${words}”`,
    );

/** In tales about bears a "熊妈妈" is one of them. */
const withParents = (script: string) =>
  script.replace(/(\p{Script=Han})(?:妈妈|爸爸|奶奶|爷爷)/gu, (same, kind: string) =>
    script.split(kind).length > 2 && readWish(`大${kind}`).head?.kind === "animal"
      ? `大${kind}`
      : same,
  );

/** Where only animals are told of, she is one of them: "兔妈妈抱住了她". */
function inTale(wish: string): string {
  const script = withParents(wish);
  const { words } = readWish(script);
  const isPeopled = words.some(
    ({ kind, part, text, draws }) =>
      kind === "person" && part !== "of" && !draws.animal && !/^[他她]/.test(text),
  );
  const isTale = !isPeopled && words.some(({ draws }) => draws.animal);
  return isTale ? script.replace(/“[^”]*”|[他她]/g, (sign) => (sign[1] ? sign : "它")) : script;
}

interface Screenplay {
  /** Where it plays, if it says so before all else. */
  scene: string;
  /** The same, or all that may tell of it: a film's name doesn't, unless it is that of a shop. */
  whole: string;
  shots: Shot[];
}

const shops = /[店馆厅院宿吧]/;

const fullWidth: Record<string, string> = { ",": "，", ";": "；", "!": "！", "?": "？" };
/** Marks as they are typed on many keyboards; those of numbers and other languages stay. */
const halfWidth = /(?<=[\p{Script=Han}”」』]\d*)[,;!?] *|[,;!?](?=\p{Script=Han})/gu;

/**
 * The shots of a script: those that it counts, or else its sentences. What comes before the first
 * tells of the place, and goes with each of them.
 */
export function readScreenplay(text: string): Screenplay {
  const script = withEach(
    withoutPurpose(text.replace(halfWidth, (mark) => fullWidth[mark.trim()] ?? mark)),
  );
  const [, name = "", next = ""] = heading.exec(script.replace(titled, "")) ?? [];
  const whole = isHeading(name, next) && !shops.test(name) ? script.replace(name, "") : script;
  const [first = "", ...counted] = withPosts(inTale(inQuotes(withNames(script)))).split(marks);
  const isScene = !new RegExp(`^${mark}`).test(first);
  if (isScene && counted.length === 0) {
    const [scene = ""] = headed.exec(first) ?? [];
    const shots = joined(first.slice(scene.length).split(sentences).map(readShot));
    return { scene, whole: scene || whole, shots };
  }
  // What happens between two lines stays there.
  const shots = (isScene ? counted : [first, ...counted]).flatMap((shot) =>
    shot.includes("“") ? shot.split(sentences) : shot,
  );
  const scene = isScene ? first : "";
  return { scene, whole: scene || whole, shots: joined(shots.map(readShot)) };
}

/** What scripts call words that nobody is named for. */
const unseen = /(?<=^|[\s。！？；，”])(?:口播|台词|配音|解说词?)(?=[：:])/gm;

/** What is seen through a window is a picture of its own, if it isn't rain or snow: "窗外放烟花". */
const outOfWindow = /[，。]窗外(?:[是有]|正在?)?(?=[^，。！？\n]{2})(?![^，。！？\n]*[雨雪])/g;

const amongChildren = /小朋友|小伙伴|小学|幼儿园|儿童|作业|考试|书包|[上放]学/;

/** So a boy is as old as a girl whom he may marry. */
const amongGrown = /女孩|女生|姑娘|女友|女朋友|大学|\d岁/;

/** Puts what the film or its shop is called into quotes, as what is to be read. */
const withNames = (script: string) =>
  script
    // Among children they are some, too.
    .replace(/(?<!小)[男女]孩/g, (who) => {
      const isAmongThem = amongChildren.test(script) || isAmongElders(script);
      return isAmongThem || (who === "男孩" && !amongGrown.test(script)) ? `小${who}` : who;
    })
    .replace(outOfWindow, "。天空下")
    .replace(/【(画面|场景|旁白|口播|台词|配音|字幕)】[：:]?/g, "$1：")
    .replace(unseen, "旁白")
    .replace(titled, "")
    .replace(heading, (told, name: string, next: string) => {
      const isStyle = readWish(name).words.every(({ kind }) => kind === "style");
      if (isStyle) return `${name}，`;
      const hero = isAbout(name) ? (namesIn(name)[0] ?? "") : "";
      return isHeading(name, next) ? `字幕“${name}”\n${hero}` : told;
    })
    .replace(shopName, (_, quoted?: string, name?: string) => `名“${quoted ?? name}”`);

/** "……" is a silence, which is only seen. */
const canBeSaid = (words: string) => /[\p{Script=Han}A-Za-z\d]/u.test(words);

/** What is seen, in the words that tell it best. */
const plainly = (told: string) =>
  told
    // "关门时来了一位客人" and "一个客人都没有" tell late who is there, and who isn't.
    .replace(/时(?=[来进走]了[一两几])/g, "，")
    .replace(/一[个位只]([^，。！？\n]{1,4})[都也]没有?(?:来|(?=[，。！？\n]|$))/g, "没有$1")
    // "把画给爷爷看" hands it over.
    .replace(/(把[^，。！？给]{1,8}?)[拿递交]?给([^，。！？]{1,6})看(?=[，。！？]|$)/g, "$1递给$2")
    // "美术课上，" tells where it is.
    .replace(/^\p{Script=Han}{1,4}课[上时里]?，(?=\p{Script=Han}{2})/u, "")
    .replace(/的时候|(?<=\p{Script=Han}[^延，。])时分?(?![间候光装尚钟刻代常])/gu, "")
    .replace(/(?<=^|[，。！？；])(?:结果|没想到|谁知道?|不料)(?=\p{Script=Han}{2})/gu, "")
    // Who sits there alone was told of before.
    .replace(/(?<=[，。；])一个人(?=[在坐站走睡吃躲躺])/g, "")
    // "洗头、剪头" tells of one thing after the other.
    .replace(/、(?=(\p{Script=Han}{2,4})(?:[、，。]|$))/gu, (mark, next: string) =>
      meaningOf(next)?.kind === "act" ? "，" : mark,
    )
    // "下课后去办公室" tells what is done there.
    .replace(/(?<=[上下放][课学班])[之以]?后(?=\p{Script=Han})/gu, "，")
    // "走来走去" is walking.
    .replace(/(\p{Script=Han})来\1去/gu, (same, act: string) =>
      !meaningOf(same) && meaningOf(act)?.kind === "act" ? act : same,
    )
    // "剪完女孩照镜子" tells what she does then.
    .replace(
      /(?<=[，。！？；])\p{Script=Han}{1,3}[完好]了?(?=\p{Script=Han}{3})/gu,
      (done, at: number, all: string) =>
        readWish(all.slice(at + done.length)).words[0]?.kind === "person" ? "" : done,
    )
    // "笑了笑" is the same as "笑", "抱抱她" as "抱她", and "浇浇水" as "浇水".
    .replace(/(\p{Script=Han})了\1|(\p{Script=Han})\2(?=[他她它])/gu, "$1$2")
    .replace(/(\p{Script=Han})\1(\p{Script=Han}{1,2})/gu, (same, act: string, what: string) =>
      [what, what.charAt(0)].some((end) => meaningOf(act + end)?.kind === "act")
        ? act + what
        : same,
    );

/** Before a line: "推开门，", "（端着咖啡走来）", "拿着口红对镜头说" and whatever is long and no way to speak. */
const deeds =
  /，|（.{4,}）|[着在](?![^，]{0,8}(?:镜头|大家))[^：说问喊道叫]{2,}[说问喊道叫：]|^[^：（]{6,}(?<![说问喊道叫])：$/;

function readShot(part: string): Shot {
  const text = part
    .replace(marked, "")
    // "画面：" and "产品名称：" are no part of what is seen.
    .replace(/^\s*([^，。：“\n]{2,6})：/, (told, name: string) =>
      isLabel(name) && !isNarrator(name) ? "" : told,
    )
    .replace(/^(?:（([^）]*)）)?：?/, (_, view = "") =>
      /^(?:\d+\s*[秒s])?$/.test(view) ? "" : `${view}。`,
    );
  const lines = [...text.matchAll(speech)].flatMap(([told, ...quoted]): Line[] => {
    const words = quoted.find(Boolean) ?? "";
    const line = { words, told: told.replace(`“${words}”`, "") };
    return canBeSaid(words) ? [quoted[3] ? { ...line, isWritten: true } : line] : [];
  });
  // "女生说" only tells whose line it is; "女生推开门，说" happens as well.
  const happens = text.replace(speech, (told, ...quoted: (string | undefined)[]) => {
    // A sign is a part of the picture, and letters over it are not.
    if (quoted[3]) return /[文大]字|字幕|标[题语]|打出|出现/.test(told) ? "" : told;
    if (!canBeSaid(quoted.slice(0, 3).find(Boolean) ?? "")) return told;
    const [before = ""] = told.split("“");
    return deeds.test(before)
      ? before
          .replace(/[（）]/g, "")
          .replace(
            /(?:，(?:[^，]{0,8}[跟对向和][^，]{1,4}|[^，]{0,2})[说问喊道叫]+|[说问喊道叫]*)：?$/,
            "。",
          )
      : "";
  });
  return {
    text: /[\p{L}\p{N}]/u.test(happens) ? plainly(happens.trim().replace(/^，/, "")) : "",
    lines,
  };
}

const isEmpty = ({ text, lines }: Shot) => !/\p{Script=Han}|\w/u.test(text) && lines.length === 0;

/** What is said after a shot belongs to it, and what a film is called to its first one. */
function joined(shots: Shot[]): Shot[] {
  const whole: Shot[] = [];
  for (const shot of shots) {
    const before = whole.at(-1);
    if (isEmpty(shot)) continue;
    // "“快走！”侍卫跑进来。" tells after the line who said it.
    const isCalled = whole.length === 1 && before?.text === "" && before.lines.every(isLoose);
    // What a shop tells of itself is not read while someone speaks.
    const isPost = shot.lines.every(isPosted) && !before?.lines.every(isPosted);
    if (before && shot.text === "" && !isPost) before.lines.push(...shot.lines);
    else if (isCalled) whole[0] = { ...shot, lines: [...before.lines, ...shot.lines] };
    else whole.push(shot);
  }
  return whole;
}
const isPosted = (line: Line) => line.isWritten === true;
const isLoose = ({ isWritten, told }: Line) => isWritten || told === "";
