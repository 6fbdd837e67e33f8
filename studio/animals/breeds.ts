/**
 * Describes the look of each animal as plain values, from which animals.ts builds head, trunk,
 * legs and tail. Lengths are in the units of the sculpted head, about one from its middle to its
 * side, and colours are hex strings. The breeds are made in three layers, each spreading entries
 * of the one before and replacing what differs. A seed picks one colour from `coat`, so adding a
 * colour can change the one that an existing seed gets.
 */
export type Breed = {
  /** One of these. */ coat: readonly string[];
  /** Chest, muzzle and paws. */
  light: string;
  /** How large it is beside a dog. */
  size: number;
  /**
   * They are made with `dark` where a breed has it and with the coat otherwise; a fixed pink mixed
   * with `light` goes along as a second colour.
   */
  ears: "tuft" | "point" | "tipped" | "bat" | "flap" | "long" | "round" | "leaf";
  /** How far the muzzle stands out, and how wide it is. */
  snout: number;
  /**
   * Measured around the middle line of the face; `snout` sets the height of the same bulge.
   */
  wide: number;
  /**
   * `y` runs downwards from the middle of the head, and `x` is the distance to either side. Muzzle
   * and nose hang on `y`: a cat's 0.08 puts the nose at 0.38 and the middle of the muzzle at 0.48.
   * Keep `y` below 0.54, because the nose's depth comes from a square root that turns into NaN
   * once `y` + 0.3 passes the head's half height of 0.84.
   */
  eye: { size: number; y: number; x: number };
  iris: string;
  /**
   * A colour; the size follows from `snout` as 0.075 + 0.16 * snout, about 0.09 for a cat and 0.15
   * for a dog. With `disc` the size is fixed, and the nostrils are a darker shade of this colour.
   */
  nose: string;
  /** Has the flat nose of a pig. */
  disc?: true;
  /**
   * How thick it is; 0 leaves it out. Above 0.5 it also takes the tall path that reaches the head,
   * unless the animal lies down. The squirrel's 0.52 is the one value here that does.
   */
  tail: number;
  /** How long its legs and its back are, beside those of others. */
  legs?: number;
  /**
   * Both count as 1 when left out, and a sitting animal ignores them. For a standing dachshund,
   * legs of 0.25 lower the body by 0.8 * 0.75 = 0.6, and a back of 1.5 moves the hind legs from
   * -2.1 to about -2.9.
   */
  long?: number;
  /** What it has in place of fur. */
  grows?: "curls" | "spines";
  /**
   * Separate from `bands` and `spots`, so a breed may have both: the tabby keeps the cat's
   * "stripes" and adds bands.
   */
  markings: "mask" | "stripes" | "rings" | "none" | "points" | "veil" | "beard" | "heart";
  /**
   * The length of the hair, multiplied by how shaggy a part is: a lion's 0.12 becomes 0.204 on the
   * mane and 0.06 on a front leg. It has no effect where `grows` is set, so the bichon's inherited
   * 0.13 goes unused.
   */
  fur: number;
  /** Of ears and legs, where they differ from the coat. */
  dark?: string;
  /** Stripes across the back and the brow, or spots all over. */
  bands?: string;
  /**
   * With spots or bands the trunk gets a larger texture, 256 instead of 96, painted with the coat
   * first so that the marks lie on top of it.
   */
  spots?: string;
  /** Long hair around the head. */
  mane?: string;
};

// biome-ignore format: one breed a line
const common = {
  cat: { coat: ["#d98b45", "#8a8f98", "#f1e7da", "#4a423f"], light: "#fbf4ea", size: 0.75, ears: "point",
    snout: 0.1, wide: 0.3, eye: { size: 0.24, y: 0.08, x: 0.37 }, iris: "#b58a2a", nose: "#d98a86",
    tail: 0.17, markings: "stripes", fur: 0.11 },
  dog: { coat: ["#d08a4a", "#e0b070", "#f0e6d8", "#6a4a38"], light: "#fdf6ec", size: 0.9, ears: "flap",
    snout: 0.46, wide: 0.32, eye: { size: 0.19, y: 0.02, x: 0.36 }, iris: "#4a2a18",
    nose: "#2a2022", tail: 0.2, markings: "mask", fur: 0.13 },
  rabbit: { coat: ["#f6f0ea", "#cbb8a6", "#b7aaa4"], light: "#fffaf4", size: 0.58, ears: "long", snout: 0.14,
    wide: 0.28, eye: { size: 0.22, y: 0.05, x: 0.44 }, iris: "#5a2a24", nose: "#e8a0a0", tail: 0,
    markings: "none", fur: 0.13 },
  bear: { coat: ["#8a5a3a", "#b98a5e"], light: "#e6c8a2", size: 1.2, ears: "round", snout: 0.24, wide: 0.33,
    eye: { size: 0.16, y: 0.02, x: 0.34 }, iris: "#2a1812", nose: "#2a1c1a", tail: 0,
    markings: "none", fur: 0.12 },
} satisfies Record<string, Breed>;

