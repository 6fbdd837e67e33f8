import { withAges } from "./ages";
import { cut, type Piece } from "./cut";
import type { Meaning } from "./meanings";
import { textOf } from "./roles";
import { selfIn } from "./self";

const surnames =
  "赵钱孙李周吴郑王冯陈卫蒋沈韩杨朱秦许何吕张孔曹严华金魏陶姜谢邹苏潘葛范彭鲁韦马苗方俞任袁柳史唐费薛雷贺倪汤罗郝安常于傅康余顾孟黄萧尹姚邵汪毛狄米贝明戴宋庞熊纪舒屈项祝董梁杜阮蓝季贾江童颜郭梅盛林钟徐邱骆高夏蔡田胡凌霍万柯卢莫丁邓石崔龚程陆叶白温庄乔洛楚裴封穆裘池闻翟谭段侯邢关尤容岳齐易刘曾廖赖樊辛冉覃詹翁聂焦甘";
const longSurname = /^(?:欧阳|司马|上官|诸葛|慕容|令狐|东方|南宫|夏侯|皇甫|尉迟|公孙)/;
/** How people are called who know each other: "小雨", "老秦", "阿七", "晓月". */
const familiar = /^[小老阿晓]/;

/** How a name can begin: with a surname, or as friends say it. */
const isFamilyName = (text: string) => longSurname.test(text) || surnames.includes(text.charAt(0));
/** A name of usual length: "许南乔", "欧阳雪", "刘胖子", "小雨". */
export function isNameShaped(name: string): boolean {
  // Nobody is called "老远", but "老秦" and "老三" are.
  if (name.startsWith("老")) return isFamilyName(name.slice(1)) || /^老[大二三四五]$/.test(name);
  if (familiar.test(name)) return name.length === 2;
  // Whoever is in "高三" is at school, and "谢谢" is said to somebody.
  if (/^(?:高[一二三中考]|谢谢)$/.test(name)) return false;
  const given = name.slice(longSurname.exec(name)?.[0].length ?? 1);
  return isFamilyName(name) && given.length > 0 && given.length < 3 && given !== "家";
}

/** Given names of women have these signs. */
const female =
  /[红婷娟芳雪雨月花燕玲丽美秀英婉晴瑶薇霜娜静莹兰香萍梅菊琴玉珍凤溪宁柔妍妮娘姐妹菱晚棠念雅梨朵苗悦曼彤琪颖怡欣蓉莉莲芸淑慧敏倩雯艳娇婕璐珊佳诗黛倾]/;
export const isHerName = (name: string) => female.test(name);

export const isSomeone = ({ meaning, tag }: Piece) =>
  /^(?:person|animal)$/.test(meaning?.kind ?? "") && tag !== "r";
/** What is done, felt or thought; "慌了" is told of somebody as well. */
const isDeed = ({ meaning, tag }: Piece) =>
  meaning ? /^(?:act|feat|feeling)$/.test(meaning.kind) : /^[va]/.test(tag);
export const isMark = ({ tag }: Piece) => tag === "x";
/** What rain, snow and the sun do too. */
const natural = /^(?:下|停|落|飘|打|淋|湿|变|转|来|过|升|照|洒|晒|融|化|染|大|小)/;

/** Words that may be a name, and what stands around them. */
interface Candidate {
  name: string;
  words: readonly Piece[];
  before?: Piece;
  after?: Piece;
  /** What is done behind them in the same clause, and what else that tells of. */
  deed?: Piece;
  clause: readonly Piece[];
}

function clauseFrom(pieces: readonly Piece[], from: number): readonly Piece[] {
  const rest = pieces.slice(from);
  const end = rest.findIndex(isMark);
  return end < 0 ? rest : rest.slice(0, end);
}

