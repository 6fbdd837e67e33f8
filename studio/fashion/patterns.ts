import type { Cut } from "./cuts";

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

/** Clothes of one costume that differ in their cuts, by the ends of their names. */
const named: readonly (readonly [RegExp, Cut])[] = [
  [/风衣$/, { ...coat, belt: true }],
  [/大[衣氅]$/, coat],
  [/羽绒服$|棉[衣袄服]$/, padded],
  [/^外套$|夹克$|皮衣$/, { ...shirt, front: "zip", length: 60, ribs: true }],
  [/短裤$/, { ...trousers, length: 50, hem: 13 }],
  [/阔腿裤$/, { ...trousers, hem: 16 }],
  [/牛仔裤$/, { ...trousers, detail: "jeans" }],
];

export const cutCalled = (name: string) => named.find(([ending]) => ending.test(name))?.[1];

export const patterns = { tee, shirt, knit, hoodie, jacket, blazer, trousers, skirt, dress };
