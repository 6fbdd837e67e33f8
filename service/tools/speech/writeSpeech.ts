import { nounIn } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { bookOf, writeByBook } from "../../texts/bookTexts";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import { closestTo } from "../../texts/length";
import { clausesOf, isOnlyNamed, readRequest, readWish } from "../../texts/wish";
import { productIn, shopIn } from "../commerce/productName";

const title = "口播";

const read = (topic: string) => readRequest(topic, bookOf(title));

const byAngles = /从([^，。的]*?)等?(?:[\d一二两三四五六几多]个|不同)?(?:角度|方面)/;

/** "产地" and "口感" of "请从产地、口感等角度介绍": what is to be spoken of, where the user leaves the words to us. */
function anglesIn(manner: string): string[] {
  const [, named = ""] = byAngles.exec(manner) ?? [];
  const angles = named.split(/[、和]/).filter(Boolean);
  const isKnown = (angle: string) =>
    matchesFor(bookOf(title), "角度", readWish(angle), createDice(0)).length > 0;
  const unknown = angles.find((angle) => !isKnown(angle));
  if (unknown)
    refuse(400, `还不会从“${unknown}”的角度讲。请去掉它，或把这方面想说的话直接写进来。`);
  return angles;
}

/** What a speech is about, in the user's words. */
export const subjectOfSpeech = (topic: string) => clausesOf(read(topic).matter)[0] ?? topic;

/** What the book asks for: a name alone tells nothing yet, and nobody sells what happened to them. */
function mannerOf(matter: string): string {
  const [first = "", ...others] = clausesOf(matter);
  const isName = nounIn(first) === first;
  const isGoods = (productIn(first) ?? shopIn(first)) !== undefined;
  // "明前龙井，手工采摘" begins with what is sold.
  if (others.length > 0) return isName || isGoods ? "卖货" : "有话说";
  if (isName && isOnlyNamed(first)) return "只报题目 只有名字";
  return isGoods ? "卖货 只有一句" : "只报题目 只有一句";
}

/** What somebody says into a camera: all that the user tells, in their order, and what else there is to say. */
export function writeSpeech(topic: string, options: { seed: number; room: number }): string {
  const { matter, manner } = read(topic);
  const angles = anglesIn(manner);
  const isByAngles = angles.length > 0;
  return writeByBook(title, matter, {
    ...options,
    // None of them is left out, however little room there is.
    room: isByAngles ? 1 : options.room,
    around: isByAngles ? `按角度 ${angles.join(" ")}` : mannerOf(matter),
    given: {},
  });
}

/** More are written than are wanted, so that the ones least like each other can be taken. */
const attempts = 2;

/**
 * The same in as many ways as asked for, or in fewer where there are no more; as long as asked for, as far as there is
 * something to say.
 */
export function writeSpeeches(topic: string, count: number, signs = read(topic).length): string[] {
  const write = (seed: number) =>
    signs
      ? closestTo(signs, (room) => writeSpeech(topic, { seed, room }))
      : writeSpeech(topic, { seed, room: 0.5 });
  const known = new Set(Array.from({ length: (count + 1) * attempts }, (_, seed) => write(seed)));
  const taken: string[] = [];
  const repeated = (speech: string) =>
    speech.split("\n").filter((line) => taken.some((other) => other.includes(line))).length;
  while (taken.length < count && known.size > 0) {
    const best = [...known].reduce((one, other) => (repeated(other) < repeated(one) ? other : one));
    known.delete(best);
    taken.push(best);
  }
  return taken;
}
