import { isListed, meaningOf } from "../../words/vocabulary";

/** What is done once, or to so much, stands apart: "伸个懒腰", "打了一个哈欠", "泡一杯茶". */
const parted =
  /(\p{Script=Han})(?:了一?|一)?[个杯壶碗盘锅首支封幅场口把](\p{Script=Han}{1,2})(?=$|\P{L})/gu;

/** A text in words that pictures know: "伸懒腰" for "伸个懒腰". */
export const plainly = (text: string) =>
  text.replace(parted, (told, verb: string, rest: string) => {
    const whole = verb + rest;
    return isListed(whole) && meaningOf(whole)?.kind === "act" ? whole : told;
  });