/**
 * A spread replaces whole values, so a breed that changes part of `eye` must spread that too: the
 * hamster takes the rabbit's eye and sets its size to 0.18, keeping y 0.05 and x 0.44.
 */
const { cat, dog, rabbit, bear } = common;
// biome-ignore format: one breed a line
const kin = {
  fox: { ...dog, coat: ["#dd6b2a"], light: "#fff6ea", ears: "point", wide: 0.24, iris: "#a8641e",
    tail: 0.4, fur: 0.15 },
  wolf: { ...dog, size: 1.1, coat: ["#7c828c", "#6a6660"], light: "#ece8e0", ears: "point", snout: 0.6,
    wide: 0.36, eye: { size: 0.14, y: -0.02, x: 0.34 }, iris: "#c8922a", tail: 0.34, fur: 0.17 },
  shiba: { ...dog, coat: ["#d98a3c"], ears: "point", eye: { size: 0.15, y: -0.04, x: 0.36 },
    tail: 0.24 },
  hamster: { ...bear, coat: ["#e2a860", "#e8d6c0"], light: "#fffaf2", size: 0.45, snout: 0.1, markings: "mask",
    nose: "#e49a9a", eye: { ...rabbit.eye, size: 0.18 } },
} satisfies Record<string, Breed>;

/**
 * These are bases in turn, so a change reaches further than one entry: the husky has its size from
 * the wolf and its nose from the dog. None of the bases sets an optional field; adding one, such
 * as `dark`, would pass it on to every breed spread from it.
 */
const { fox, wolf, shiba, hamster } = kin;

