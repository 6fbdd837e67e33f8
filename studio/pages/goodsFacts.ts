import { readWish } from "../words/readWish";
import { type Part, partsOf, textsOf } from "./partsOf";
import { readPosterWords } from "./posterWords";

/** What a seller says of their goods, and nothing else: nobody here knows more. */
export interface GoodsFacts {
  title: string;
  price: string;
  /** Size, age and the like: "M码", "九成新". */
  traits: string[];
  points: string[];
  /** The hue of the page, where its seller names one. */
  tint?: number;
}

const money = /[元块¥￥]|\d(?:毛|带走|拿走|包邮|不讲价)/;
/** So short is what stands beside the name. */
const TRAIT = 4;

const tintIn = ({ text }: Part) =>
  readWish(text).words.find(({ kind, draws }) => kind === "colour" && draws.tint !== undefined)
    ?.draws.tint;

/** "突出防摔和手感" asks the painter for points. */
const praised = /(?:突出|主打|卖点(?:是|：|:)?|特点(?:是|：|:)?)([^，,。；;]+)/;

/** What is sold, where its seller has told only about it: "这条裤子是我女儿的". */
const nameIn = (text: string) =>
  readWish(text).words.find(
    ({ kind, draws }) => /^(?:thing|food|plant|clothing)$/.test(kind ?? "") && !draws.isPlain,
  )?.text;

const bare = (fact: string) => fact.trim().replace(/^(?:这是|突出|主打)/, "");

export function factsIn(text: string): GoodsFacts {
  const { title: first, line, offer, prices, items, notes } = readPosterWords(text, 1);
  const parts = partsOf(text);
  const abouts = textsOf(parts, "about");
  const isCalled = parts.some(({ role }) => /about|title|name/.test(role));
  const title = isCalled ? bare(first) : (nameIn(text) ?? "好物推荐");
  const said = isCalled ? [line] : [first, line];
  const praise = praised.exec(text)?.[1] ?? "";
  const told = [...abouts, ...said, praise, offer, ...prices, ...items, ...notes]
    .flatMap((fact) => fact.split(/[，、]|(?<=\p{Script=Han}{2})[和与及](?=\p{Script=Han}{2})/u))
    .map(bare)
    .filter((fact) => text.includes(fact) && !title.includes(fact));
  const facts = [...new Set(told)].sort((one, other) => text.indexOf(one) - text.indexOf(other));
  const costs = facts.filter((fact) => money.test(fact));
  const price = costs.find((fact) => !fact.startsWith("原价")) ?? costs[0] ?? "";
  const others = facts.filter((fact) =>
    facts.every((other) => fact === other || !other.includes(fact)),
  );
  const traits = others.filter((fact) => fact !== price && fact.length <= TRAIT).slice(0, 3);
  const tint = partsOf(text)
    .filter(({ role }) => role === "seen")
    .map(tintIn)
    .find((one) => typeof one === "number");
  return {
    title,
    price,
    traits,
    points: others.filter((fact) => fact !== price && !traits.includes(fact)),
    ...(typeof tint === "number" && { tint }),
  };
}

/** Pages have one design, with the goods from their photo. */
const many = /(?:[四五六七八九十百]+|[4-9]|\d{2,})[种款套张]/u;

/** Whether goods are to be put somewhere: "放进明亮的客厅". What has been or can be there only tells of them. */
const isPut = (text: string) =>
  /[放摆停搭挂][在进到]/.test(text) &&
  readWish(text).words.some(
    ({ kind, at, text: place }) =>
      kind === "place" && /^(?:里面?|上面?|中间?|旁边?)?$/.test(text.slice(at + place.length)),
  );

/** What a page for goods would leave out of a wish: other places, and more pictures than it has. */
export const unshownOnPage = (text: string): string | undefined =>
  partsOf(text.replace(praised, "")).find(
    (part) =>
      part.role === "vain" ||
      isPut(part.text) ||
      (part.role === "seen" && tintIn(part) === undefined) ||
      (part.role === "order" && many.test(part.text)),
  )?.text;
