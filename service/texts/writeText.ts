import { introduces } from "./account";
import { type Brief, unnamed } from "./brief";
import { compose } from "./compose";
import { createDice } from "./dice";
import type { Form, Tables } from "./form";
import { givenBy } from "./given";
import { heroOf } from "./hero";
import { phrasesFor } from "./phrases";
import { voiceOf } from "./voice";

interface Options {
  seed: number;
  /** How long the text is where the user hasn't asked for a length: from 0 to 1. */
  room?: number;
  /** What is known of the matter; it goes before what the form says of anything. */
  known?: Tables;
}

/** Writes about what the user asked for, in their words and as long as they asked. */
export function writeText(
  form: Form,
  wish: Brief,
  { seed, room = 0.5, known = {} }: Options,
): string {
  const brief = introduced(wish, form.text.includes("{speaker}"));
  const first = givenBy(brief, known, createDice(seed));
  const tables = phrasesFor(form, brief, known);
  const voice = voiceOf(brief.text);
  const write = (size: number, attempt = 0) =>
    compose({ ...form, tables, first, voice, room: size, dice: createDice(seed + attempt) });
  const { length } = brief;
  if (!length) return write(room);
  const drafts = sizes.flatMap((size, attempt) => [
    write(size, attempt),
    write(size, attempt + 99),
  ]);
  const distance = (draft: string) => Math.abs(lengthOf(draft) - length);
  const [closest = ""] = drafts.sort((one, other) => distance(one) - distance(other));
  return shortened(closest, length);
}

/** Whom a speech at a family's or a school's feast is about. */
const relativeIn = (text: string) =>
  (voiceOf(text) === "家长说"
    ? /女儿|儿子|孩子/
    : /^(?:爸爸|妈妈|父亲|母亲|爷爷|奶奶|外公|外婆|师傅|女儿|儿子|孙女|孙子)/
  ).exec(text)?.[0];

/** Who has introduced themselves doesn't do so again, and whom "他" means is said first. */
function introduced(brief: Brief, isSpoken: boolean): Brief {
  const { account, speaker, thing } = brief;
  const told = account.filter((phrase) => !isSpoken || !speaker || !introduces(phrase));
  const [first, ...others] = told;
  const isFeast = thing === unnamed || /[礼宴会寿]$/.test(thing);
  const who = isFeast ? relativeIn(brief.text) : thing;
  if (!first || !who) return { ...brief, account: told };
  return {
    ...brief,
    account: [first.replace(/^[他她它]/, who.length > 6 ? (heroOf(who) ?? who) : who), ...others],
  };
}

const sizes = [0, 0.15, 0.3, 0.5, 0.7, 0.9, 1.2, 1.6, 2.2, 3, 4];

/** In characters, as users count them. */
export const lengthOf = (text: string) => text.replace(/\s/g, "").length;

/** Takes out whole sentences, the later ones of the longest paragraph first, until the text fits. */
function shortened(text: string, length: number): string {
  let paragraphs = text
    .split("\n\n")
    .map((paragraph) => paragraph.match(/[^。！？\n]+[^\p{L}\p{N}]*/gu) ?? [paragraph]);
  const total = () => lengthOf(paragraphs.flat().join(""));
  while (total() > length * 1.1) {
    const longest = paragraphs.reduce((one, other) =>
      lengthOf(other.join("")) > lengthOf(one.join("")) ? other : one,
    );
    if (longest.length > 1) longest.pop();
    else if (paragraphs.length > 2)
      paragraphs = paragraphs.filter((paragraph) => paragraph !== longest);
    else break;
  }
  return paragraphs.map((sentences) => sentences.join("").trim()).join("\n\n");
}
