import type { Age } from "../figures/person";
import { agesIn } from "./ages";
import { cut, type Names, type Piece } from "./cut";
import type { Meaning } from "./meanings";
import { isHerName, isSomeone, namesIn } from "./names";
import { sexesIn } from "./pronouns";
import { isGrown, selfIn } from "./self";
import { numbered, speakersIn } from "./speakers";

const ages: readonly (readonly [Age, Age])[] = [
  ["man", "woman"],
  ["boy", "girl"],
  ["grandfather", "grandmother"],
];

/** Someone as old, who is a woman or a man; who isn't told of stays what they are. */
export function withSex(age: Age, isWoman: boolean | undefined): Age {
  const [man, woman] = ages.find((pair) => pair.includes(age)) ?? [age, age];
  return isWoman === undefined ? age : isWoman ? woman : man;
}

/** What a text calls someone: "剑客沈孤鸿", "小满（七岁）", "老魏是个木匠". */
function titleOf(text: string, name: string): Piece | undefined {
  // "她叫林晚" names whoever was told of last.
  const [called] = text.split(new RegExp(`(?<!我)叫${name}`));
  if (called && called !== text) return cut(called).findLast(isSomeone);
  const parts = text.split(name);
  for (const [index, after] of parts.slice(1).entries()) {
    const [, same = ""] = /^(?:[（(，]|是)([^，。）)]{2,12})(?=[，。）)])/.exec(after) ?? [];
    const title = [cut(parts[index] ?? "").at(-1), cut(same).at(-1)].find(
      (piece) =>
        piece && isSomeone(piece) && (piece.text.length > 1 || /^[男女狗猫]$/.test(piece.text)),
    );
    if (title) return title;
  }
  return undefined;
}

const years =
  /^[^。：:]{0,8}(?<![一二三四五六七八九十\d])(?:[一二三四五六七八九]|十[一二]?|\d|1[0-2])岁/;

/** "好朋友" are two, but "好朋友甲" is one. */
const oneOf = ({ kind, draws }: Meaning): Meaning => ({
  kind,
  draws: { ...draws, people: draws.people && [draws.people[0]] },
});

/** Who a name stands for, as far as the text and the name itself tell. */
function meaningOfName(text: string, name: string, isHer?: boolean): Meaning {
  const last = cut(name.replace(numbered, "")).at(-1);
  const isTitle = last && (last.text.length > 1 || (name.length === 2 && /^[nb]$/.test(last.tag)));
  if (isTitle && last.meaning?.kind === "person")
    return numbered.test(name) ? oneOf(last.meaning) : last.meaning;
  // "小猪" is a pig, but "小马" may be a colleague.
  if (last?.meaning?.kind === "animal" && /^[小老][^马龙]$/.test(name)) return last.meaning;
  const title = titleOf(text, name)?.meaning;
  if (title?.kind === "animal") return title;
  const draws = title?.draws ?? {};
  const isPupil =
    name.startsWith("小") &&
    /爸爸|妈妈|老师|同[桌学]|我们班|作业|体育课|操场/.test(text) &&
    !isGrown(text);
  const isChild = /^(.)\1$/.test(name) || isPupil || years.test(text.split(name)[1] ?? "");
  const age = draws.people?.[0] ?? (isChild ? "boy" : "man");
  const isWoman = isHer ?? (title || name.startsWith("老") ? undefined : isHerName(name));
  return { kind: "person", draws: { ...draws, people: [withSex(age, isWoman)] } };
}

/** Who tells a story as their own. */
function narratorOf(text: string): Meaning | undefined {
  // What is said or written by others isn't told by them.
  const own = text.replace(/“[^”]*”|(?<=[条信写着][：:])[^。！？\n]*/g, "");
  const isThere =
    /[送带抱牵背拉陪等]我(?!们)|我(?:[身手听走推站坐拿]|看[见到])|^我(?![们想要需是])/.test(own);
  if (!isThere && [...own.matchAll(/我(?!们)/g)].length < 3) return undefined;
  return { kind: "person", draws: { people: [selfIn(text, "man")] } };
}

/** A "乘客" who is called "女乘客" elsewhere was a woman before. */
const sexedIn = (text: string) =>
  cut(text).flatMap(({ text: name, meaning }) =>
    meaning?.kind === "person" && /^[男女]..+/.test(name)
      ? [[name.slice(1), meaning] as const]
      : [],
  );

/** Whose daughter marries is no child any more. */
const grownIn = (text: string) =>
  (["女儿", "孙女", "儿子", "孙子"] as const).flatMap((name) => {
    const people = [name.includes("女") ? "woman" : "man"] as const;
    const told = text.split(/[，。！？\n]/).find((part) => part.includes(name) && isGrown(part));
    const costume = name.includes("女") && told?.includes("出嫁") ? ("gown" as const) : undefined;
    const draws = { people, ...(costume && { costume }) };
    // The son of a grandmother is a father.
    const isParent = !name.startsWith("孙") && /孙[子女儿]/.test(text);
    return told || isParent ? [[name, { kind: "person", draws }] as const] : [];
  });

/** "男孩甲" and "男孩乙" are two. */
const numberedIn = (text: string) =>
  [...text.matchAll(/(?<=^|[，。！？；\n和与跟把给向扶])(\p{Script=Han}{2,4}?)[甲乙]/gu)].flatMap(
    ([name, own = ""]) => (cut(own).every(isSomeone) ? name : []),
  );

/** Who is in a text under a name that no dictionary tells of. */
export function identitiesIn(text: string) {
  const called = [...new Set([...speakersIn(text), ...namesIn(text), ...numberedIn(text)])];
  const anybody: Meaning = { kind: "person", draws: {} };
  const sexes = sexesIn(text, new Map(called.map((name) => [name, anybody])));
  const meaningOf = (name: string) => meaningOfName(text, name, sexes.get(name));
  // "我是沈家的庶女沈知意"
  const narrator = called.find((name) =>
    new RegExp(`我(?:是|叫)[^，。！？]{0,8}${name}`).test(text),
  );
  const self = narrator ? meaningOf(narrator) : narratorOf(text);
  const names: Names = new Map([
    ...sexedIn(text),
    ...agesIn(text),
    ...grownIn(text),
    ...called.map((name) => [name, meaningOf(name)] as const),
    ...(self ? [["我", self] as const] : []),
  ]);
  const titles = new Map(called.map((name) => [name, titleOf(text, name)?.text]));
  return { names, titles, sexes, narrator };
}
