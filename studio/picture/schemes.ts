import type { CostumeName } from "../clothes/costumes";
import { type Colour, hex, mix, scale, tone, white } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import type { Random } from "../renderer/random";
import type { Tint } from "../words/meanings";
import type { Word } from "../words/readWish";

/** Three colours that go together: lightness, chroma and hue of each. */
type Harmony = readonly (readonly [number, number, number])[];

// biome-ignore format: a short table
const everyday: readonly Harmony[] = [
  vecs`0.9 0.03 80, 0.42 0.05 255, 0.66 0.13 35`, vecs`0.68 0.06 150, 0.36 0.03 80, 0.9 0.05 85`,
  vecs`0.72 0.08 20, 0.4 0.05 300, 0.93 0.03 60`, vecs`0.38 0.07 255, 0.78 0.04 75, 0.82 0.11 75`,
  vecs`0.66 0.11 50, 0.33 0.04 230, 0.92 0.04 90`, vecs`0.82 0.06 230, 0.45 0.06 260, 0.94 0.03 80`,
  vecs`0.55 0.12 25, 0.3 0.03 40, 0.88 0.06 80`, vecs`0.85 0.08 90, 0.44 0.06 200, 0.7 0.13 30`,
  vecs`0.6 0.07 200, 0.9 0.02 80, 0.8 0.1 50`, vecs`0.76 0.07 310, 0.38 0.06 285, 0.92 0.05 60`,
];

// biome-ignore format: a short table
const festive: readonly Harmony[] = [
  vecs`0.55 0.17 25, 0.34 0.08 260, 0.84 0.12 85`, vecs`0.8 0.07 10, 0.45 0.09 165, 0.86 0.1 85`,
  vecs`0.62 0.1 200, 0.4 0.1 290, 0.9 0.08 80`, vecs`0.9 0.02 90, 0.42 0.07 230, 0.78 0.1 75`,
  vecs`0.5 0.11 160, 0.36 0.1 30, 0.86 0.11 88`, vecs`0.72 0.09 290, 0.36 0.09 270, 0.88 0.08 20`,
  vecs`0.78 0.11 70, 0.42 0.13 25, 0.95 0.04 90`, vecs`0.32 0.05 260, 0.5 0.15 25, 0.82 0.12 80`,
];

/** What men wore in old times. */
// biome-ignore format: a short table
const grave: readonly Harmony[] = [
  vecs`0.36 0.05 255, 0.22 0.03 260, 0.5 0.05 240`, vecs`0.86 0.015 240, 0.4 0.05 250, 0.72 0.03 240`,
  vecs`0.3 0.015 280, 0.5 0.12 25, 0.4 0.02 280`, vecs`0.5 0.05 180, 0.28 0.04 200, 0.62 0.05 170`,
];

/** White, sky blue, denim, sage, rose and straw. */
const shirts = vecs`0.95 0.012 250, 0.84 0.05 235, 0.6 0.07 250, 0.76 0.05 150, 0.8 0.07 20, 0.88 0.06 85`;

const isFestive = /^(?:hanfu|fairy|qipao|festival|armour|robe|sarong|waistcoat|cloak)$/;

const plains = {
  white: tone(0.94, 0.012, 90),
  black: tone(0.22, 0.015, 260),
  grey: tone(0.62, 0.01, 250),
};

/** The hue by which words name brown, and how it looks. */
const brown = 70,
  wood = tone(0.43, 0.08, 55);

/** Said of cloth, red is deep and yellow bright. */
// biome-ignore format: a short table
const cloths: readonly (readonly [hue: number, light: number, chroma: number])[] = [
  [5, 0.78, 0.12], [25, 0.52, 0.2], [75, 0.8, 0.05], [85, 0.83, 0.16], [155, 0.56, 0.14], [250, 0.52, 0.15], [300, 0.52, 0.16],
];
export const dyed = (tint: Tint): Colour => {
  if (tint === brown) return wood;
  const [, light = 0.62, chroma = 0.14] = cloths.find(([hue]) => hue === tint) ?? [];
  return mixed(tint, light, chroma);
};

const mixed = (tint: Tint, light: number, chroma: number): Colour =>
  typeof tint === "number" ? tone(light, chroma, tint) : plains[tint];

