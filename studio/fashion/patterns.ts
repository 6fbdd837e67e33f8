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

export const patterns = { tee, shirt, knit, hoodie, jacket, blazer, trousers, skirt, dress };
