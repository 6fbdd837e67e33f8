import type { Age } from "../figures/person";
import { cut, type Names, type Piece } from "./cut";
import type { Meaning } from "./meanings";
import { readWish, type Telling, type Word } from "./readWish";

/** Someone whom a text tells of. */
export interface Role {
  /** What the text calls them first. */ name: string;
  age: Age | "animal";
  /** The word that they were met by. */
  word: Word;
}

const surnames =
  "赵钱孙李周吴郑王冯陈卫蒋沈韩杨朱秦许何吕张孔曹严华金魏陶姜谢邹苏潘葛范彭鲁韦马苗方俞任袁柳史唐费薛雷贺倪汤罗郝安常于傅康余顾孟黄萧尹姚邵汪毛狄米贝明戴宋庞熊纪舒屈项祝董梁杜阮蓝季贾江童颜郭梅盛林钟徐邱骆高夏蔡田胡凌霍万柯卢莫丁邓石崔龚程陆叶白温庄乔洛楚";
const fullName = new RegExp(
  `^(?!周[一二三四五六日末]|凌晨)(?:[${surnames}]\\p{Script=Han}{1,2}|[老小阿]\\p{Script=Han})$`,
  "u",
);
/** "沈孤鸿：你来了。" and "人物：沈孤鸿（剑客）" name people, "时间：清晨" doesn't. */
const labelled = /^\s*([\p{L}·]{2,5})(?:[（(][^）)\n]*[）)])?[：:]/gmu;
const labels =
  /^(?:场景|镜头|时间|地点|人物|角色|画面|旁白|字幕|音乐|台词|背景|标题|主题|风格|动作|特写|近景|中景|远景|全景|结尾|开头|片名|道具|服装|剧情|故事|梗概|简介|内容|产品|商品|品牌|要求|用途|时长|色调|配乐)/;

/** What a script calls a part of itself, and nobody. */
export const isLabel = (name: string) =>
  labels.test(name) || (!/^[小阿老]..?$/.test(name) && cut(name).at(-1)?.meaning?.kind === "idea");

/** Whether a line may stand behind this name: "林晓", "醉酒的男人", but not "三大优势". */
export function canSpeak(name: string): boolean {
  const last = cut(name).at(-1);
  const isNamed = last?.text === name ? last.tag === "nr" : calledSomeone.test(name);
  return isNarrator(name) || (!isLabel(name) && (isNamed || last?.meaning?.kind === "person"));
}
const calledSomeone = new RegExp(`^[${surnames}老小阿]\\p{Script=Han}{1,2}$`, "u");

/** Who speaks without being seen. */
export const isNarrator = (name: string) => /^(?:旁白|画外音|独白|解说)/.test(name);

const isSomeone = ({ meaning, tag }: Piece) =>
  (meaning?.kind === "person" || meaning?.kind === "animal") && tag !== "r";
const begins = new RegExp(`^[${surnames}老小大阿]$`);

/** Who is introduced by what they are needs to be named only once: "快递员老秦", "小熊布布". */
const introducedIn = (pieces: readonly Piece[]): string[] =>
  pieces.flatMap((piece, index) => {
    const [first, second, third] = pieces.slice(index + 1, index + 4);
    if (isSomeone(piece) && first && isPet(first.text)) return [first.text];
    if (isSomeone(piece) && first && /^[老小]/.test(first.text) && fullName.test(first.text))
      return isConcrete(first) ? [] : [first.text];
    // "大学生方舟骑着车" is no ark.
    const isDoing = second?.tag.startsWith("v") || /act|feat/.test(second?.meaning?.kind ?? "");
    if (isSomeone(piece) && first && fullName.test(first.text) && isDoing) return [first.text];
    if (!isSomeone(piece) || !first || first.meaning) return [];
    const isTwice = /^(.)\1$/.test(first.text) && /^[nq]/.test(first.tag);
    if (first.text.length > 1) return isTwice || /^nr/.test(first.tag) ? [first.text] : [];
    if (second?.text === first.text) return [first.text + second.text];
    if (!begins.test(first.text) || second?.text.length !== 1 || /^[pucxr]/.test(second.tag))
      return [];
    const isLonger = third?.text.length === 1 && /^(?:n|a|g)/.test(third.tag) && first.tag === "nr";
    return [first.text + second.text + (isLonger ? third.text : "")];
  });