/** Quiet colours that cloth often has. */
const quiets = [
  ["米", "#e9dfca"],
  ["杏", "#e8d2b4"],
  ["卡其", "#b9a27e"],
  ["驼", "#b58e63"],
  ["军绿", "#5f6b52"],
] as const;

export const quietColour = (text: string): Colour | undefined => {
  const quiet = quiets.find(([name]) => text.includes(name));
  return quiet && hex(quiet[1]);
};

/** The colour that a word gives to cloth: "深蓝色" is darker, "浅蓝色" paler. */
export function dyedAs({ text, draws: { tint = "white" } }: Pick<Word, "text" | "draws">): Colour {
  const colour = quietColour(text) ?? dyed(tint);
  if (/^[深暗墨藏]/.test(text)) return mix(scale(colour, 0.3), plains.black, 0.6);
  return /^[浅淡]/.test(text) ? mix(colour, white, 0.35) : colour;
}

/** The colour of hair and fur, where red is that of a fox, and yellow that of straw. */
export function toneOf(word: Word | undefined): Colour | undefined {
  const { tint } = word?.draws ?? {};
  if (tint === undefined) return undefined;
  if (tint === 25) return tone(0.62, 0.15, 48);
  if (tint === 85) return tone(0.8, 0.11, 80);
  return tint === brown ? wood : mixed(tint, 0.7, 0.12);
}

/** Goods lie on silk or hang before it. */
const isBehind = ({ of }: Word) =>
  /背景|底|[色格]调|[丝绸]绸|丝绒|绒布/.test(of?.text ?? "") || of?.draws.setting === "stage";

/** The colour of what is behind the subject, where words name it. */
export const groundIn = (words: readonly Word[]): Tint | undefined =>
  words.find((word) =>
    // "白底" is one word.
    word.kind === "colour" ? isBehind(word) : word.kind === "hour" && word.draws.tint,
  )?.draws.tint;

/** Colours for a picture or a costume: those that the words name, and what goes with them. */
export function coloursOf(
  words: readonly Word[],
  random: Random,
  costume?: CostumeName,
  isMale = false,
) {
  const own = words.filter(
    (word) => word.kind === "colour" && word.of?.kind !== "hair" && !isBehind(word),
  );
  const clothes =
    own.find(({ of }) => costume && of?.draws.costume === costume) ??
    own.find(({ of }) => of?.kind === "clothing");
  const said = clothes ?? own[0];
  const tint = said?.draws.tint;
  const named = typeof tint === "number" ? tint : undefined;
  const cloth = clothes && tint !== undefined && dyedAs(clothes);
  if (costume === "suit")
    return {
      main: cloth || tone(random.between(0.2, 0.32), 0.035, random.pick([260, 250, 30])),
      second: tone(0.4, 0.05, 250),
      accent: tone(0.42, 0.12, named ?? random.pick([20, 250, 160, 300])),
    };
  if (costume === "shirt")
    return {
      main: cloth || (named === undefined ? tone(...random.pick(shirts)) : tone(0.86, 0.06, named)),
      second: tone(random.pick([0.34, 0.45, 0.62]), 0.05, random.pick([250, 60, 260])),
      accent: tone(0.5, 0.1, random.pick([20, 250, 160, 300])),
    };
  if (costume === "gown")
    return {
      main: cloth || tone(0.95, 0.015, 70),
      second: tone(0.8, 0.05, 20),
      accent: tone(0.85, 0.08, 60),
    };
  const usual = !costume || isFestive.test(costume) ? festive : everyday;
  // Few men wear pink or orange.
  const calm = usual.filter(([main]) => main && main[2] > 70 && main[2] < 290);
  // Bare arms beside a top of the colour of skin would look naked.
  const cool = everyday.filter(([main]) => main && main[2] > 100);
  const harmony = random.pick(
    costume === "sport" ? cool : !isMale ? usual : costume === "hanfu" ? grave : calm,
  );
  const [main, second, accent] = harmony.map(([light, chroma, hue]) =>
    tone(light, chroma, hue),
  ) as [Colour, Colour, Colour];
  return {
    main: !said || tint === undefined ? main : dyedAs(said),
    second,
    // What an animal wears is sewn in this one.
    accent: clothes && tint !== undefined ? mixed(tint, 0.58, 0.16) : accent,
  };
}
