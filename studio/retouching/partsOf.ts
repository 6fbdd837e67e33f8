import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader } from "../words/partReader";

const read = createPartReader({
  marks: {
    /** What is to change. */ asked: "",
    /** How it is now, and so what is spoken of: "后面太乱了". */ state: "~",
    /** What stays though the whole photo changes: "人保留彩色". */ spared: "=",
    /** Why, for whom, how it should feel, and what nobody would change anyway. */ beside: "^",
  },
  order: "asked",
  quoted: ["asked"],
  examples: readFileSync(join(__dirname, "editWishes.txt"), "utf8").replace(/^(?!.*\/)/gm, "，"),
  // Whoever gets a photo without what they asked for has lost more than who is refused.
  doubt: -12,
});

/** Whatever stands before a wish, it is read alike. */
export const partsOf = (wish: string) =>
  read(`，${wish}`).map((part) => ({ ...part, at: part.at - 1 }));
