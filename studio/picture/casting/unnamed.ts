import { isChild, isMale, isOld } from "../../figures/person";
import { withSex } from "../../words/identities";
import type { Word } from "../../words/readWish";
import type { Named } from "./people";

/** Whoever has a phone, a microphone or a headset talks with people who aren't there. */
const talksAfar = ({ kind, draws: { thing, headwear } }: Word) =>
  kind !== "act" && (/^(?:phone|laptop|toy 🎤)$/u.test(thing ?? "") || headwear === "headphones");

/** "和弟弟写作业" and "陪奶奶逛公园" tell of two: whoever says so is there. */
export function tellerIn([first]: readonly Word[], words: readonly Word[]): Named[] {
  const [age, other] = first?.draws.people ?? [];
  const isLed = words.some(({ text, by, what }) => !by && what === first && /^[陪带]/.test(text));
  if (!age || other || !(first?.isAlso || isLed)) return [];
  const isPeer = /[弟妹哥姐]/.test(first?.text ?? "");
  const isGrown = !isChild(age) && !isOld(age);
  return [{ age: isPeer ? age : isGrown ? withSex(age, isMale(age)) : "woman", names: [] }];
}

/** What nobody does to themselves: "理发", "按摩", "量血压", "把脉". */
export const isService = ({ draws: { pose, thing } }: Word) =>
  /^(?:rub|treat|spoon)$/.test(pose ?? "") ||
  (pose === "comb" && thing === "toy ✂") ||
  (!thing && /^(?:palm|tie)$/.test(pose ?? ""));

/** Nobody plays, embraces or proposes alone, or chats but with somebody far away. */
export function matesOf({ age }: Named, words: readonly Word[]): Named[] {
  const isAfar = words.some(talksAfar);
  // Nobody has their own back rubbed, or takes their own blood.
  if (words.some(isService)) return [{ age: "woman", names: [] }];
  const isForTwo = words.some(
    ({ what, draws: { pose = "", thing } }) =>
      ((/embrace|kiss|join|shake|tug|link|backs/.test(pose) || (pose === "chat" && !isAfar)) &&
        !what?.draws.thing) ||
      (pose === "kneel" && thing),
  );
  if (words.some(({ draws: { thing = "" } }) => /^chess$|[🀄🃏]/u.test(thing)))
    return [{ age, names: [] }];
  return isForTwo ? [{ age: withSex(age, isMale(age)), names: [] }] : [];
}