/** "阿海" is no sea, but "阿姨" an aunt. */
const isPet = (name: string) => /^阿.$/.test(name) && !isPerson(name);

const speaker =
  /(?<=^|[，。！？”\s])(?:[A-Za-z]{2,12}|\p{Script=Han}{2,4}?)(?=(?:[小大低轻]声)?[说问答喊][：，])/gmu;

/** What is seen, worn or eaten gives nobody their name: "白衬衫", "小路". */
const isConcrete = ({ meaning }: Piece) =>
  meaning !== undefined &&
  !/^(?:idea|act|feat|feeling|hour|season|colour|occasion|view)$/.test(meaning.kind);

/** Names by where they stand: in front of what somebody does. */
const calledIn = (pieces: readonly Piece[]): string[] =>
  pieces.flatMap((first, index) => {
    const names = [1, 2, 3].flatMap((count) => {
      const parts = pieces.slice(index, index + count);
      const name = parts.map(({ text }) => text).join("");
      const others = parts.slice(1);
      const after = pieces[index + count];
      if (!fullName.test(name) || parts.length < count) return [];
      // "何苗煮了" is told of 何苗: nobody's name stands before "了".
      if (after && (/^u[lzg]/.test(after.tag) || (after.tag === "n" && isConcrete(after))))
        return [];
      if (count === 1)
        return isPet(name) || (!first.meaning && /^nr/.test(first.tag)) ? [name] : [];
      // "沈砚是将军" tells of no inkstone.
      const before = pieces[index - 1]?.tag ?? "x";
      const isDoing =
        before === "x" && after?.tag.startsWith("v") && parts.some(({ tag }) => tag === "nr");
      const isOpen = others.some(
        (part) =>
          /^[pucxrf]/.test(part.tag) ||
          // Of "端着汤走来" nobody is called "汤走".
          /^[走跑飞坐站]$/.test(part.text) ||
          (isConcrete(part) && !isPet(name) && !isDoing && part.meaning?.kind !== "weather"),
      );
      const isDeed = count > 2 && others.at(-1)?.tag.startsWith("v");
      return first.text.length > 1 || isOpen || isDeed ? [] : [name];
    });
    return names.slice(-1);
  });

/** Names of people that stand in no dictionary: what a text uses again and again, or lets speak. */
function namesIn(text: string): string[] {
  const pieces = cut(text);
  // "我叫林小雨" tells it once.
  const count = (name: string) => text.split(name).length - 1;
  // Who begins a clause needs to be named only once.
  const isFirst = (name: string) =>
    new RegExp(`(?:^|[，。！？\\n])${name}(?![，。、！？\\n]|$)`).test(text);
  const isOften = (name: string) =>
    count(name) > 1 ||
    new RegExp(`(?:叫|[见遇]到|[看遇]见|认识|爱上|[给和跟与向])${name}`).test(text) ||
    isFirst(name);
  // "前台林夏发现": who does something behind what they are.
  const isTitled = (name: string) =>
    pieces.some(({ tag, at, text: title }) => {
      const begin = at + title.length;
      const after = pieces.find((piece) => piece.at === begin + name.length);
      return tag === "n" && text.startsWith(name, begin) && after?.tag === "v";
    });
  const often = calledIn(pieces).filter((name) => isOften(name) || isTitled(name));
  const speaking = [...text.matchAll(labelled)].flatMap(([, name = ""]) =>
    isLabel(name) ||
    /[说道问答喊笑叫]$/.test(name) ||
    (isPerson(name) && !numbered.test(name)) ||
    tellsDeed(name)
      ? []
      : [name],
  );
  // "HR问" and "同桌小声说": whoever speaks is someone.
  const unknown = (text.match(speaker) ?? []).filter((name) => {
    const [piece, ...more] = cut(name);
    return more.length === 0 && !piece?.meaning && /^(?:n|eng)/.test(piece?.tag ?? "");
  });
  const small = childrenIn(text).filter((name) => count(name) > 1);
  const names = [
    ...new Set([...speaking, ...unknown, ...often, ...small, ...introducedIn(pieces)]),
  ];
  // "林小" is only the beginning of "林小雨", and "陈默冷" more than "陈默".
  return names.filter((name) =>
    names.every(
      (other) =>
        other === name ||
        (!(other.startsWith(name) && count(other) === count(name)) &&
          !(name.startsWith(other) && count(other) > count(name))),
    ),
  );
}