/** Of "沈砚是" and "陈默刚" no name has a third sign, but "陆一鸣" has, and "小刚" is somebody. */
const endsName = (piece: Piece, index: number, words: readonly Piece[]) =>
  (/^[pucxrydf]/.test(piece.tag) && !(piece.text === "刚" && words.length === 1)) ||
  // "借给老吴五千"
  (piece.tag === "m" && piece.text.length > 1) ||
  /^(?:[是有在到]$|[几两])/.test(piece.text) ||
  (piece.text.startsWith("一") && !/^[vn]/.test(words[index + 1]?.tag ?? "")) ||
  (piece.text.length > 1 && isDeed(piece));

type Called = Pick<Candidate, "name" | "words">;

/** One word, or a surname with what follows it. What can't be meant isn't looked at any further. */
function candidatesAt(
  pieces: readonly Piece[],
  index: number,
  canBeMeant: (called: Called) => boolean = () => true,
): Candidate[] {
  const first = pieces[index]?.text ?? "";
  const isSurname = first.length === 1 || longSurname.test(first);
  return (isSurname ? [1, 2, 3] : [1]).flatMap((count) => {
    const words = pieces.slice(index, index + count);
    const name = textOf(words);
    const isWhole = words.length === count && /^\p{Script=Han}{2,4}$/u.test(name);
    if (!isWhole || words.slice(1).some(endsName) || !canBeMeant({ name, words })) return [];
    const [before, after] = [pieces[index - 1], pieces[index + count]];
    const clause = clauseFrom(pieces, index + count);
    // "小雨中的街道" tells of nothing that somebody does.
    const isParticle = after && !after.meaning && /^[uyf]/.test(after.tag);
    const deed = isParticle ? undefined : clause.find(isDeed);
    return { name, words, before, after, clause, deed };
  });
}

/** "小刺猬" and "白狐" say what somebody is; "陈奶奶" and "刘胖子" are called so. */
function isKind({ name, words }: Candidate): boolean {
  const last = words.at(-1);
  const isPersonal = words.length > 1 && isFamilyName(name) && last?.meaning?.kind === "person";
  return last !== undefined && isSomeone(last) && !isPersonal;
}

/** "乐乐", "豆豆". */
const isPetName = ({ name, words }: Candidate) =>
  /^(.)\1$/.test(name) && /^[nq]/.test(words[0]?.tag ?? "");

/** "小洞" is a hole, but "小梅" somebody. */
const isConcrete = ({ meaning, tag }: Piece) =>
  !/^n[rs]/.test(tag) &&
  /^(?:thing|clothing|colour|body|food|place|idea|plant)$/.test(meaning?.kind ?? "");

/** Signs that are surnames, and hardly anything else: 沈, but not 张 or 高. */
const isOnlySurname = ({ tag }: Piece) => /^(?:nr|ng|nz|ns|j|zg)/.test(tag);

/** A surname with a given name, and no "张纸", "米缸" or "小黑羊". */
function isComposed({ name, words, before, after, deed }: Candidate): boolean {
  const [first, ...given] = words;
  if (!first || !isNameShaped(name) || (after && isSomeone(after) && familiar.test(name)))
    return false;
  const isSure = isOnlySurname(first) || name.startsWith("老");
  if (before?.tag === "n")
    return isSure && !/^(?:body|animal|thing)$/.test(first.meaning?.kind ?? "");
  if (
    !isSure &&
    (given.some((word) => isConcrete(word) || word.tag === "v") || (before && !isMark(before)))
  )
    return false;
  // Nothing else begins so: "贺延川才从车里下来".
  return deed !== undefined || (isOnlySurname(first) && /^[cdpv]/.test(after?.tag ?? ""));
}

