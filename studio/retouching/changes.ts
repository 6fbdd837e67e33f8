import type { Canvas } from "@napi-rs/canvas";
import { withoutThreads } from "../fashion/threads";
import { marksOn } from "../photos/marks";
import { sharesOf } from "../photos/mask";
import { cutAlong } from "../photos/matte";
import { findAllFaces } from "../photos/sight";
import { styles } from "../picture/styles";
import { Impossible } from "../refusal";
import { css, tone } from "../renderer/colour";
import { copyOf, meanOf } from "../renderer/paint";
import type { Tint } from "../words/meanings";
import { takeAway } from "./away";
import { dye, isLight, isLightOn, plainOn, type Shade, wallOf } from "./colours";
import { cutShown, hasPerson, isAlive } from "./cutOut";
import { expand, roomAround } from "./expand";
import { facesOn, smooth } from "./faces";
import { cropTo, flip, shaped } from "./framing";
import { asFigurine, clearAs, onWhite, plain, replaceGround } from "./ground";
import { addFringe, curl, cutShort } from "./hairstyles";
import { paintAround, watercolour } from "./hands";
import { asIdentity } from "./identity";
import { fall, lightFor, relight, type SeasonName, tune, turnTo } from "./light";
import { paintLips } from "./makeover";
import { moveBefore, moveTo } from "./moving";
import { type Order, type Region, refuse } from "./orders";
import { areBehind, canvasOf } from "./people";
import { blurred } from "./place";
import { type Cover, regionFor } from "./regions";
import { repair } from "./repair";
import { lengthen, type Part, resize, smile } from "./reshape";
import { demandFeatures, sharpen } from "./sharpen";
import { replaceSky } from "./sky";
import { wear } from "./wearing";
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
const tuning = ({ light, ...rest }: Tuning): Prepare =>
  anywhere((photo, { region }) => {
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

function dyePart(photo: Canvas, { tint, shade, isMore }: Order, part: Cover) {
  if (!isMore || typeof tint !== "number")
    return dye(photo, isMore ? part.map((share) => 0.45 * share) : part, tint!, shade);
  // A tomato that is to be redder stays as bright as it is.
  within(photo, part, (copy) => {
    const pen = copy.getContext("2d");
    pen.globalCompositeOperation = "color";
    pen.globalAlpha = 0.6;
    pen.fillStyle = css(tone(0.55, 0.22, tint));
    pen.fillRect(0, 0, copy.width, copy.height);
  });
}

const whiter: Prepare = (photo, order) => {
  if (order.tint !== "white") throw new Impossible(`“${order.name}”只能调白一点`);
  return tuning({ light: 1.2, colour: order.region === "teeth" ? 0.5 : 0.88 })(photo, order);
};

const dyed: Prepare = async (photo, order) => {
  const find = await regionFor(photo, order);
  return () => dyePart(photo, order, find());
};

/** Parts of people, each larger or smaller. */
const sized = (much: 1 | -1, ...names: Part[]): Wishes =>
  Object.fromEntries(names.map((name) => [name, (photo: Canvas) => resize(photo, [name], much)]));

/** Whoever shows no body has a slimmer face at least. */
const slim: Prepare = (photo) => resize(photo, ["face", "waist", "arms", "leg"], -1);

/** As photos are finished that are to please: clear skin, more light and stronger colours. */
function beautify(photo: Canvas) {
  if (findAllFaces(photo).length > 0) smooth(photo)();
  tune(photo, { light: Math.min(1.2, lightFor(photo, 1)), colour: 1.12, warm: 1.02 });
  const pen = photo.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = "soft-light";
  pen.globalAlpha = 0.3;
  pen.drawImage(copyOf(photo), 0, 0);
  pen.restore();
}

/** What clothes hang on and goes with their ground. A label lies on them, and a hanger in their collar. */
const hanger = /[夹钩](?:子)?$/;

/** Only the cloth is left, for another ground. */
function unhung(photo: Canvas): Step {
  const cut = cutShown(photo, "照片里没有找到清晰的服装，请换一张单件平铺或挂拍的照片");
  return () => cutAlong(photo, sharesOf(withoutThreads(cut()), photo));
}

/** Without bleach dark hair gets no light colour, and on a photo it would look painted. */
const dyedHair: Prepare = async (photo, order) => {
  const find = await regionFor(photo, order);
  const isPale = /white|grey/.test(String(order.tint)) || isLight(order.tint!);
  if (isPale && !isLightOn(photo, find()))
    throw new Impossible("深色头发染不出自然的浅色，可以染成棕色、酒红色、蓝色或紫色");
  return () => dyePart(photo, order, find());
};

const styled =
  (change: (photo: Canvas, hair: Cover) => Step): Prepare =>
  async (photo, order) =>
    change(photo, (await regionFor(photo, order))());

const dyedThing: Prepare = async (photo, order) => {
  const part = plainOn(photo, (await regionFor(photo, order))());
  if (!part) throw new Impossible(`“${order.name || "照片里的东西"}”不止一种颜色，还换不好`);
  return () => dyePart(photo, order, part);
};

const mended: Prepare = (photo) => () => clearAs(photo, repair(onWhite(photo)));

const clearer: Prepare = (photo) => {
  const whole = onWhite(photo);
  demandFeatures(whole);
  return () => clearAs(photo, sharpen(whole));
};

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
  smaller: {
    ...sized(-1, "eyes", "nose", "lips", "face", "waist", "arms", "leg"),
    photo: slim,
    people: slim,
  },
  larger: { ...sized(1, "eyes", "lips"), leg: lengthen, people: lengthen, photo: lengthen },
  smile: ofPeople(smile),
  nicer: { skin: smooth, anywhere: anywhere(beautify) },
  curl: { hair: styled(curl) },
  fringe: { hair: styled((photo, hair) => () => addFringe(photo, hair)) },
  short: { hair: styled(cutShort) },
  worn: { anywhere: (photo, { worn, text }) => wear(photo, worn!, text) },
  flip: ofPeople((photo) => () => flip(photo)),
  remove: {
    writing: (photo, { name, which }) => wipe(photo, name, which),
    damage: mended,
    spots: smooth,
    face: (photo) => resize(photo, ["face"], -1),
    waist: (photo) => resize(photo, ["waist"], -1),
    background: (photo) => moveBefore(photo, plain("#fff")),
    photo: (photo, { phrase }) => takeAway(photo, phrase),
    people: (photo, { phrase }) => takeAway(photo, phrase),
    thing: (photo, { phrase, name, isBeforeGround }) =>
      isBeforeGround && hanger.test(name) ? unhung(photo) : takeAway(photo, phrase),
  },
  repair: { photo: mended, damage: mended },
  sharpen: { photo: clearer },
  enlarge: { ...sized(1, "eyes", "lips"), photo: clearer },
  blur: {
    background: (photo) => replaceGround(photo, blurred),
    // Whoever stands behind gets out of focus with all that is there.
    people: (photo, order) =>
      areBehind(order.which) ? replaceGround(photo, blurred) : anywhere(blur)(photo, order),
    // Nobody wants to be lost in their own photo.
    photo: (photo, order) =>
      isAlive(photo) ? replaceGround(photo, blurred) : anywhere(blur)(photo, order),
    anywhere: anywhere(blur),
  },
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
  widen: {
    photo: (photo, { shape }) => {
      const room = roomAround(photo, shape);
      return () => expand(photo, room);
    },
  },
  lighter: { anywhere: tuning({ light: "more" }) },
  darker: { anywhere: tuning({ light: 0.65 }) },
  warmer: { anywhere: tuning({ warm: 1.08 }) },
  colder: { anywhere: tuning({ warm: 0.93 }) },
  vivid: { anywhere: tuning({ colour: 1.4 }) },
  muted: { anywhere: tuning({ colour: 0.65 }) },
  grey: { anywhere: tuning({ colour: 0 }) },
  cinema: { anywhere: tuning({ light: 0.9, colour: 1.15, warm: 1.05 }) },
  fresh: { anywhere: tuning({ light: 1.3, colour: 0.85, warm: 0.98 }) },
  tint: {
    background: (photo, order) => {
      // "背景更蓝一点" wants no wall.
      if (order.isMore) refuse(order);
      return moveBefore(photo, plain(wallOf(order.tint, order.shade)));
    },
    top: dyed,
    legs: dyed,
    dress: dyed,
    hair: dyedHair,
    sky: dyed,
    thing: dyedThing,
    lips: (photo, { tint, shade }) => {
      const faces = facesOn(photo).map((face) => marksOn(photo, face));
      return () => {
        for (const marks of faces) paintLips(photo, marks, lipstickOf(tint!, shade));
      };
    },
    skin: whiter,
    face: (photo, order) => whiter(photo, { ...order, region: "skin" }),
    people: (photo, order) => whiter(photo, { ...order, region: "skin" }),
    // "改成红色的" can only mean what lies there alone.
    photo: (photo, order) =>
      hasPerson(photo) ? refuse(order) : dyedThing(photo, { ...order, region: "thing" }),
    teeth: whiter,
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
    sky: async (photo, order) => {
      const mood = moodIn(order);
      if (!mood) return refuse(order);
      await regionFor(photo, order);
      return replaceSky(photo, mood === "dusk" ? "golden" : mood);
    },
    background: moveTo,
    people: moveTo,
    thing: moveTo,
    top: moveTo,
    legs: moveTo,
    dress: moveTo,
  },
  quote: {
    writing: (photo, { quote, which }) => rewrite(photo, quote!, which),
    photo:
      (photo, { quote, which, acts, tint, shade }) =>
      () => {
        const size = acts.includes("larger") ? 1.5 : acts.includes("smaller") ? 0.65 : 1;
        caption(photo, quote!, which.join(""), wallOf(tint, shade), size);
      },
  },
} satisfies Record<string, Wishes>;
export type Wish = keyof typeof changes;

const lipstickOf = (tint: Tint, shade?: Shade) =>
  typeof tint === "number"
    ? css(tone({ pale: 0.68, deep: 0.38, plain: 0.5 }[shade ?? "plain"], 0.18, tint))
    : wallOf(tint);

function paintStyle(photo: Canvas, { style: wanted }: Order) {
  const { look, style } = wanted!;
  const paint = look === "wash" || look === "crayon" ? watercolour : style && styles[style];
  if (!paint) return;
  const painted = onWhite(photo);
  paintAround(painted, paint);
  const whole = clearAs(photo, painted);
  const pen = photo.getContext("2d");
  pen.clearRect(0, 0, photo.width, photo.height);
  pen.drawImage(whole, 0, 0);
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
