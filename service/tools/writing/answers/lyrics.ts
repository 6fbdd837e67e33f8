import { nounIn, readWish } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import { createDice, type Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { requestOf } from "../../../texts/request";
import { colours, occasions } from "../forms/lyrics";

/** What is sung when, in the order in which it is looked for. */
const known = occasions
  .trim()
  .split("\n")
  .map((row) => {
    const [, signs = "", call = "", song = ""] = /^(.+) \(([^()]+)\) = (.+)$/.exec(row) ?? [];
    const [verses = [], ...choruses] = song.split("//").map((part) => part.split("/"));
    return { signs: new RegExp(signs), call, verses, choruses };
  });

/** Whom a song is for says more than all else: "给乡村支教的老师写首歌". */
const forWhom =
  /(?:写给|送给|献给|唱给|给)([^，,。]{2,}?)(?:写|唱|打气|加油|的?[^，,。的]{0,4}歌|[，,。]|$)/;

/** What a song teaches says more than who is to learn it. */
const lessons = /洗手|刷牙|洗脸|马路|安全|保健操|诈骗/;

/** Who names nothing to sing of gets the last one. Of all else nothing could be sung that is about it. */
const occasionOf = (topic: string) =>
  known.find(({ signs }) => !lessons.test(topic) && signs.test(forWhom.exec(topic)?.[1] ?? "")) ??
  known.find(({ signs }) => signs.test(topic)) ??
  // Whoever has a trade of their own works as hard as the others.
  known.find(({ call }) => call === "平凡的人" && /[员工师匠手]/.test(heroOf(topic) ?? "")) ??
  (readWish(topic.replace(sound, "")).words.every(({ text }) => styles.test(text))
    ? known.at(-1)
    : undefined) ??
  refuse(
    400,
    "这个题目的歌词还写不好。可以唱给某个人，或唱生日、婚礼、家乡、美食、小店、节日和心情，也可以自己写好歌词来唱。",
  );

interface Wish {
  topic: string;
  seed: number;
  /** How long it takes to sing. */
  seconds: number;
}

/** The parts of a song of so many seconds; singers come back to the chorus where there is time left. */
const partsFor = (seconds: number) =>
  seconds < 40 ? "副" : seconds < 76 ? "主副" : seconds < 150 ? "主副主副" : "主副主副桥副";

export function writeLyrics({ seed, seconds, ...wish }: Wish): string {
  const topic = requestOf(wish.topic);
  const dice = createDice(seed);
  const { verses, choruses, call } = occasionOf(topic);
  const name = nameIn(topic) ?? call;
  const chorus = dice.pick(choruses).map((line) => line.replaceAll("{name}", name));
  const colour = colours.find(([style]) => style.test(topic))?.[1];
  const own = [...(colour ? [dice.pick(colour)] : []), ...detailsIn(topic, name)];
  // Another song of the same occasion begins in the middle of this one.
  const from = seed % 2 === 0 ? 0 : 4;
  const lines = [...verses.slice(from), ...verses.slice(0, from)];
  /** What the user told stands first and third, where nothing has to rhyme. */
  const verse = () => lines.splice(0, 4).map((line, at) => (at % 2 === 0 && own.shift()) || line);
  let count = 0;
  const parts = [...partsFor(seconds)].map((part) => {
    if (part === "副") return ["【副歌】", ...chorus];
    if (part === "桥") return ["【桥段】", ...lines.splice(0, 2)];
    count += 1;
    return [`【主歌${count}】`, ...verse()];
  });
  return parts.map((part) => part.join("\n")).join("\n\n");
}

/** The lyrics by themselves, with a title. */
export function writeSong({ text }: Brief, dice: Dice): string {
  const seed = Math.floor(dice.next() * 2 ** 31);
  const title = nameIn(text) ?? occasionOf(text).call;
  return `《${title.length > 2 ? title : `唱给${title}`}》\n\n${writeLyrics({ topic: text, seed, seconds: 120 })}`;
}

/** So long names can be sung. */
const longestName = 6;
const longestCall = 4;
const styles =
  /[歌曲首词]|写|唱|风格|欢快|抒情|温暖|搞笑|一点|感人|有点|伤感|伴奏|吉他|尤克里里|琴|[鼓笛箫筝]|节奏|旋律|时长|秒|分钟|[男女]声|主题|送给|献给|轻[快柔]|朗朗上口|打鸡血|押韵|^(?:[古国]风|民谣|摇滚|嘻哈|流行)|^关于/;

/** How a song sounds and who sings it name nobody. */
const sound =
  /(?:[男女童]声|(?:中国|古|国)风|说唱|rap|嘻哈|摇滚|民谣|流行|抒情|电子|爵士)(?:版本?|风格?|曲风)?的?(?:歌曲?|合?唱)?[，,、\s]*/gi;

/** Whom or what a song is for. */
function nameIn(wish: string): string | undefined {
  const topic = wish.replace(sound, "，").replace(/^，+|[当做][了上]?[爸妈]{1,2}/g, "");
  const find = (sign: RegExp) => sign.exec(topic)?.[1];
  const { words } = readWish(topic);
  const person = words.some(({ kind }) => kind === "person") ? heroOf(topic) : undefined;
  const [first = ""] = topic.split(/[，,。]/);
  const isDone = readWish(first).words.some(({ kind }) => /act|feat|occasion/.test(kind ?? ""));
  const names = [
    find(/[“「《"]([^”」》"]+)[”」》"]/),
    /儿歌|童谣/.test(topic) ? find(/(小[猫狗兔鸭鸡猪熊羊马牛鱼鸟])/) : undefined,
    find(/(?:猫|狗狗?|犬)(?!叫)([^，,。的]{2,3})[，,。陪每最是在写唱今明昨刚十]/),
    find(/(?:店名[叫是]?|叫做?|名叫|名字是)([^，,。的\s]{1,6})/),
    find(/(?:写给|送给|献给|唱给|给)([^，,。]+?)(?:的[^，,。]{0,8}歌|写|唱|[，,。]|$)/),
    find(
      /(?:关于|主题[是为]|讲述?|唱唱?(?![得歌出])|夸夸|介绍)([^，,。]+?)(?:的[^，,。]{0,4}歌|[，,。]|$)/,
    ),
    find(/([^，,。的]{1,4}节)(?:的?主题|的?宣传|[，,。]|的?[^，,。]{0,3}歌|$)/),
    person,
    find(/(外[婆公]|奶奶|爷爷|姥[姥爷]|妈妈|爸爸)家?的/),
    styles.test(first) || isDone || /weather|hour/.test(readWish(first).head?.kind ?? "")
      ? undefined
      : nounIn(first),
    find(/(外[婆公]|奶奶|爷爷|姥[姥爷])/),
  ];
  return names
    .map((name) =>
      name?.replace(/^我家?(?=[^们家]{2,4}$)/, "").replace(/^我([爸妈哥姐弟妹])$/, "$1$1"),
    )
    .map((name) => name?.replace(/(?<=..)(?:道歉|认错|接风|送行|加油|打气|祝福|的)$/, ""))
    .map((name) => name?.replace(/的?(?:生日|婚礼|大寿)$/, ""))
    .map((name) => name?.replace(/[满过]?[\d一二三四五六七八九十]+(?:岁|大寿).*$/, ""))
    .map((name) =>
      (name?.length ?? 0) > longestCall ? name?.replace(/^.*的(?=.{2,4}$)/, "") : name,
    )
    .map((name) => (/^我们?/.test(name ?? "") ? name?.split("的").at(-1) : name))
    .map((name) =>
      name?.replace(/^(?:女儿|儿子|孙女|孙子|宝宝|老公|老婆|[男女]朋?友|闺蜜|兄弟)(?=.{2,3}$)/, ""),
    )
    .map((name) => name?.replace(/的$/, ""))
    .find(
      (name) =>
        name &&
        name.length > 1 &&
        name.length <= longestName &&
        !/^(?:给.*|第[一二三].*|当.|我|自己|[他她它的想].*|.*首歌.*|.*的人|.*[听看唱]|.*(?:大吉|快乐|如意|平安|吉祥|雨天|雪天))$/.test(
          name,
        ),
    );
}

/** What the user tells of them, as it can be sung to them. */
const detailsIn = (topic: string, name: string): string[] =>
  topic
    .split(/[，,。；;！!、\n]/)
    .map((phrase) =>
      phrase
        .trim()
        // "兄弟们一起创业" was done by the singer too.
        .replace(name.length > 1 ? new RegExp(`^${name}(?!们)`) : /^$/, "你")
        .replace(/[她他]/g, "你")
        .replace(/^(?:因为|但是|而且|吐槽|夸夸?|赞美|歌颂|希望|庆祝|纪念|内容是|里面有|讲述?)/, ""),
    )
    .filter(
      (phrase) =>
        /^[\p{Script=Han}]{4,12}$/u.test(phrase) &&
        !styles.test(phrase) &&
        phrase !== name &&
        // A name or an occasion is no line to sing.
        nounIn(phrase) !== phrase &&
        !/名字?叫|^[你他她]叫|^想念|我们?是|开业|主题|少用|去世|离世|走了|^(?:[给哄叫]|想要|我们?.*叫)|周年$/.test(
          phrase,
        ),
    )
    .slice(0, 4);