/** Whether a word of the dictionary is somebody's name here: rain falls, but "小雨" helps. */
function isNameWord({ name, words: [first], after, clause, deed }: Candidate): boolean {
  const { tag = "", meaning } = first ?? {};
  if (/^老./.test(name)) return deed !== undefined && isNameShaped(name);
  if (!meaning) {
    // "小胖不爱运动"
    if (tag === "z")
      return familiar.test(name) && name.length === 2 && /^[dv]/.test(after?.tag ?? "");
    const isPet = after?.text === "是" && clause.at(-1)?.meaning?.kind === "animal";
    return tag === "b"
      ? isPet
      : deed !== undefined && isNameShaped(name) && !/^(?:[mnvsdtarz]$|ad)/.test(tag);
  }
  if (!/^(?:weather|hour)$/.test(meaning.kind) || !deed || natural.test(deed.text)) return false;
  const isHeld = clause.some((piece) =>
    /^(?:thing|plant|food|clothing)$/.test(piece.meaning?.kind ?? ""),
  );
  return familiar.test(name) || (/^n[rs]/.test(tag) && isHeld);
}

const meeting = /(?:[看遇碰听]见|见到|遇到|碰到|认识|爱上)$/;

function isName(candidate: Candidate): boolean {
  const { name, words, before, after, deed } = candidate;
  const [first] = words;
  if (!first) return false;
  const isWhole = deed !== undefined || !after || isMark(after);
  if (/叫$/.test(before?.text ?? "")) return isWhole && isNameShaped(name) && first.tag !== "v";
  if (isKind(candidate)) return false;
  // "同桌高远" and "小刺猬豆豆" are introduced by what they are, "女孩白裙飘飘" isn't.
  const isPlain = !/^(?:clothing|colour|hair|body|feeling|idea|occasion)$/.test(
    first.meaning?.kind ?? "",
  );
  const isDone = words.length === 1 && isDeed(first);
  const isIntroduced =
    before && isSomeone(before) && isWhole && isPlain && !isDone && !/^[tvm]/.test(first.tag);
  if (isIntroduced && (isPetName(candidate) || isNameShaped(name))) return true;
  // "修鞋的老张"
  const isCalled = before?.text === "的" && /^[老小阿]/.test(name) && isFamilyName(name.slice(1));
  const isFirst = !before || isCalled || /^[xtcdpn]/.test(before.tag) || meeting.test(before.text);
  if (!isFirst) return false;
  return words.length === 1 ? isNameWord(candidate) : isComposed(candidate);
}

/** "爸爸带着乐乐" names a child, "和妈妈" and "对星星" don't. */
const childrenIn = (text: string) =>
  [...text.matchAll(/[带抱牵陪]着?((\p{Script=Han})\2)(?!\2)/gu)].flatMap(([, name = ""]) => {
    const [piece] = cut(name);
    return piece && !isSomeone(piece) && !/^[tdz]/.test(piece.tag) ? name : [];
  });

/** What a sentence opens with that has the form of a name, whatever its signs mean elsewhere: "温以宁", "白小鱼". */
function openingsOf(sentence: string): string[] {
  const pieces = cut(sentence);
  return [2, 3].flatMap((count) => {
    const [first, ...given] = pieces.slice(0, count);
    const name = textOf(pieces.slice(0, count));
    const isOther = ({ tag, meaning }: Piece) => /^[uvfx]/.test(tag) || meaning?.kind === "act";
    const isOpen = first && first.meaning?.kind !== "animal" && !given.some(isOther);
    return isOpen && (first.text.length === 1 || longSurname.test(name)) && isNameShaped(name)
      ? name
      : [];
  });
}

/** Whoever opens one sentence after the other is somebody. */
function openersIn(text: string): string[] {
  const openings = text.split(/[。！？“”\s]+/).flatMap(openingsOf);
  return openings.filter((name, index) => openings.indexOf(name) < index);
}

/** Names of people that no dictionary has, or has for something else: "许南乔", and "小雨" who helps somebody. */
export function namesIn(text: string): string[] {
  const pieces = cut(text);
  const told = pieces.flatMap((_, index) => candidatesAt(pieces, index).filter(isName));
  const known = [...told.map(({ name }) => name), ...childrenIn(text), ...openersIn(text)];
  const names = [...new Set(known)];
  const count = (name: string) => text.split(name).length - 1;
  // "林小" is only a part of "林小满", and "陈默递" more than "陈默".
  return names.filter((name) =>
    names.every(
      (other) =>
        other === name ||
        (!(other.includes(name) && count(other) >= count(name)) &&
          !(name.startsWith(other) && count(other) > count(name))),
    ),
  );
}

