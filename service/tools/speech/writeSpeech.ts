import { nounIn } from "../../../studio/studio";
import { bookOf, writeByBook } from "../../texts/bookTexts";
import { closestTo } from "../../texts/length";
import { clausesOf, isOnlyNamed, readRequest } from "../../texts/wish";
import { productIn, shopIn } from "../commerce/productName";

const title = "口播";

/** "请从产地、口感等角度介绍": what is to be spoken of, where the user leaves the words to us. */
const angles = /[^，。]*从([^，。]+?)等?(?:几个|多个)?(?:角度|方面)[^，。]*/;

const read = (topic: string) => readRequest(topic.replace(angles, ""), bookOf(title));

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
  const [, named] = angles.exec(topic) ?? [];
  const { matter } = read(topic);
  const around = named ? `按角度 ${named}` : mannerOf(matter);
  return writeByBook(title, matter, { ...options, around, given: {} });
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
