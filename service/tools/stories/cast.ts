import type { Plot } from "./plots/book";
import { between, type Role } from "./roles";
import { readTheme } from "./theme";

export interface Cast {
  hero: string;
  /** Whom they meet. */
  friend: string;
  /** Where the theme names the hero. */
  first: string;
}

/** Who takes what others make. */
export const master = /财主|地主|县官|县太爷|县令|贪官|员外|掌柜|恶霸|老爷$/;
/** Who comes to a shop isn't who keeps it. */
export const guest = /客人|顾客|乘客|读者|观众$/;

/** Whom some words name: "听障女孩", "卖油郎", or "穷小子" of "穷小子娶了". */
function someoneIn(words: string, leading: string, isFairy: boolean): string {
  const { beast, person } = readTheme(words);
  const [, before = ""] = /^(.{2,5}?)(?:娶了?|和|与|跟|遇见?|救了?)$/.exec(words) ?? [];
  const [worker = ""] = /^.{1,3}[郎翁匠娘嫂女]$/.exec(words) ?? [];
  const named =
    (isFairy ? beast : undefined) ?? (person === "娘" ? undefined : person) ?? (before || worker);
  // Some are cut amid their first word.
  const at = words.indexOf(named);
  const from = words.indexOf(leading);
  return from >= 0 && from < at && from + leading.length > at
    ? words.slice(from, at + named.length)
    : named;
}

/** Who a story is about, and whom they meet. */
export function castOf(
  name: string,
  { roles }: Plot,
  found: readonly Role[],
  isFairy: boolean,
): Cast {
  const [leading, ...others] = found;
  const word = leading?.named[0]?.text ?? "";
  const end = found.find(({ role }) => role === roles[roles.indexOf(">") + 1]);
  const isBefore = roles.includes(">") && end !== undefined;
  const sides = isBefore ? [name.slice(0, end.named[0]?.at)] : name.split(between);
  const first = (isBefore ? sides[0] : sides.find((side) => side.includes(word))) ?? name;
  // "婆婆给我炖的鸡汤" is hers.
  const [waiting = word] = /^[^，的]{2,3}(?=等)/.exec(name) ?? [];
  const someone = leading?.role === "亲人" ? waiting : someoneIn(first, word, isFairy);
  const isHero = (someone.length > 1 || someone === "我") && !guest.test(someone);
  const [, last] = (isFairy && /的([^的]{1,4})$/.exec(name)) || [];
  const other = sides.find((side) => side !== first) ?? guest.exec(someone)?.[0];
  return {
    hero: (isHero ? someone : (leading?.call ?? last)) ?? "",
    friend: other?.replace(/^一.|^.*的(?=..)/g, "") ?? others.find(({ call }) => call)?.call ?? "",
    first,
  };
}
