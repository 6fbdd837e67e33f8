import type { Dice } from "./dice";
import type { Tables } from "./form";
import { isRemark, remarksOn } from "./remarks";

interface Composition {
  /** With the slots and repeated lines that `readForm` describes. */
  text: string;
  tables: Tables;
  /** The tables whose phrases keep their order. */
  ordered?: string[];
  /** Phrases that go first, in their order: what the user has said. */
  first?: Tables;
  /** How long it may grow: 0 is the shortest, 1 the usual longest; more takes all there is. */
  room: number;
  dice: Dice;
  /** The sign of `voiceOf`. */
  voice?: string;
}

/** A form has no phrase for what the user wrote. */
export class NothingToSay extends Error {}

const unnumbered = (piece: string) => piece.replace(/\d+/g, "");
const numerals = "一二三四五六七八九十";

/** Fills the slots of a text. */
export function compose({
  text,
  tables,
  ordered = [],
  first = {},
  room,
  dice,
  voice = "",
}: Composition) {
  const decks = new Map<string, string[]>();
  /** How often a phrase was used again. Who repeats something stops before that shows. */
  let repeats = 0;
  const spent = new Set<string>();
  /** What the user has said that stands last in the text. */
  let told = "";
  const remarked = new Set<string>();

  /** Says something to what was told last, as long as there is anything new to say. */
  function remark(name: string): string {
    const next = remarksOn(name, voice ? `${told}\n${voice}` : told).find(
      (phrase) => !remarked.has(phrase),
    );
    if (next) remarked.add(next);
    else repeats += 1;
    return next ?? "";
  }

  function draw(name: string): string {
    if (name === "told") return told;
    if (isRemark(name) && !Object.hasOwn(tables, name)) return remark(name);
    const phrases = tables[name] ?? [];
    let deck = decks.get(name);
    if (!deck || deck.length === 0) {
      if (deck && phrases.length > 1) spent.add(name);
      const leading = deck ? [] : (first[name] ?? []);
      deck = [...leading, ...(ordered.includes(name) ? phrases : dice.shuffled(phrases))];
      decks.set(name, deck);
    }
    if (spent.has(name)) repeats += 1;
    const phrase = deck.shift();
    if (phrase === undefined) throw new NothingToSay(`{${name}}`);
    if (first[name]?.includes(phrase)) told = phrase;
    return fill(phrase);
  }

  /** As many as there is room for, while they are new. */
  function several(least: number, most: number, write: (index: number) => string): string[] {
    const wanted = Math.round(least + room * (most - least));
    const written: string[] = [];
    while (written.length < wanted) {
      const before = repeats;
      const next = write(written.length);
      const isNew = repeats === before && !written.includes(next);
      const isSaid = written.some((piece) => unnumbered(piece) === unnumbered(next));
      if (isSaid || (!isNew && written.length >= least)) break;
      written.push(next);
    }
    return written;
  }

  const fill = (phrase: string): string =>
    phrase.replace(/\{([^{}]+)\}/g, (written, slot: string) => {
      if (slot.includes("|")) return fill(dice.pick(slot.split("|")));
      const [name = "", least, most = least] = slot.split(/[*-]/);
      // Users may write braces too.
      const isKnown =
        name === "told" ||
        isRemark(name) ||
        [tables, first].some((each) => Object.hasOwn(each, name));
      if (!isKnown) return written;
      if (least === undefined) return draw(name);
      return several(Number(least), Number(most), () => draw(name)).join("");
    });

  function part(written: string): string[] {
    const [, count = "", repeated] = /^\*(\S+) (.*)$/s.exec(written) ?? [];
    if (repeated === undefined) return [fill(written)];
    const given = first[count]?.length;
    const [least = 1, most = least] = given === undefined ? count.split("-").map(Number) : [given];
    // What may stand there any number of times stands there never where nothing is known of it.
    const [, slot = ""] = /\{([^{}|*#]+)/.exec(repeated) ?? [];
    if (least === 0 && tables[slot]?.length === 0) return [];
    const unit = repeated.replace(/\n　/g, "\n");
    const pieces = several(least, most, (index) =>
      fill(unit.replaceAll("{#}", String(index + 1)).replaceAll("{一}", numerals[index] ?? "末")),
    );
    const isLong = pieces.some((piece) => piece.trim().includes("\n"));
    return pieces.length > 0 ? [pieces.join(isLong ? "\n\n" : "\n")] : [];
  }

  const written = tidy(
    text
      .split(/\n(?!　)/)
      .flatMap(part)
      .join("\n"),
  );
  if (written === "") throw new NothingToSay("");
  return written;
}

/** What users write may end with a mark of its own. */
const tidy = (text: string) =>
  text
    .replace(/([。！？…])[。，；]+/g, "$1")
    .replace(/[，、；]+([。！？，])/g, "$1")
    .replace(/^\s*[，。；]+\n?/gm, "")
    .replace(/\n{3,}/g, "\n\n")
    .trim();
