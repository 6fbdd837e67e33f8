import type { ThingName } from "../../things/things";
import type { Telling } from "../telling";

/** On the mark of a shop one sees no shop: "奶茶店的logo". */
export const ofMarks = ({ words }: Telling) => {
  if (!words.some(({ draws }) => draws.look === "mark")) return;
  for (const word of words) if (word.kind === "place") word.part = "of";
};

/** Heads that stand alone on the mark of a shop. */
const faces: Partial<Record<string, ThingName>> = {
  dog: "toy 🐶",
  cat: "toy 🐱",
  tabby: "toy 🐱",
  tiger: "toy 🐯",
  rabbit: "toy 🐰",
  bear: "toy 🐻",
  panda: "toy 🐼",
  pig: "toy 🐷",
  fox: "toy 🦊",
  lion: "toy 🦁",
};

/** "一只小狗的头" is a dog from so near that one sees no more of it. */
export const ofHeads = ({ words }: Telling) => {
  for (const [index, head] of words.entries()) {
    const owner = words[index - 1];
    if (head.text !== "头" || owner?.kind !== "animal" || owner.part !== "of") continue;
    const face = faces[owner.draws.animal ?? ""];
    const isMark = words.some(({ draws }) => draws.look === "mark");
    if (face && isMark) Object.assign(owner, { kind: "thing", draws: { thing: face } });
    else owner.draws = { ...owner.draws, shot: "face" };
    owner.part = "subject";
    Object.assign(head, { part: "of", of: owner });
  }
};
