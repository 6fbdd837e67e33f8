import { type Colour, tone } from "../renderer/colour";
import { meanOf, type Picture } from "../renderer/paint";
import { readWish } from "../words/readWish";
import type { Ground } from "./posterGrounds";

interface Colours {
  main: Colour;
  second: Colour;
  accent: Colour;
}

const gold = tone(0.84, 0.13, 85);
/** Colours that go with one hue; without strength they are nearly grey. */
export const inHue = (hue: number, strength = 1): Colours => ({
  // Yellow is only bright when it is light.
  main: tone(hue > 60 && hue < 110 ? 0.8 : 0.66, 0.15 * strength, hue),
  second: tone(0.45, 0.15 * strength, hue),
  accent: strength < 0.5 ? tone(0.8, 0.02, 80) : tone(0.8, 0.13, 85),
});

/** How people want something to look without naming a colour. */
const tempers: readonly (readonly [RegExp, Colours])[] = [
  [/浪漫|可爱|甜|粉|萌|温柔|柔和/, inHue(5)],
  [/清新|清爽|自然|干净/, inHue(155)],
  [/温暖|温馨|活泼|童趣|鲜艳|活力/, inHue(60)],
  [/素[色净雅]|素一|黑白|肃穆|庄严|花[哨里]/, inHue(250, 0.12)],
  [/酷|科技|高端|高级|大气|正式|专业|庄重/, inHue(255)],
  [/怀旧|年代|朴素|朴实|文艺|古典/, inHue(75)],
];

const red: Colours = { main: tone(0.5, 0.2, 27), second: tone(0.4, 0.17, 27), accent: gold };

/** Feasts, and the sign that hangs on doors then; the others are for balloons. */
const feasts: readonly (readonly [RegExp, string?])[] = [
  [/喜[宴酒帖糖]|[金银]婚|新婚|婚宴|回门/, "囍"],
  [/[大祝]寿|寿[宴辰星]|[六七八九]十大/, "寿"],
  [/生日|周岁|满月|百日|派对|聚会|亲子|六一|儿童节/],
  [/春[节联]|新[年春]|过年|大年|年[味货关猪]|除夕|元宵|元旦|拜年|跨年|正月|小年/, "福"],
  [/年会|团拜|联欢/, "福"],
  [/开业大吉|开张大吉|乔迁|升学宴|金榜|喜事|喜[得添]/, "喜"],
  [/国庆|[校厂店]庆/, "庆"],
  [/开[业张]|周年|庆[祝典]/],
];
const joyful = /喜庆|喜气|热闹|红火|年味|节日/;
const grief =
  /讣告|逝[世者]|离世|去世|过世|追[思悼]|悼念|缅怀|告别仪式|葬礼|殡|遗体|寿衣|花圈|祭[日奠扫祖]/;

interface Look {
  colours?: Colours | undefined;
  ground?: Ground;
  /** Hangs between the lanterns where nothing else is to be seen. */
  sign?: string;
  isGrave?: boolean;
}

/** "黑色酷一点" names its colour. */
function coloursIn(told: string): Colours | undefined {
  const { tint } =
    readWish(told).words.find(({ kind, draws }) => kind === "colour" && draws.tint !== undefined)
      ?.draws ?? {};
  if (tint === "black")
    return { main: tone(0.3, 0.01, 260), second: tone(0.2, 0.01, 260), accent: gold };
  return typeof tint === "number" ? inHue(tint) : undefined;
}

/** How a poster looks, by what it announces and by what its painter was told. */
export function lookOf(text: string, told: string): Look {
  if (grief.test(text)) return { colours: inHue(250, 0.12), isGrave: true };
  const [, temper] = tempers.find(([words]) => words.test(told)) ?? [];
  const colours = coloursIn(told) ?? temper;
  const feast = feasts.find(([words]) => words.test(text));
  if (feast && !feast[1]) return { colours, ground: "balloons" };
  if (colours || !(feast || joyful.test(told))) return { colours };
  return { colours: red, ground: "lanterns", sign: feast?.[1] ?? "喜" };
}

/** Hues in which paper looks good: between yellow and green it doesn't. */
const papers = [5, 25, 45, 65, 80, 145, 165, 200, 235, 255, 290, 335];

export const anyColours = (seed: number) => inHue(papers[seed % papers.length]!);

/** A colour without its grey. */
const pure = (colour: Colour) => colour.map((light) => light - Math.min(...colour));

/** Colours that go with what is shown. */
export function coloursLike(shown: Picture): Colours {
  const own = pure(meanOf(shown, 0, 0, shown.width, shown.height));
  // What is white or grey goes with warm paper.
  if (Math.hypot(...own) < 0.06) return inHue(45, 0.7);
  const likeness = (hue: number) => {
    const other = pure(tone(0.7, 0.13, hue));
    const product = other.reduce((sum, light, part) => sum + light * own[part]!, 0);
    return product / Math.hypot(...other);
  };
  return inHue(papers.reduce((best, hue) => (likeness(hue) > likeness(best) ? hue : best)));
}
