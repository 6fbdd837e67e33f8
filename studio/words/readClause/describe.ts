import type { Word } from "../telling";

/** Tells of each word that describes another one which that is: mostly the next. "耳机，黑色" is a black one. */
export function describe(told: readonly Word[], earlier?: Word) {
  for (const [index, word] of told.entries())
    if (word.part === "of" || word.kind === "colour") word.of = headOf(told, index) ?? earlier;
}

function headOf(told: readonly Word[], index: number): Word | undefined {
  const isColour = told[index]?.kind === "colour";
  const isHead = ({ kind, part }: Word) =>
    (isColour || part !== "of") && !/act|feat|feeling|colour/.test(kind ?? "");
  const rest = told.slice(index + 1);
  const head =
    (isColour && garmentIn(rest)) || (rest.find(isHead) ?? told.slice(0, index).findLast(isHead));
  // Of "蓝色陶瓷茶具" the whole set is blue, and of "红色的婴儿鞋" the shoes.
  const isStuff = head?.part === "of" && /^(?:thing|person)$/.test(head.kind ?? "");
  return (isStuff && rest.slice(1).find(({ kind }) => /^(?:thing|food)$/.test(kind ?? ""))) || head;
}

/** The garment that a colour before these words is of: "白色商务西装", "黑色束脚运动裤". */
function garmentIn(words: readonly Word[]): Word | undefined {
  const end = words.findIndex(({ part, kind }) => part !== "of" || kind === "colour");
  return words[end]?.kind === "clothing" ? words[end] : undefined;
}
