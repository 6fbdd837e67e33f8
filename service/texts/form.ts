import { matterOf, named } from "./about";

/** Phrases by the name of the slot that they fill. */
export type Tables = Record<string, readonly string[] | undefined>;

interface Phrase {
  text: string;
  /** What the user has to have written for it to fit. */
  sign?: RegExp;
}

/** A text with slots, and the phrases that only it uses. */
export interface Form {
  text: string;
  tables: Record<string, Phrase[]>;
  /** The tables whose phrases keep their order. */
  ordered: string[];
  /** Those where the sign decides that names most of what is the matter. */
  weighed: string[];
}

/**
 * Reads a form as it is written down: first the text, then its tables, each under a line "@name", with a phrase a
 * line, or several with " / " between them; the first may stand beside the name. A line that begins with an
 * ideographic space belongs to the phrase before it, and what follows a "｜" is a step of it. The phrases of
 * "@=name" keep their order, and those of "@!name" answer what is the matter, not whose matter it is. Under "@one|two" a line fills both tables, with " || " between them.
 *
 * Phrases after "[sign] " are for users whose words have that sign, all others for those that no sign fits. A topic
 * that is a whole sentence has the sign 整句, one that no field has words for 未知, and who tells what happened 细说;
 * `voiceOf` has those for who speaks.
 *
 * In the text and in phrases, `{name}` is filled with a phrase that was not used yet, `{name*2-5}` with several in
 * a row, and `{one|other}` with one of the two. `{told}` is what the user said that stands last, and the tables of
 * `remarks.ts` answer it. A line that begins with "*2-5 " stands there several times, together with those after it
 * that begin with an ideographic space; one with "*name " as often as the user has given phrases for that slot.
 * `{#}` is the number of such a line, and `{一}` the same in Chinese.
 */
export function readForm(written: string): Form {
  const [text = "", ...parts] = written.trim().split(/(?:^|\n+)@/);
  const tables = new Map<string, Phrase[]>();
  const ordered = new Set<string>();
  const weighed = new Set<string>();
  for (const part of parts) {
    const [head = "", ...rows] = part.split(/\n(?!　)/);
    const [, names = "", first] = /^(\S+)(?: (.*))?$/s.exec(head.trim()) ?? [];
    for (const [at, name] of names.split("|").entries()) {
      const key = name.replace(/^[=!]+/, "");
      const phrases = (first ? [first, ...rows] : rows).flatMap((row) => readRow(row, at));
      tables.set(key, [...(tables.get(key) ?? []), ...phrases]);
      if (/^!?=/.test(name)) ordered.add(key);
      if (name.startsWith("!")) weighed.add(key);
    }
  }
  return {
    text: text.trim(),
    tables: Object.fromEntries(tables),
    ordered: [...ordered],
    weighed: [...weighed],
  };
}

/** What is done one after another stands on numbered lines, and advice on one of its own. */
function inSteps(phrase: string): string {
  const [head = "", ...steps] = phrase.split("｜");
  const text = [head, ...steps.map((step, at) => `${at + 1}. ${step}`)].join("\n").trimStart();
  return text.replace(/ (?=💡|⚠️)/gu, "\n");
}

/** The phrases of a row for one of the tables that it fills. */
function readRow(row: string, at: number): Phrase[] {
  const [, written, all = row] = /^\[(.+?)\] (.*)$/s.exec(row) ?? [];
  const sign = written ? new RegExp(written) : undefined;
  const phrases = all.split(/ \|\| ?/)[at] ?? "";
  if (phrases === "" && (sign || at > 0)) return [];
  return phrases.split(" / ").map((phrase) => ({
    text: inSteps(phrase.trimStart().replace(/\n　/g, "\n")),
    ...(sign && { sign }),
  }));
}

/**
 * The phrases that fit what a user has written. Of several signs the first in the table decides, and before them
 * the first that names what the text is about.
 */
export function fittingTables({ tables, weighed }: Form, text: string, about = ""): Tables {
  // "带了一天孩子" is "带孩子" too.
  const wish = `${text}\n${text.replace(/[了着过](?:[一两三\d半整]+[个]?[天年月次会夜晚](?:儿|的)?)?/g, "")}`;
  const signs = (phrases: Phrase[]) => phrases.flatMap(({ sign }) => sign ?? []);
  const first = (phrases: Phrase[]) =>
    signs(phrases).find((sign) => about && sign.test(about)) ??
    signs(phrases).find((sign) => sign.test(wish));
  const nearest = (phrases: Phrase[]) => {
    const matter = matterOf(text);
    const [best] = signs(phrases)
      .map((sign) => ({ sign, weight: named(sign, matter) }))
      .filter(({ weight }) => weight > 0)
      .sort((one, other) => other.weight - one.weight);
    return best?.sign ?? first(phrases);
  };
  const fitting = (phrases: Phrase[], name: string) => {
    const decisive = weighed.includes(name) ? nearest(phrases) : first(phrases);
    return phrases.filter(({ sign }) => sign?.source === decisive?.source).map(({ text }) => text);
  };
  return Object.fromEntries(
    Object.entries(tables).map(([name, phrases]) => [name, fitting(phrases, name)]),
  );
}
