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
}

/**
 * Reads a form as it is written down: first the text, then its tables, each under a line "@name", with a phrase a
 * line, or several with " / " between them; the first may stand beside the name. A line that begins with an
 * ideographic space belongs to the phrase before it. The phrases of "@=name" keep their order. Phrases after
 * "[sign] " are for users whose words have that sign, all others for those that no sign fits. A topic that is a
 * whole sentence has the sign 整句, one that no field has words for 未知, and who tells what happened 细说.
 *
 * In the text and in phrases, `{name}` is filled with a phrase that was not used yet, `{name*2-5}` with several in
 * a row, and `{one|other}` with one of the two. `{told}` is what the user said that stands last, and the tables of
 * `remarks.ts` answer it. A line that begins with "*2-5 " stands there several times, together with those after it
 * that begin with an ideographic space; one with "*name " as often as the user has given phrases for that slot.
 * `{#}` is the number of such a line, and `{一}` the same in Chinese.
 */
export function readForm(written: string): Form {
  const [text = "", ...parts] = written.trim().split(/(?:^|\n+)@/);
  const tables = parts.map((part) => {
    const [head = "", ...rows] = part.split(/\n(?!　)/);
    const [, name = "", first] = /^(\S+)(?: (.*))?$/s.exec(head.trim()) ?? [];
    return { name, phrases: (first ? [first, ...rows] : rows).flatMap(readRow) };
  });
  return {
    text: text.trim(),
    tables: Object.fromEntries(tables.map(({ name, phrases }) => [name.replace("=", ""), phrases])),
    ordered: tables.flatMap(({ name }) => (name.startsWith("=") ? [name.slice(1)] : [])),
  };
}

function readRow(row: string): Phrase[] {
  const [, written, phrases = row] = /^\[(.+?)\] (.*)$/s.exec(row) ?? [];
  const sign = written ? new RegExp(written) : undefined;
  return phrases.split(" / ").map((phrase) => ({
    text: phrase.trimStart().replace(/\n　/g, "\n"),
    ...(sign && { sign }),
  }));
}

/** The phrases that fit what a user has written. Of several signs the first in the table decides. */
export function fittingTables({ tables }: Form, wish: string): Tables {
  const fitting = (phrases: Phrase[]) => {
    const decisive = phrases.find(({ sign }) => sign?.test(wish))?.sign;
    return phrases.filter(({ sign }) => sign?.source === decisive?.source).map(({ text }) => text);
  };
  return Object.fromEntries(
    Object.entries(tables).map(([name, phrases]) => [name, fitting(phrases)]),
  );
}