/** "爸爸带着乐乐" names a child, "和妈妈" and "对星星" don't. */
const childrenIn = (text: string) =>
  [...text.matchAll(/(?:[带抱牵陪]着?|[和跟给对把])((\p{Script=Han})\2)(?!\2)/gu)]
    .map(([, name = ""]) => name)
    .filter((name) => {
      const [piece] = cut(name);
      return !isPerson(name) && !/^[tdz]/.test(piece?.tag ?? "") && piece?.meaning?.kind !== "hour";
    });

/** "闺蜜A" and "路人乙" are one of several. */
const numbered = /[A-Z\d甲乙丙丁]$/;

/** "李想低头：" names 李想 only. */
const tellsDeed = (name: string) =>
  cut(name).some(({ text, meaning }) => text.length > 1 && meaning?.kind === "act");

const isPerson = (name: string) =>
  cut(name).some(({ meaning }) => /person|animal/.test(meaning?.kind ?? ""));

const female =
  /[婷娟芳雪雨月花燕玲丽美秀英婉晴瑶薇霜娜静莹兰香萍梅菊琴玉珍凤溪宁柔妍妮娘姐妹菱晚棠念雅梨朵苗悦曼彤琪颖怡欣蓉莉莲芸淑慧敏倩雯艳娇婕璐珊佳诗黛倾]/;

/** Whether someone is called "她" soon after their name, or "他"; nothing where the text doesn't say so. */
function isHer(text: string, name: string): boolean | undefined {
  if (name.startsWith("老")) return undefined;
  // Nobody is "他" in "吉他".
  const near = text
    .replace(/[吉其]他/g, "——")
    .split(name)
    .slice(1);
  const said = near.flatMap(
    (after) => calledSo.exec(after)?.[1] ?? calledLater.exec(after)?.[1] ?? [],
  );
  const hers = said.filter((sign) => sign === "她").length;
  return hers * 2 === said.length ? undefined : hers * 2 > said.length;
}
/** What is done to her or said by others isn't about whom the sentence names. */
const calledSo =
  /^[^“”]{0,15}?(?<![给对向把被拉看望和跟与着现见到了住在求害等帮陪爱替为让叫喊问追救娶骗])([她他])/;
/** Who begins the next sentence is whom the last one was about. */
const calledLater = /^[^“”。]{0,30}。(?:[^“”。，]{1,6}，)?([她他])(?!们)/;

const ages: readonly (readonly [Age, Age])[] = [
  ["man", "woman"],
  ["boy", "girl"],
  ["grandfather", "grandmother"],
];

/** Someone as old, who is a woman or a man; who isn't told of stays what they are. */
function withSex(age: Age, isWoman: boolean | undefined): Age {
  const [man, woman] = ages.find((pair) => pair.includes(age)) ?? [age, age];
  return isWoman === undefined ? age : isWoman ? woman : man;
}

/** What a text calls someone where it names them first: "剑客沈孤鸿", "小满（七岁）", "老魏是个木匠". */
function aliasOf(text: string, name: string): Piece | undefined {
  const [before = "", after = ""] = text.split(name);
  const pieces = cut(before);
  // "她叫林晚" names whoever was told of last, "我叫林晚" the one who tells.
  if (before.endsWith("我叫")) return pieces.at(-2);
  if (/叫$/.test(before)) return pieces.findLast(isSomeone);
  const [, same = ""] = /^(?:[（(，]|是)([^，。）)]{2,12})(?=[，。）)])/.exec(after) ?? [];
  return [pieces.at(-1), cut(same).at(-1)].find(
    (piece) => piece && isSomeone(piece) && piece.text.length > 1,
  );
}