/** What no dictionary knows but as a name: "王芳", "小李". Rain may be somebody's name, too. */
const isOnlyName = ({ name, words }: Called) =>
  words.every(({ meaning, tag, text }) =>
    meaning
      ? words.length === 1 && /^(?:weather|hour)$/.test(meaning.kind)
      : tag === "nr" || (familiar.test(name) && isFamilyName(text.replace(familiar, "") || "王")),
  );

/** "小雨帮爷爷撑伞" tells of her, and of no rain; "姐姐十岁" of a child, and "同事小李" of one. */
export function withPeople(pieces: readonly Piece[]): Piece[] {
  const named: Piece[] = [];
  for (let index = 0; index < pieces.length; index++) {
    const piece = pieces[index]!;
    const candidates = candidatesAt(pieces, index, isOnlyName);
    const candidate = candidates.findLast(isName);
    const last = named.at(-1);
    index += (candidate?.words.length ?? 1) - 1;
    if (!candidate) named.push(piece);
    else if (!last || !isSomeone(last)) {
      const age = isHerName(candidate.name) ? "woman" : "man";
      const meaning: Meaning = { kind: "person", draws: { people: [age] } };
      named.push({ ...piece, text: candidate.name, tag: "nr", meaning });
    }
  }
  return withSelf(withAges(named).map(withHair));
}

/** What somebody does who is seen; "我做早餐的" and "我想画画" tell of no picture of them. */
function isBusy(pieces: readonly Piece[], index: number): boolean {
  const clause = clauseFrom(pieces, index + 1);
  return (
    clause[0] !== undefined &&
    (isDeed(clause[0]) || /^[pdf]/.test(clause[0].tag)) &&
    !/^(?:想|要|需|求|希望|喜欢|爱|准备|打算|是|有|叫|画)/.test(clause[0].text) &&
    clause.at(-1)?.text !== "的" &&
    // "我摸着她的肚子" tells of both.
    (clause.some(({ meaning }) => meaning?.kind === "act" && meaning.draws.pose) ||
      (clause[1]?.text === "着" && clause[2]?.meaning?.kind === "person"))
  );
}

/** "爷爷教我写字" and "我蹲在旁边" show whoever asks for it; "给我画一只猫" doesn't. */
function withSelf(pieces: Piece[]): Piece[] {
  const isMet = pieces.some(({ text, at }, index) => {
    const [before, next] = [pieces[index - 1], pieces[index + 1]];
    const isThere = pieces.some((one) => one.at < at && isSomeone(one));
    const isToward = before && (isDeed(before) || /^[给跟和对向帮]$/.test(before.text));
    // "奶奶、我和弟弟"
    const isWith =
      (/^[和跟与、]$/.test(next?.text ?? "") || before?.text === "、") && pieces.some(isSomeone);
    const isGiven = isThere && isToward && !/^[的们家画做来想要]/.test(next?.text ?? "的");
    return text === "我" && (isWith || isGiven || (!isToward && isBusy(pieces, index)));
  });
  if (!isMet) return pieces;
  const age = selfIn(textOf(pieces), "woman");
  return pieces.map((piece, index) =>
    piece.text === "我" && !/^[的们家]/.test(pieces[index + 1]?.text ?? "")
      ? { ...piece, tag: "n", meaning: { kind: "person", draws: { people: [age] } } }
      : piece,
  );
}

/** "剪给长头发的女孩": how her hair is belongs to her, whatever is done for her. */
function withHair(piece: Piece, index: number, pieces: readonly Piece[]): Piece {
  const { hair } = pieces[index - 2]?.meaning?.draws ?? {};
  if (piece.meaning?.kind !== "person" || pieces[index - 1]?.text !== "的" || !hair) return piece;
  return { ...piece, meaning: { ...piece.meaning, draws: { ...piece.meaning.draws, hair } } };
}
