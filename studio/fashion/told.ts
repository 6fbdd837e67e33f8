import type { Weave } from "../clothes/fabric";
import { dyedAs, quietColour } from "../picture/schemes";
import { isOuter } from "../picture/wardrobe";
import { type Colour, hex, scale } from "../renderer/colour";
import { readWish, type Word } from "../words/readWish";
import { meaningOf } from "../words/vocabulary";
import type { Cut } from "./cuts";
import { cutOf } from "./patterns";

/** A garment as a description tells of it, as far as it does. */
export interface Told {
  cut: Cut;
  /** It hides what is worn with it. */
  isOver: boolean;
  colour?: Colour;
  /** The colour of the figures in its cloth. */
  figure?: Colour;
  weave?: Weave;
}

const denim = hex("#4a6c94"),
  leather = hex("#2b2523");

const weaves: readonly (readonly [RegExp, Weave])[] = [
  [/条纹|海魂/, "stripes"],
  [/格/, "checks"],
  [/[波圆]点/, "dots"],
  [/[花彩]/, "flowers"],
];

/** The clothes that a description names, one after the other. */
export function clothesIn(text: string): Told[] {
  const { words } = readWish(text);
  const names = words.filter(({ kind }) => kind === "clothing");
  let last = 0;
  return names.flatMap(({ at, text: name, draws: { costume } }, index) => {
    // "长袖连衣裙" is one.
    if (names[index + 1]?.at === at + name.length) return [];
    // All that is said of it: "黑色吊带长裙".
    const [before = ""] = /[^，,。；;、和与穿配搭\s]*$/.exec(text.slice(last, at)) ?? [];
    last = at + name.length;
    const phrase = before + name;
    const cut = cutOf(costume, phrase);
    if (!cut) return [];
    const own = words.filter((one) => one.at >= at - before.length && one.at < at);
    const [first, figure] = [...own.flatMap(shadesOf), ...shadesIn(name)];
    // Blue trousers are most often jeans.
    const isDenim = /^(?!.*[黑白灰粉]).*(?:牛仔|蓝.*裤)/.test(phrase);
    const colour = isDenim
      ? scale(denim, /[深藏]/.test(phrase) ? 0.3 : 1)
      : (first ?? quietColour(before) ?? (/皮[衣夹裤裙]/.test(phrase) ? leather : undefined));
    const weave = weaves.find(([word]) => word.test(phrase))?.[1];
    return [
      {
        cut,
        isOver: isOuter(costume),
        ...(colour && { colour }),
        ...(figure && { figure }),
        ...(weave && { weave }),
      },
    ];
  });
}

/** The colours that a word gives to cloth. */
const shadesOf = (word: Word): Colour[] =>
  word.kind === "colour" && word.draws.tint !== undefined
    ? [dyedAs(word)]
    : shadesIn(word.kind === "style" ? word.text : "");

/** Those of "黑白" and "白衬衫", sign by sign. */
const shadesIn = (text: string): Colour[] =>
  [...text].flatMap((sign) => {
    const { kind, draws } = meaningOf(sign) ?? {};
    return kind === "colour" && draws ? [dyedAs({ text: sign, draws })] : [];
  });
