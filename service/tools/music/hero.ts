import { createPeople, isNameShaped } from "../../../studio/studio";

/** So people are called whom one knows well: "朵朵", "小李"; "小狗天天陪我" tells no name. */
const familiar =
  /^(?:(\p{Script=Han})\1|[小老阿]\p{Script=Han})(?=[的写做唱过，。！]|$|[\d一二三四五六七八九十]+(?:周?岁|大寿))/u;

/** Whom a song is for. */
export interface Hero {
  /** "女儿" */
  title: string;
  /** "朵朵", or else the title. */
  name: string;
  /** What follows them in their clause: "三岁生日". */
  rest: string;
}

export function heroOf(topic: string): Hero | undefined {
  const { words } = createPeople(topic).read(topic);
  const someone = words.filter(
    ({ kind = "", text }) => /^(?:person|animal)$/.test(kind) && !/^[我你他她它人]们?$/.test(text),
  );
  const [first, second] = someone;
  if (!first) return undefined;
  const end = first.at + first.text.length;
  const [known] = familiar.exec(topic.slice(end)) ?? [];
  const called = second?.at === end && isNameShaped(second.text) ? second.text : undefined;
  const name = known ?? called ?? first.text;
  const after = topic.slice(name === first.text ? end : end + name.length);
  return { title: first.text, name, rest: /^[^，。！？]*/.exec(after)?.[0] ?? "" };
}

/** What people call whom the book has lyrics for. */
const kin: readonly (readonly [RegExp, string])[] = [
  [/^(?:老?[娘妈]|母亲|阿妈)$/, "妈妈"],
  [/^(?:老?[爹爸]|父亲|阿爸)$/, "爸爸"],
  [/^(?:姥姥|阿婆)$/, "外婆"],
  [/^(?:姥爷|阿公)$/, "外公"],
];

/** The topic in words that the book knows: of "我娘八十大寿" it sings as of "妈妈八十岁生日". */
export function forBook(topic: string, hero?: Hero): { topic: string; title: string } {
  const [, title = hero?.title ?? ""] = kin.find(([names]) => names.test(hero?.title ?? "")) ?? [];
  const own = hero ? topic.replace(hero.title, title) : topic;
  return { topic: own.replace(/(?<=[\d一二三四五六七八九十])大寿/, "岁生日"), title };
}

/** Calls whom a song is for as its user does. */
export const withName = (lyrics: string, title: string, { name }: Hero) =>
  lyrics.replaceAll(title, name).replaceAll("亲爱的你", `亲爱的${name}`);
