import type { Canvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { sharesOf } from "../photos/mask";
import { outlineOn } from "../photos/subject";
import { dyed as clothOf } from "../picture/schemes";
import { styles } from "../picture/styles";
import { Impossible } from "../refusal";
import { css, mix, tone, white } from "../renderer/colour";
import { copyOf, cropped, meanOf } from "../renderer/paint";
import type { Tint } from "../words/meanings";
import { takeAway } from "./away";
import { dye, isLight, plainOn, type Shade } from "./colours";
import { demandFew, isAlive } from "./cutOut";
import { facesOn, slim, smile, smooth } from "./faces";
import {
  asFigurine,
  blurred,
  demandFree,
  type Ground,
  onWhite,
  plain,
  replaceGround,
  sceneOf,
} from "./ground";
import { paintAround, watercolour } from "./hands";
import { asIdentity } from "./identity";
import { fall, relight, type SeasonName, tune, turnTo } from "./light";
import { paintLips } from "./makeover";
import { type Order, possible, type Region, removing } from "./orders";
import { canvasOf } from "./people";
import { type Cover, frameFor, regionFor } from "./regions";
import { repair } from "./repair";
import { sharpen } from "./sharpen";
import { replaceSky } from "./sky";
import { layOn, tableOf } from "./tabletop";
import { caption, rewrite, wipe } from "./writing";

/** Changes a photo, or gives another one. */
export type Step = (() => void) | (() => Canvas | Promise<Canvas>);
/** Looks whether a photo allows it. */
type Prepare = (photo: Canvas, order: Order) => Step | Promise<Step>;

/** Any change of a whole photo, only where a cover is. */
function within(photo: Canvas, cover: Cover, change: (photo: Canvas) => void) {
  const changed = copyOf(photo);
  change(changed);
  const pen = changed.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(canvasOf(cover, photo), 0, 0);
  photo.getContext("2d").drawImage(changed, 0, 0);
}

/** A change that a part can have as well as the whole photo. */
const anywhere =
  (change: (photo: Canvas, order: Order) => void): Prepare =>
  async (photo, order) => {
    const { spared, region } = order;
    const isWhole = region === "photo";
    if (isWhole && !spared) return () => change(photo, order);
    const find = await regionFor(photo, isWhole ? { ...order, region: spared!, which: [] } : order);
    return () => {
      const found = find();
      const cover = isWhole ? found.map((share) => 1 - share) : found;
      within(photo, cover, (copy) => change(copy, order));
    };
  };

type Tuning = Parameters<typeof tune>[1];
const tuning = (wanted: Tuning, opposite: Tuning): Prepare =>
  anywhere((photo, { isReversed, region }) => {
    const { light, ...rest } = isReversed ? opposite : wanted;
    // What a part needs is not what its photo needs.
    tune(photo, { ...rest, light: light === "more" && region !== "photo" ? 1.45 : (light ?? 1) });
  });

/** Whose face is blurred wants to stay unknown. */
const blur = (photo: Canvas, { region }: Order) => {
  const pen = photo.getContext("2d");
  pen.filter = `blur(${Math.max(photo.width, photo.height) / (region === "photo" ? 60 : 22)}px)`;
  pen.drawImage(copyOf(photo), 0, 0);
  pen.filter = "none";
};

const dyePart = (photo: Canvas, { tint, shade, isMore }: Order, part: Cover) =>
  dye(photo, isMore ? part.map((share) => 0.45 * share) : part, tint!, shade);

const dyed: Prepare = async (photo, order) => {
  const find = await regionFor(photo, order);
  return () => dyePart(photo, order, find());
};

const mended: Prepare = (photo) => () => repair(onWhite(photo));

/** The wishes that an order can hold, each with what can be done about it where. */
export type Wishes = Partial<Record<Region | "anywhere", Prepare>>;
const ofPeople = (prepare: Prepare): Wishes => ({
  photo: prepare,
  people: prepare,
  face: prepare,
  skin: prepare,
  spots: prepare,
});

export const changes = {
  identity: { anywhere: (photo, { tint, shade }) => asIdentity(photo, wallOf(tint, shade)) },
  figurine: ofPeople(asFigurine),
  smooth: ofPeople(smooth),
  slim: ofPeople(slim),
  smile: ofPeople(smile),
  flip: ofPeople((photo) => () => flip(photo)),
  remove: {
    writing: (photo, { name, which }) => wipe(photo, name, which),
    damage: mended,
    spots: smooth,
    background: (photo) => moveBefore(photo, plain("#fff")),
    people: (photo, { text }) => takeAway(photo, phraseIn(text)),
    thing: (photo, { text }) => takeAway(photo, phraseIn(text)),
  },
  repair: { photo: mended, damage: mended },
  sharpen: { photo: (photo) => () => sharpen(onWhite(photo)) },
  blur: { background: (photo) => replaceGround(photo, blurred), anywhere: anywhere(blur) },
  crop: {
    face: async (photo, order) => cropTo(photo, await regionFor(photo, order), 0.12),
    people: async (photo, order) => cropTo(photo, await regionFor(photo, order), 0.04),
  },
  shape: {
    photo:
      (photo, { shape }) =>
      () =>
        shaped(photo, shape!),
  },
  lighter: { anywhere: tuning({ light: "more" }, { light: 0.65 }) },
  darker: { anywhere: tuning({ light: 0.65 }, { light: "more" }) },
  warmer: { anywhere: tuning({ warm: 1.08 }, { warm: 0.93 }) },
  colder: { anywhere: tuning({ warm: 0.93 }, { warm: 1.08 }) },
  vivid: { anywhere: tuning({ colour: 1.4 }, { colour: 0.65 }) },
  grey: { anywhere: tuning({ colour: 0 }, { colour: 0 }) },
  cinema: { anywhere: tuning({ light: 0.9, colour: 1.15, warm: 1.05 }, {}) },
  fresh: { anywhere: tuning({ light: 1.3, colour: 0.85, warm: 0.98 }, {}) },
  tint: {
    background: (photo, order) => {
      // "背景更蓝一点" wants no wall.
      if (order.isMore) refuse(order);
      return moveBefore(photo, plain(wallOf(order.tint, order.shade)));
    },
    top: dyed,
    legs: dyed,
    dress: dyed,
    hair: dyed,
    sky: dyed,
    thing: async (photo, order) => {
      const part = plainOn(photo, (await regionFor(photo, order))());
      if (!part) throw new Impossible(`“${order.name}”不止一种颜色，还换不好`);
      return () => dyePart(photo, order, part);
    },
    lips: (photo, { tint, shade }) => {
      const faces = facesOn(photo).map((face) => marksOn(photo, face));
      return () => {
        for (const marks of faces) paintLips(photo, marks, lipstickOf(tint!, shade));
      };
    },
    skin: async (photo, order) => {
      if (order.tint !== "white") throw new Impossible("皮肤只能调白一点");
      return tuning({ light: 1.3, colour: 0.9 }, {})(photo, order);
    },
  },
  style: {
    anywhere: (photo, order) =>
      // Photos stay photos, however even their colours are.
      /anime|meadow/.test(order.style?.look ?? "")
        ? refuse(order)
        : anywhere(paintStyle)(photo, order),
  },
  scene: {
    photo: (photo, order) =>
      order.scene.some(({ meaning }) => meaning?.kind === "place")
        ? moveTo(photo, order)
        : anywhere(lightIn(photo, order))(photo, order),
    sky: (photo, order) => {
      const mood = moodIn(order);
      if (!mood) return refuse(order);
      return replaceSky(photo, mood === "dusk" ? "golden" : mood);
    },
    background: moveTo,
    people: moveTo,
    thing: moveTo,
  },
  quote: {
    writing: (photo, { quote, which }) => rewrite(photo, quote!, which),
    photo:
      (photo, { quote, which }) =>
      () =>
        caption(photo, quote!, which.join("")),
  },
} satisfies Record<string, Wishes>;
export type Wish = keyof typeof changes;

export function refuse({ text }: Order): never {
  throw new Impossible(`还不会“${text.slice(0, 24)}”，${possible}`);
}

/** Red walls are deep, as papers want them. */
function wallOf(tint: Tint = "white", shade?: Shade): string {
  if (typeof tint !== "number") {
    const light = {
      white: 1,
      black: 0.12,
      grey: { pale: 0.88, deep: 0.45, plain: 0.75 }[shade ?? "plain"],
    };
    return css(tone(light[tint], 0, 0));
  }
  if (shade) return css(shade === "pale" ? tone(0.88, 0.06, tint) : tone(0.42, 0.11, tint));
  if (isLight(tint)) return css(mix(clothOf(tint), white, 0.3));
  return css(tint < 40 ? tone(0.54, 0.21, tint) : tone(0.66, 0.14, tint));
}

const lipstickOf = (tint: Tint, shade?: Shade) =>
  typeof tint === "number"
    ? css(tone({ pale: 0.68, deep: 0.38, plain: 0.5 }[shade ?? "plain"], 0.18, tint))
    : wallOf(tint);

/** What a removal speaks of: "狗" in "把狗去掉" and in "去掉狗，补上草地". */
function phraseIn(text: string): string {
  const bare = text.replace(/^(?:请|帮忙?|帮我|麻烦)*(?:把|将|让)?/, "");
  return bare.replace(removing, "").replace(/[吧了啊呀都给]+$/, "");
}

function flip(photo: Canvas) {
  const copy = copyOf(photo);
  const pen = photo.getContext("2d");
  pen.save();
  pen.scale(-1, 1);
  pen.drawImage(copy, -photo.width, 0);
  pen.restore();
}

function paintStyle(photo: Canvas, { style: wanted }: Order) {
  const { look, style } = wanted!;
  if (look === "wash" || look === "crayon") paintAround(photo, watercolour);
  else if (style) paintAround(photo, styles[style]);
}

const seasons: readonly (readonly [RegExp, SeasonName])[] = [
  [/春/, "spring"],
  [/夏/, "summer"],
  [/秋/, "autumn"],
  [/冬|雪/, "winter"],
];

const moodIn = ({ scene }: Order) =>
  scene.findLast(({ meaning }) => meaning?.draws.mood)?.meaning?.draws.mood;

/** By day a photo has more light than this on average. */
const dark = 0.1;

/** What makes it another hour, season or weather on a photo. */
function lightIn(seen: Canvas, order: Order): (photo: Canvas) => void {
  const words = order.scene.map(({ text }) => text).join("");
  const season = seasons.find(([names]) => names.test(words))?.[1];
  if (season) return (photo) => turnTo(photo, season);
  if (order.scene.some(({ meaning }) => meaning?.draws.weather === "rain"))
    return (photo) => {
      relight(photo, "rain");
      fall(photo, "rain");
    };
  const mood = moodIn(order);
  if (mood === "day" && meanOf(seen, 0, 0, seen.width, seen.height)[1] < dark)
    throw new Impossible("晚上的照片变不成白天，可以试试“调亮一点”");
  return mood ? (photo) => relight(photo, mood) : refuse(order);
}

function moveBefore(photo: Canvas, ground: Ground): Step {
  demandFree(photo);
  demandFew(photo);
  return replaceGround(photo, ground);
}

/** Puts whoever is on the photo somewhere else, and goods on a table: they would float before a view. */
function moveTo(photo: Canvas, order: Order): Step {
  const place = order.scene.map(({ text }) => text).join("");
  const table = tableOf(place, order.tint);
  if (isAlive(photo) === (table !== undefined))
    throw new Impossible(
      table
        ? `人和宠物放不到“${place}”上，可以换成海边、公园、客厅等背景`
        : `照片里的东西放到“${place}”会悬在半空，可以放在木桌或大理石台面上，或换成纯色背景`,
    );
  if (table) return layOn(photo, table);
  const isKnown = order.scene.some(({ meaning }) => {
    const { setting, room, mood, land } = meaning?.draws ?? {};
    return setting ?? room ?? land ?? mood;
  });
  if (!isKnown) refuse(order);
  return moveBefore(photo, sceneOf(order.scene.map(({ text }) => text).join(" ")));
}

/** What lies around something, with so much room. */
function cropTo(photo: Canvas, find: () => Cover, room: number): Step {
  return () => {
    const { left, right, top, foot } = frameFor(find(), photo);
    const more = room * Math.max(right - left, foot - top);
    return cropped(photo, {
      left: Math.max(0, left - more),
      right: Math.min(photo.width, right + more),
      top: Math.max(0, top - more),
      foot: Math.min(photo.height, foot + more),
    });
  };
}

/** As much of a photo as such a shape can hold, around whoever is on it. */
function shaped(photo: Canvas, shape: number): Canvas {
  const { width, height } = photo;
  const [wide, high] = width / height > shape ? [height * shape, height] : [width, width / shape];
  const outline = outlineOn(photo);
  const size = outline ? width / outline.width : 1;
  const frame = outline
    ? frameFor(sharesOf(outline, outline), outline)
    : { left: 0, right: width, top: 0, foot: height };
  // Heads come before feet.
  const x = (size * (frame.left + frame.right)) / 2,
    y = size * (frame.top + 0.4 * (frame.foot - frame.top));
  const left = Math.round(Math.min(width - wide, Math.max(0, x - wide / 2))),
    top = Math.round(Math.min(height - high, Math.max(0, y - high / 2)));
  return cropped(photo, {
    left,
    top,
    right: Math.round(left + wide),
    foot: Math.round(top + high),
  });
}
