import type { CostumeName } from "../clothes/costumes";
import { type Cut, isTop, type TopCut } from "./cuts";

/** The cuts that most clothes are made after; lengths are in centimetres. */
const tee = { kind: "top", neck: "round", sleeve: 0.32, length: 64 } as const;
const shirt = {
  kind: "top",
  neck: "collar",
  sleeve: 1,
  length: 70,
  front: "buttons",
} as const;
const knit = { kind: "top", neck: "round", sleeve: 1, length: 62, ribs: true } as const;
const hoodie = { ...knit, neck: "hood", length: 65, pockets: "belly", loose: 1.15 } as const;
const jacket = { ...shirt, neck: "lapel" } as const;
const blazer = { ...jacket, pockets: "hips" } as const;
const trousers = { kind: "trousers", length: 99, hem: 9.5 } as const;
const skirt = { kind: "skirt", length: 46, hem: 31 } as const;
const dress = {
  kind: "dress",
  neck: "round",
  sleeve: 0.3,
  length: 104,
  waist: 19,
  hem: 38,
} as const;

const coat = { ...jacket, length: 108, waist: 23, hem: 31, pockets: "hips" } as const;
const padded = {
  ...shirt,
  neck: "high",
  front: "zip",
  length: 74,
  loose: 1.3,
  quilted: true,
} as const;

const tank = { ...tee, neck: "straps", sleeve: 0 } as const;

/** Clothes by the ends of their names; what isn't here is cut as its costume is. */
const named: readonly (readonly [RegExp, Cut])[] = [
  [/风衣$/, { ...coat, belt: true }],
  [/大[衣氅]$/, coat],
  [/羽绒服$|棉[衣袄服]$/, padded],
  [
    /(?<!西装|西服|[呢绒长])外套$|夹克$|皮衣$|牛仔[外衣]套?$/,
    { ...shirt, front: "zip", length: 60, ribs: true },
  ],
  [/短裤$/, { ...trousers, length: 50, hem: 13 }],
  [/阔腿裤$/, { ...trousers, hem: 16 }],
  [/牛仔裤$/, { ...trousers, detail: "jeans" }],
  [/西裤$/, { ...trousers, detail: "crease" }],
  [/裤子?$/, trousers],
  [/百褶裙$/, { ...skirt, detail: "pleats" }],
  [/包臀裙$/, { ...skirt, length: 52, hem: 21 }],
  [/半身长裙$/, { ...skirt, length: 78, hem: 38 }],
  [/(?:半身|短)裙$/, skirt],
  [/长裙$/, { ...dress, length: 126, hem: 42 }],
  [/上衣$/, tee],
];

/** What is said of a top or a dress before its name. */
const details: readonly (readonly [RegExp, Partial<TopCut>])[] = [
  [/吊带/, { neck: "straps", sleeve: 0 }],
  [/无袖/, { sleeve: 0 }],
  [/短袖/, { sleeve: 0.32 }],
  [/长袖/, { sleeve: 1 }],
  [/高领/, { neck: "high" }],
  [/[Vv]领/, { neck: "deep" }],
];

const byCostume: Partial<Record<CostumeName, Cut>> = {
  tee,
  shirt,
  knit,
  hoodie,
  sport: tank,
  coat: { ...blazer, length: 78, hem: 25 },
  blazer,
  suit: blazer,
  dress,
};

/** How a garment is cut that is called so, or what someone in a costume wears above the waist. */
export function cutOf(costume: CostumeName | undefined, phrase = ""): Cut | undefined {
  const cut = named.find(([ending]) => ending.test(phrase))?.[1] ?? (costume && byCostume[costume]);
  if (!cut || !isTop(cut)) return cut;
  const told = details.filter(([words]) => words.test(phrase)).map(([, detail]) => detail);
  return Object.assign({}, cut, ...told);
}

export const patterns = { tee, shirt, knit, hoodie, jacket, blazer, trousers, skirt, dress };