function meaningOfName(text: string, name: string): Meaning {
  const [, after = ""] = text.split(name);
  const title = cut(name.replace(numbered, "")).at(-1);
  if (title?.meaning?.kind === "person" && (title.text.length > 1 || title.text === "总"))
    return title.meaning;
  // "小猪" is a pig, but "小马" may be a colleague.
  if (title?.meaning?.kind === "animal" && /^[小老][^马龙]$/.test(name)) return title.meaning;
  const told = aliasOf(text, name);
  if (told?.meaning?.kind === "animal") return told.meaning;
  const draws = told?.meaning?.draws ?? {};
  const isChild =
    /^(.)\1$/.test(name) ||
    /^[^。：:]{0,8}(?<![一二三四五六七八九十\d])(?:[一二三四五六七八九]|十[一二]?|\d|1[0-2])岁/.test(
      after,
    );
  const age = draws.people?.[0] ?? (isChild ? "boy" : "man");
  // Where nobody is "他", whoever may be either is "她".
  const isAnyHer = /她(?!们)/.test(text) && !/(?<![其吉])他/.test(text);
  const isWoman =
    isHer(text, name) ??
    (draws.people ? undefined : (isAnyHer || female.test(name)) && !name.startsWith("老"));
  return { kind: "person", draws: { ...draws, people: [withSex(age, isWoman)] } };
}

/** Who tells a story as their own. */
function narratorOf(text: string): Meaning | undefined {
  // What is said or written by others isn't told by them.
  const own = text.replace(/“[^”]*”|(?<=[条信写着][：:])[^。！？\n]*/g, "");
  const isThere =
    /[送带抱牵背拉陪等]我(?!们)|我(?:[身手听走推站坐拿]|看[见到])|^我(?![们想要需是])/.test(own);
  if (!isThere && [...own.matchAll(/我(?!们)/g)].length < 3) return undefined;
  const isWoman = /老公|丈夫|男友|男朋友|婆婆|闺蜜|嫁给|怀孕|裙子/.test(text);
  const isChild = /我(?:今年|才)?[六七八九十]岁|上小学|幼儿园|[送接]我[上放]学/.test(text);
  const age = isChild ? "boy" : "man";
  return { kind: "person", draws: { people: [withSex(age, isWoman)] } };
}

/** A "乘客" who is called "女乘客" elsewhere was a woman before. */
const sexedIn = (text: string) =>
  cut(text).flatMap(({ text: name, meaning }) =>
    meaning?.kind === "person" && /^[男女]..+/.test(name)
      ? [[name.slice(1), meaning] as const]
      : [],
  );

const grown =
  /出嫁|嫁人|结婚|婚[纱礼]|[上加下]班|工作|大学|工资|相亲|怀孕|[男女]朋?友|拖累|操心|公司/;

/** Whose daughter marries is no child any more. */
const grownIn = (text: string) =>
  (["女儿", "孙女", "儿子", "孙子"] as const).flatMap((name) => {
    const people = [name.includes("女") ? "woman" : "man"] as const;
    const isHere = text
      .split(/[，。！？\n]/)
      .some((part) => part.includes(name) && grown.test(part));
    return isHere ? [[name, { kind: "person", draws: { people } }] as const] : [];
  });

const pair =
  /大家|众人|[两二俩]个?(?:人|好?朋友|小?伙伴|小家伙|姐妹|兄弟)|(?:[母父][女子]|婆媳|夫妻|姐[妹弟]|兄[弟妹]|师徒)[俩两]个?人?|[他她它]们(?:俩|两个)?/;
const pronoun = /(?<![其吉])[他她它](?![们人])/g;

/** Who is a man or a woman by what they are called, whoever is "他" beside them. */
const sexed = /[哥爷叔伯爸弟公娘妃后姐妹女妇嫂婆]$|公主$/;

