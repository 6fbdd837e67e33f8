import { cut } from "../../../studio/studio";
import type { Dice } from "../../texts/dice";
import type { Part, Plot } from "./plots/book";
import type { Theme } from "./theme";
import { isThing } from "./thing";

/** Some words of a theme. */
export interface Words {
  at: number;
  text: string;
}

/** A part that a theme names. */
export interface Role extends Part {
  role: string;
  /** Where and how it is named, the most telling words first. */
  named: Words[];
}

export const overlaps = (one: Words, other: Words) =>
  other.at < one.at + one.text.length && one.at < other.at + other.text.length;

/** What somebody in a fairy tale does, whatever it is: "胆小的小老虎演话剧". */
function deedIn({ name, beast = "" }: Theme): Words[] {
  const [before = ""] = /^(?:第一次)?/.exec(name.slice(name.indexOf(beast) + beast.length)) ?? [];
  const at = name.indexOf(beast) + beast.length + before.length;
  const text = name.slice(at);
  const [first] = cut(text);
  const isDone =
    /^v/.test(first?.tag ?? "") ||
    first?.meaning?.kind === "act" ||
    /^[考学开当做去上练写画跳唱种演玩过打踢捉抓赶滑吹放喂洗看吃]/.test(text);
  return beast && isDone && /^[^的了被是和与跟让在到见忘想没不]{2,6}$/.test(text)
    ? [{ at, text }]
    : [];
}

/** What somebody keeps, whatever it is: "爸爸的保温杯". */
function thingIn({ name, pieces }: Theme): Words[] {
  const last = pieces.at(-1);
  const [, text = ""] = /^[^的]+的([^的]{1,6})$/.exec(name) ?? [];
  return last && text && isThing(last) ? [{ at: name.length - text.length, text }] : [];
}

const anyOf: Record<string, (theme: Theme) => Words[]> = { "#deed": deedIn, "#thing": thingIn };

/** What takes any thing or deed comes after what names one. */
export const isAny = ({ sign, lines }: Part) => lines.length > 1 && /^#|\[\^/.test(sign.source);
const weightOf = ({ named }: Role) => named.reduce((sum, { text }) => sum + text.length, 0);

/** What a theme can mean by a role, the fullest first. */
export function rolesIn(role: string, parts: readonly Part[] = [], theme: Theme, from = 0): Role[] {
  const namedBy = ({ sign }: Part): Words[] =>
    anyOf[sign.source]?.(theme) ??
    [...theme.name.slice(from).matchAll(sign)]
      .map(({ index, 0: text }) => ({ at: from + index, text }))
      // What is meant stands last: "快递员送错的包裹".
      .sort((one, other) => other.text.length - one.text.length || other.at - one.at);
  return parts
    .map((part) => ({ ...part, role, named: namedBy(part) }))
    .filter(({ named }) => named.length > 0)
    .sort(
      (one, other) => Number(isAny(one)) - Number(isAny(other)) || weightOf(other) - weightOf(one),
    );
}

/** What stands between two who meet. */
export const between = /[和与]|(?<!高)跟(?!鞋|踪|着|头)|(?:智|巧)[斗治惩]|整治|戏弄/;

/** All that a theme can mean by the roles of a plot. Who is only met can be anybody. */
export function castings({ roles, parts }: Plot, theme: Theme, dice: Dice): Role[][] {
  let all: Role[][] = [[]];
  for (const role of roles) {
    const [plain = ""] = role.split("?");
    const known = parts.get(plain);
    if (!known) continue;
    const isOpen = role !== plain;
    const found = rolesIn(plain, known, theme);
    if (isOpen && !between.test(theme.name))
      found.push({ ...dice.pick(known), role: plain, named: [] });
    all = all.flatMap((one) => found.map((part) => [...one, part]));
  }
  // One word can't play two parts.
  const isFree = (one: Role, other: Role) =>
    one.named.length === 0 ||
    other.named.length === 0 ||
    one.named.some(
      (words) =>
        words.text === "" || !other.named.some((next) => next.text !== "" && overlaps(words, next)),
    );
  const isApart = (one: Role, other: Role) => isFree(one, other) || isFree(other, one);
  return all.filter((one) =>
    one.every((role, at) => one.slice(at + 1).every((next) => isApart(role, next))),
  );
}
