import type { PoseName } from "../../figures/poses";
import type { Word } from "../../words/readWish";
import { vague } from "./poseWith";

/** Who does this has their hands free for something else. */
const legs = [
  "sleep",
  "doze",
  "climb",
  "stool",
  "lie",
  "rock",
  "sit",
  "meditate",
  "lounge",
  "squat",
  "run",
  "queue",
  "walk",
] as const;
/** In a boat they sit as rowers do, with others at their table, and who is told to stand does so. */
export type Legs = (typeof legs)[number] | "row" | "meet" | "rest";

/** What someone does, and how they sit or go while they do it. */
export function actIn(words: readonly Word[]): { act?: PoseName; below?: Legs } {
  // Whoever is washed sits in the tub: an animal, or a child.
  const isBath = words.some(({ draws, part }) => draws.animal || (draws.people && part === "for"));
  // "刚烤好的饼干" tells of the cookies.
  const told = words.flatMap(({ kind, text, by, draws: { pose } }) =>
    by?.kind === "food" ||
    // On that bench there is something else.
    (kind === "thing" &&
      words.some(({ kind: sort, spot }) => sort === "thing" && spot?.includes(text))) ||
    (pose === "bathe" && !isBath)
      ? []
      : (pose ?? []),
  );
  const isOnSofa = words.some(
    ({ draws: { thing }, isBeside }) => thing === "sofa" && !isBeside && !told.includes("walk"),
  );
  const isOnGround = words.some(
    ({ part, text }) =>
      /where|object/.test(part) && /^(?:.?[草沙雪]地|草坪|沙滩|地[上面板]|[屋房]顶上?)$/.test(text),
  );
  const own = isOnSofa ? "sit" : legs.find((name) => told.includes(name));
  const below = own === "sit" && isOnGround && !isOnSofa ? "meditate" : own;
  // Whoever runs needs their arms for it, and "坐火车回家" tells of no walk.
  const isFree = (pose: PoseName) =>
    (below !== "run" || !/^(?:raise|wave)$/.test(pose)) && (below !== "sit" || pose !== "walk");
  const others = told.filter((pose) => pose !== below && pose !== "sit" && isFree(pose));
  const act =
    others.find((pose) => !vague.test(pose)) ?? others.find((pose) => pose === "bite") ?? others[0];
  return { ...(act && { act }), ...(below && { below }) };
}
