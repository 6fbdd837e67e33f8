import type { Telling, Word } from "../telling";
import { meaningOf } from "../vocabulary";

const hot = /^(?:tea|pouring|coffee|americano)$/;
const drink = /^(?:tea|pouring|coffee|americano|icedCoffee|juice|toy [🥛🍵🧋🍷🍺])$/u;

/** Whether words put something into a cup: "杯子里", "玻璃杯装着". */
const isFilled = ({ at, text: name }: Word, text: string) =>
  /^[里中装盛]/.test(text.slice(at + name.length));

/** A lidded bowl has its tea in it, and the clay that it is made of: "盖碗泡铁观音", "紫砂盖碗". */
function inBowls(words: readonly Word[]) {
  const bowl = words.find(({ draws }) => draws.thing === "liddedBowl");
  for (const word of words) {
    if (!bowl || word.draws.thing !== "tea") continue;
    if (word.text === "紫砂") Object.assign(word, meaningOf("陶土"), { part: "of", of: bowl });
    else word.draws = bowl.draws;
  }
}

/** A cup holds the drink that is told of beside it: "茶壶往杯子里倒茶". */
export function inCups({ words, text }: Telling) {
  inBowls(words);
  for (const cup of words) {
    if (!/^(?:cup|glass)$/.test(cup.draws.thing ?? "")) continue;
    const drinks = isFilled(cup, text) ? drink : hot;
    const { thing, tint } = words.find(({ draws }) => drinks.test(draws.thing ?? ""))?.draws ?? {};
    if (!thing) continue;
    const own = thing === "pouring" ? "tea" : thing;
    // A red cup stands beside the pot, which keeps its own colour.
    const isDyed = words.some(({ kind, of }) => kind === "colour" && of === cup);
    cup.draws = isDyed && own === "tea" ? { thing: "toy 🍵" } : { thing: own, tint };
  }
}