// biome-ignore format: one breed a line
export const breeds = {
  ...common,
  ...kin,
  british: { ...cat, coat: ["#7d8796"], light: "#98a1ae", markings: "none", wide: 0.4, fur: 0.14 },
  tabby: { ...cat, coat: ["#e0852f"], bands: "#a4501a" },
  calico: { ...cat, coat: ["#f3e8d6"], bands: "#c8702c", dark: "#3c322e" },
  moggy: { ...cat, coat: ["#8c7b66"], bands: "#3a2f28" },
  tuxedo: { ...cat, coat: ["#2c2c32"], light: "#fbf7f0", markings: "mask" },
  siamese: { ...cat, coat: ["#f0e4d2"], markings: "points", dark: "#4a342c", iris: "#4a90c8" },
  ragdoll: { ...cat, coat: ["#f3e8da"], markings: "veil", dark: "#b39a86", iris: "#4a90c8",
    fur: 0.18, tail: 0.26 },
  persian: { ...cat, coat: ["#f6efe4", "#e0a060"], markings: "none", snout: 0.04, fur: 0.2,
    tail: 0.26, legs: 0.7 },
  coon: { ...cat, coat: ["#8c7458"], bands: "#3a2c22", fur: 0.2, tail: 0.3 },
  corgi: { ...shiba, size: 0.75, ears: "bat", snout: 0.52, wide: 0.27, tail: 0, fur: 0.1, legs: 0.35,
    long: 1.12 },
  collie: { ...dog, coat: ["#26262c"], markings: "mask", ears: "tipped", tail: 0.3, fur: 0.18 },
  shepherd: { ...wolf, coat: ["#2c2724"], light: "#c48c50", dark: "#b47c44", iris: "#4a2a18" },
  pug: { ...dog, size: 0.7, coat: ["#e2c08c"], light: "#e8caa0", markings: "points", snout: 0.12, fur: 0.03,
    legs: 0.7, tail: 0.12 },
  bulldog: { ...dog, size: 0.75, coat: ["#5c5d64"], light: "#e8e4de", ears: "point", markings: "veil",
    dark: "#4c4d54", snout: 0.12, wide: 0.5, fur: 0.03, legs: 0.65, tail: 0 },
  chihuahua: { ...dog, size: 0.55, coat: ["#dcb07c"], ears: "bat", snout: 0.3, wide: 0.22,
    eye: { ...dog.eye, size: 0.24 }, fur: 0.04, tail: 0.1 },
  dachshund: { ...dog, size: 0.6, coat: ["#8a4a26"], light: "#b4703c", markings: "none", snout: 0.7,
    wide: 0.24, fur: 0.03, legs: 0.25, long: 1.5, tail: 0.1 },
  schnauzer: { ...dog, coat: ["#72767e"], light: "#e6e4e0", ears: "tipped", markings: "beard",
    snout: 0.5, wide: 0.4, tail: 0.1 },
  pomeranian: { ...fox, size: 0.6, coat: ["#e89a4c"], light: "#f6d2a0", markings: "none", snout: 0.28,
    wide: 0.22, fur: 0.3, legs: 0.7 },
  bichon: { ...dog, size: 0.65, coat: ["#faf7f2"], light: "#fffdf8", markings: "none", snout: 0.3,
    grows: "curls" },
  husky: { ...wolf, coat: ["#5a6270", "#3c4048"], iris: "#5aa0d8" },
  monkey: { ...bear, coat: ["#a8652c"], light: "#f2cfa4", ears: "round", snout: 0.2, wide: 0.44,
    tail: 0.1, markings: "heart", eye: { size: 0.15, y: 0, x: 0.25 } },
  samoyed: { ...dog, size: 1.1, coat: ["#faf6f0"], light: "#fffdf8", ears: "point", tail: 0.34, fur: 0.2 },
  poodle: { ...dog, size: 0.65, coat: ["#a4622f", "#c98a58"], markings: "none", light: "#b87848",
    grows: "curls" },
  labrador: { ...dog, size: 1.1, coat: ["#e2c088"], light: "#ecd4a8", markings: "none", snout: 0.56,
    fur: 0.05 },
  retriever: { ...dog, size: 1.1, coat: ["#dba65c"], light: "#ecc88c", markings: "none", snout: 0.58,
    fur: 0.17 },
  tiger: { ...bear, size: 1.5, coat: ["#e8862c"], light: "#fff6ea", tail: 0.14, bands: "#2e1c16",
    eye: { ...bear.eye, size: 0.2 }, iris: "#a87a1e" },
  leopard: { ...bear, size: 1.3, coat: ["#e6ac48"], light: "#fff2dc", tail: 0.14, spots: "#3c2416",
    eye: { ...bear.eye, size: 0.19 }, iris: "#8a8a2e" },
  lion: { ...bear, size: 1.5, coat: ["#dca050"], light: "#f6e2bc", tail: 0.12, mane: "#8a4a1e",
    eye: { ...bear.eye, size: 0.19 }, iris: "#8a5a1e" },
  koala: { ...bear, coat: ["#9a9ea8"], light: "#eceaea", snout: 0.16, fur: 0.18 },
  deer: { ...rabbit, coat: ["#c98a52"], light: "#fff2de", size: 1.3, ears: "leaf", snout: 0.5, wide: 0.25,
    nose: "#2e2220", fur: 0.06, eye: { ...rabbit.eye, size: 0.24 } },
  pig: { ...bear, coat: ["#f2b4b4"], light: "#f8cfcc", ears: "point", snout: 0.3, nose: "#e08a92",
    disc: true, fur: 0.02 },
  cavy: { ...hamster, coat: ["#c8803c", "#5a4034"], fur: 0.16, legs: 0.3 },
  chinchilla: { ...hamster, coat: ["#8e929c"], light: "#f2f0ee", markings: "none", nose: "#c88a8a",
    tail: 0.24, fur: 0.2 },
  squirrel: { ...hamster, coat: ["#a85a26"], light: "#fff6e6", ears: "tuft", snout: 0.26, wide: 0.3,
    markings: "none", eye: { size: 0.2, y: 0.02, x: 0.46 }, nose: "#3a2420", tail: 0.52, fur: 0.14 },
  hedgehog: { ...hamster, coat: ["#6a5040"], light: "#eed2ac", markings: "heart", nose: "#2a1c1a",
    dark: "#dcbc94", grows: "spines", legs: 0.3 },
  mouse: { ...hamster, coat: ["#9a979c"], light: "#e8e4e2", markings: "none", tail: 0.05,
    fur: 0.05 },
  raccoon: { ...fox, coat: ["#8c8884"], light: "#f0ece6", ears: "round", markings: "rings",
    dark: "#5c5854" },
  redpanda: { ...fox, coat: ["#b4502a"], ears: "round", dark: "#3a2320", bands: "#7a321c" },
  polar: { ...bear, coat: ["#f4f2ee"], light: "#f6f1ea" },
  panda: { ...bear, coat: ["#f6f1ea"], light: "#f6f1ea", dark: "#2a2526", markings: "rings" },
} satisfies Record<string, Breed>;

/**
 * The exact names, because `satisfies` checks the entries without widening the keys to string.
 * Each entry also keeps its own narrow type, which is why animals.ts declares a looked-up breed as
 * Breed before reading optional fields.
 */
export type Kind = keyof typeof breeds;
