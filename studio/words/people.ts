import type { Age } from "../figures/person";
import { identitiesIn, withSex } from "./identities";
import { isSexed } from "./pronouns";
import { readWish, type Telling, type Word } from "./readWish";

export { canSpeak, isLabel, isNarrator } from "./speakers";

/** Someone whom a text tells of. */
export interface Role {
  /** What the text calls them first. */ name: string;
  age: Age | "animal";
  /** The word that they were met by. */
  word: Word;
}

const pair =
  /大家|众人|[两二俩]个?(?:人|好?朋友|小?伙伴|小家伙|姐妹|兄弟)|(?:[母父][女子]|婆媳|夫妻|姐[妹弟]|兄[弟妹]|师徒)[俩两]个?人?|[他她它]们(?:俩|两个)?/;
/** "两个人" are those who were met as two, whoever came then. */
const both = /[两二俩]个?人/;
const isCouple = ({ name, word }: Role) =>
  name !== "人" && (word.count === 2 || word.draws.people?.length === 2);
const three = /三个?(?:人|好?朋友|小?伙伴|小家伙|小动物)/;
const namesOf = (roles: readonly Role[]) =>
  roles
    .map(({ name }) => name)
    .reverse()
    .join("和");
const pronoun = /(?<![其吉])[他她它](?![们人])/g;

const peers = /^(?:同学|同桌|好?朋友|小?伙伴|队友|对手)们?$/;

export type People = ReturnType<typeof createPeople>;

/** All that a text has told of its people so far. */
interface Cast extends ReturnType<typeof identitiesIn> {
  /** What they are called elsewhere. */
  aliases: Map<string, string>;
  roles: Role[];
  /** The last ones first. */
  met: Role[];
  /** Whom each pronoun means. */
  latest: Map<string, Role>;
  /** How old their friends are. */
  young?: Age;
}

/** Follows the people of a text from part to part, whatever each calls them. */
export function createPeople(text: string) {
  const identities = identitiesIn(text);
  const { titles, narrator } = identities;
  const aliases = new Map([...titles].map(([name, title]) => [title ?? "", name]));
  if (narrator) aliases.set(narrator, "我");
  // The friends of a child are children, and so are those who have a break.
  const [child = /小学|幼儿园|下课|课间/.test(text) ? "boy" : undefined] =
    readWish(text).words.find(
      ({ kind, draws }) => kind === "person" && /^(?:boy|girl)$/.test(draws.people?.[0] ?? ""),
    )?.draws.people ?? [];
  const young = /高[一二三中考]|大学(?!生)/.test(text) ? ("man" as const) : child;
  const cast: Cast = { ...identities, aliases, roles: [], met: [], latest: new Map(), young };
  return {
    read: (part: string) => read(cast, part),
    /** Everyone whom a part tells of, in its order. */
    rolesIn: (telling: Telling) => rolesIn(cast, telling),
    /** Puts names where a part says "她", "给他", "两人" or "三个好朋友", as far as those were met. */
    named: (part: string) => named(cast, part),
    /** Whether a text calls someone by a name of their own. */
    isNamed: ({ name }: Role) => titles.has(name) || name === "我",
    /** The two who were met last. */
    latest: () => cast.met.slice(0, 2),
  };
}

/** `here` are those whom the same part has named before. */
function roleOf(cast: Cast, word: Word, here: readonly Role[]): Role | undefined {
  const { aliases, names, titles, sexes, met, roles, latest } = cast;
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
  if (!age) return draws.animal || draws.thing ? { name, age: "animal", word: species } : undefined;
  const isOpen = draws.costume && !names.has(name) && !isSexed(name);
  const isWoman = isOpen ? sexes.get(name) : undefined;
  return { name, word, age: withSex(age, isWoman) };
}

function rolesIn(cast: Cast, { text: part, words }: Telling): Role[] {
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
    // "他们" are those who were met.
    if (/^[他她它]们$/.test(word.text) && cast.met.length > 0) continue;
    const isOne = (word.kind === "person" || word.kind === "animal") && word.part !== "of";
    const last = found.at(-1);
    if (isOne && last && isSame(word, last)) {
      cast.aliases.set(word.text, last.name);
      continue;
    }
    const role = isOne && !word.isDenied ? roleOf(cast, word, found) : undefined;
    if (!role) continue;
    if (!cast.roles.includes(role)) cast.roles.push(role);
    cast.met = [role, ...cast.met.filter((other) => other !== role)];
    cast.latest.set(pronounOf(role), role);
    found.push(role);
  }
  return [...new Set(found)];
}

function named({ met, latest }: Cast, all: string): string {
  // Of fishers and their fish "两人" are the fishers.
  const people = met.filter(({ age }) => age !== "animal");
  const couple = both.test(all) ? people.find(isCouple) : undefined;
  const two = couple && `${couple.word.count === 2 ? "两个" : ""}${couple.name}`;
  const whole = two ? all.replace(both, two) : all;
  const part = met.length > 2 ? whole.replace(three, namesOf(met.slice(0, 3))) : whole;
  const [one, other] = people.length > 1 && !/它们/.test(part) ? people : met;
  const told = one && other && !two ? part.replace(pair, `${other.name}和${one.name}`) : part;
  return told.replace(pronoun, (sign, at: number) => {
    const before = told.slice(0, at);
    const isOther = /[给把对向跟和为帮被陪看抱拉扶喂送领]$/.test(before);
    const free = met.find((role) => pronounOf(role) === sign && !before.includes(role.name));
    return ((isOther && free) || latest.get(sign))?.name ?? sign;
  });
}

function read({ names, young }: Cast, part: string): Telling {
  const telling = readWish(part, names);
  for (const word of telling.words)
    if (young && peers.test(word.text)) word.draws = { ...word.draws, people: [young] };
  return telling;
}

const pronounOf = ({ age }: Role) =>
  age === "animal" ? "它" : withSex(age, true) === age ? "她" : "他";