export type People = ReturnType<typeof createPeople>;

/** Follows the people of a text from part to part, whatever each calls them. */
export function createPeople(text: string) {
  const narrator = narratorOf(text);
  const names: Names = new Map([
    ...sexedIn(text),
    ...grownIn(text),
    ...namesIn(text).map((name) => [name, meaningOfName(text, name)] as const),
    ...(narrator ? [["我", narrator] as const] : []),
  ]);
  const titles = new Map([...names.keys()].map((name) => [name, aliasOf(text, name)?.text]));
  const aliases = new Map([...titles].map(([name, title]) => [title, name]));
  const roles: Role[] = [];
  const latest = new Map<string, Role>();
  let met: Role[] = [];

  /** `here` are those whom the same part has named before. */
  function roleOf(word: Word, here: readonly Role[]): Role | undefined {
    const name = aliases.get(word.text) ?? word.text;
    const { draws } = names.get(name) ?? word;
    if (/^[她他它]$/.test(name)) {
      // Tales call their animals so as well.
      const isOther = word.part === "for" || word.part === "object";
      const other = met.find((role) => !here.includes(role) && pronounOf(role) === name);
      const usual = latest.get(name) ?? (met[0]?.age === "animal" ? met[0] : undefined);
      const meant = (isOther && other) || usual;
      if (meant) return meant;
    }
    const known = roles.find((role) => role.name.endsWith(name) || name.endsWith(role.name));
    if (known) return known;
    const [age] = draws.people ?? [];
    // What "布布" is, only "小熊" tells.
    const species = { ...word, text: titles.get(name) ?? word.text };
    if (!age) return (draws.animal || draws.thing) && { name, age: "animal", word: species };
    const isOpen = draws.costume && !names.has(name) && !sexed.test(name);
    const isWoman = isOpen ? isHer(text, name) : undefined;
    return { name, word, age: withSex(age, isWoman) };
  }

  /** Everyone whom a part tells of, in its order. */
  function rolesIn({ text: part, words }: Telling): Role[] {
    const found: Role[] = [];
    // "王大爷是小区的保安" is one man, whatever he is called later.
    const isSame = ({ at }: Word, { name, word }: Role) =>
      name !== "人" &&
      new RegExp(`${word.text}[就也]?是[^，。！？]*$|(?:成了|成为|当上了?)一[名个位]$`).test(
        part.slice(0, at),
      );
    for (const word of words) {
      // Of "女焊工孟瑶" the first sign is nobody of her own, and "总爱笑" tells of no boss.
      if (/^[男女工总]$/.test(word.text)) continue;
      const isOne = (word.kind === "person" || word.kind === "animal") && word.part !== "of";
      const last = found.at(-1);
      if (isOne && last && isSame(word, last)) {
        aliases.set(word.text, last.name);
        continue;
      }
      const role = isOne && !word.isDenied ? roleOf(word, found) : undefined;
      if (!role) continue;
      if (!roles.includes(role)) roles.push(role);
      met = [role, ...met.filter((other) => other !== role)];
      latest.set(pronounOf(role), role);
      found.push(role);
    }
    return [...new Set(found)];
  }

  /** Puts names where a part says "她", "给他" or "两人", as far as those were met. */
  function named(part: string): string {
    const [one, other] = met;
    const isPair = one && other;
    const told = isPair ? part.replace(pair, `${other.name}和${one.name}`) : part;
    return told.replace(pronoun, (sign, at: number) => {
      const before = told.slice(0, at);
      const isOther = /[给把对向跟和为帮被陪看抱拉扶喂]$/.test(before);
      const free = met.find((role) => pronounOf(role) === sign && !before.includes(role.name));
      return ((isOther && free) || latest.get(sign))?.name ?? sign;
    });
  }

  return {
    read: (part: string) => readWish(part, names),
    rolesIn,
    named,
    /** The two who were met last. */
    latest: () => met.slice(0, 2),
  };
}

const pronounOf = ({ age }: Role) =>
  age === "animal" ? "它" : withSex(age, true) === age ? "她" : "他";
