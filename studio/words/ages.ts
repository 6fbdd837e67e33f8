import { type Age, isChild, isMale } from "../figures/person";
import { cut, type Piece } from "./cut";
import { withHalves, withPortions } from "./cut/portions";
import type { Meaning } from "./meanings";

/** Someone of so many years; where nothing is said of them, as old as they are called. */
export function aged(age: Age, years?: number): Age {
  if (years === undefined) return age;
  if (years < 18) return isMale(age) ? "boy" : "girl";
  if (years > 59) return isMale(age) ? "grandfather" : "grandmother";
  return isChild(age) ? (isMale(age) ? "man" : "woman") : age;
}

/** A family with children tells of each of them: "两个女儿，姐姐十五岁，妹妹八岁". */
const ofChildren = /^(?:女儿|儿子|孩子|小孩|儿女|姐弟|兄妹|妹妹|弟弟)/;
const elderSibling = /^(?:姐姐|哥哥)$/;
const parents = /^(?:爸爸?|妈妈?|爸妈|爸爸妈妈|父母)$/;

const grownSiblings = ({ meaning }: Piece) =>
  /^(?:wo)?man$/.test(meaning?.draws.people?.[0] ?? "") &&
  meaning?.draws.people?.[1] !== undefined &&
  !meaning.draws.people.some(isChild);

/** They are children, whatever they wear: "小男孩". */
const isLittle = (text: string) => /^小(?![儿女孙])|[娃童宝]/.test(text);

const learning = /(?<![大研留])学生$|^同学们?$|^学员$/;
const ofUniversity = /大学|高中|教授|驾校|研究|健身|瑜伽/;

/** Between somebody and their years: "姐姐今年12岁", "六岁的弟弟", or what tells of them: "穿着军装的儿子". */
const isBetween = ({ text, tag, meaning }: Piece) =>
  /^(?:的|[今刚才]年?|头发|身?穿着?)$/.test(text) || (tag === "m" && !meaning?.draws.years);

/** What is said of somebody's years: before them in "12岁姐姐5岁弟弟", and after them in "姐姐12岁弟弟5岁". */
function yearsBeside(pieces: readonly Piece[], one: Piece): number | undefined {
  const near = pieces.filter((piece) => !isBetween(piece));
  const yearsAt = (index: number) => near[index]?.meaning?.draws.years;
  const isAfter = (index: number): boolean =>
    yearsAt(index - 1) !== undefined &&
    (near[index - 2]?.meaning?.kind !== "person" || isAfter(index - 2));
  const index = near.indexOf(one);
  return yearsAt(isAfter(index) ? index - 1 : index + 1);
}

/** Whose young look alike. */
const kinds = [/^beast [🐔🐓🦆🪿🦢]$/u, /^beast [🐄🐂🐃]$/u, /^beast [🐑🐐]$/u];

/** Beside a hen chicks are small, and so is a calf beside its cow. */
function withYoung(pieces: readonly Piece[]): Piece[] {
  const isSmall = ({ text }: Piece, index: number) =>
    /^[小幼]|[崽犊羔仔驹雏]/.test(text) || /^[小幼]$/.test(pieces[index - 1]?.text ?? "");
  const grown = pieces.flatMap((piece, index) =>
    piece.meaning?.kind === "animal" && !isSmall(piece, index)
      ? (piece.meaning.draws.thing ?? [])
      : [],
  );
  return pieces.map((piece, index) => {
    const { thing, animal } = piece.meaning?.draws ?? {};
    if (piece.meaning?.kind !== "animal" || !isSmall(piece, index)) return piece;
    const kind = animal === "chick" ? kinds[0] : kinds.find((one) => one.test(thing ?? ""));
    const own = grown.find((one) => (kind ? kind.test(one) : one === thing));
    if (!own) return piece;
    const isFowl = kind === kinds[0];
    const sign = isFowl ? (/鸡/.test(piece.text) ? "🐔" : "🦆") : own.slice(6);
    const young = `beast young ${sign}` as const;
    return { ...piece, meaning: { kind: "animal", draws: { thing: young } } };
  });
}

/**
 * "我爸和我妈" are two: whose parents they are tells of nobody else. Whoever wishes for a picture is grown, and "我妈妈"
 * is older; only a family with children looks back.
 */
function withoutOwner(pieces: readonly Piece[]): Piece[] {
  const isYoung = pieces.some(({ meaning }) => meaning?.draws.people?.some(isChild));
  return pieces.flatMap((piece, index) => {
    const { text, meaning } = piece;
    if (text === "我" && pieces[index + 1]?.meaning?.kind === "person") return [];
    const isOwn = pieces[index - 1]?.text === "我" && /^(?:爸爸|妈妈)$/.test(text);
    return isOwn && !isYoung && meaning
      ? { ...piece, meaning: { ...meaning, draws: { ...meaning.draws, years: 55 } } }
      : piece;
  });
}

/**
 * Tells children from grown-ups by their years, and by their teacher; the young of animals by those beside them; and
 * what is counted one by one.
 */
export function withAges(all: readonly Piece[]): Piece[] {
  const pieces = withPortions(withHalves(withYoung(withoutOwner(all))));
  const isTaught =
    pieces.some(({ text }) => /老师|教师|班主任|校长/.test(text)) &&
    !pieces.some(({ text }) => ofUniversity.test(text));
  return pieces.map((piece, index) => {
    const { meaning, text } = piece;
    // "她" is as old as whoever was told of.
    if (/^[她他]$/.test(text) && meaning?.kind === "person") {
      const before = pieces.slice(0, index).findLast((one) => isSameSex(one, text));
      const [own] = before?.meaning?.draws.people ?? [];
      return own ? asAge(piece, meaning, own) : piece;
    }
    const [age, other] = meaning?.draws.people ?? [];
    if (meaning?.kind !== "person" || !age || other) return piece;
    const told = yearsBeside(pieces, piece);
    const years = told && told > 17 && isLittle(text) ? undefined : told;
    const isYoung =
      (isTaught && learning.test(text)) ||
      // "爸爸抱着妹妹，哥哥在拆礼物"
      ((years ? years < 18 : pieces.some((one) => parents.test(one.text))) &&
        elderSibling.test(text) &&
        pieces.some((one) => ofChildren.test(one.text)));
    // Of two sisters who keep a shop the younger is grown, too.
    const isGrown = !years && /^[妹弟]/.test(text) && pieces.some((one) => grownSiblings(one));
    const own = isGrown ? (age === "girl" ? "woman" : "man") : aged(age, isYoung ? 8 : years);
    return own === age && !years ? piece : asAge(piece, meaning, own, years);
  });
}

const isSameSex = ({ meaning, text }: Piece, pronoun: string) => {
  const [age, other] = meaning?.draws.people ?? [];
  return !/^[她他]$/.test(text) && age && !other && isMale(age) === (pronoun === "他");
};

const asAge = (piece: Piece, meaning: Meaning, age: Age, years = meaning.draws.years): Piece => ({
  ...piece,
  meaning: { ...meaning, draws: { ...meaning.draws, people: [age], ...(years && { years }) } },
});

/** Whoever is as old throughout a text as it tells once. */
export function agesIn(text: string): (readonly [string, Meaning])[] {
  const pieces = cut(text);
  return withAges(pieces).flatMap((piece) =>
    piece.meaning?.kind === "person" && !pieces.includes(piece)
      ? [[piece.text, piece.meaning] as const]
      : [],
  );
}
