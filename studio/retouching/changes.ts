import type { Canvas } from "@napi-rs/canvas";
import { garmentsOn } from "../fashion/cutting";
import { asDrawing } from "../photos/asDrawing";
import { paintAround, watercolour } from "../photos/brushes";
import { hasPerson } from "../photos/hasPerson";
import { findAllFaces, findFace, sizeOf } from "../photos/sight";
import { styles } from "../picture/styles";
import { Impossible } from "../refusal";
import { blurred, copyOf, onWhite } from "../renderer/paint";
import { anywhere, type Prepare, type Step } from "./anywhere";
import { takeAway } from "./away";
import { wallOf } from "./colours";
import { cutShown, isAlive } from "./cutOut";
import { dyedCloth, dyedHair, dyedLips, dyedSky, dyedThing } from "./dyeing";
import { expand, roomAround } from "./expand";
import { smooth } from "./faces";
import { asFigurine } from "./figurine";
import { cropTo, flip, shaped } from "./framing";
import { clearAs, plain } from "./ground";
import { lightIn, moodIn } from "./hours";
import { asIdentity } from "./identity";
import { ironed } from "./ironing";
import { balance, lightFor, tune } from "./light";
import { moveBefore, moveTo } from "./moving";
import { type Order, type Region, refuse } from "./orders";
import { areBehind } from "./people";
import { blurBehind } from "./place";
import { regionFor } from "./regions";
import { repair } from "./repair";
import { lengthen, type Part, resize, smile } from "./reshape";
import { clearer } from "./sharpen";
import { replaceSky } from "./sky";
import { wear } from "./wearing";
import { caption, rewrite, wipe } from "./writing";

type Tuning = Parameters<typeof tune>[1];
const tuning = ({ light, ...rest }: Tuning): Prepare =>
  anywhere((photo, { region }) => {
    // What a part needs is not what its photo needs.
    tune(photo, { ...rest, light: light === "more" && region !== "photo" ? 1.45 : (light ?? 1) });
  });

/** Whose face is blurred wants to stay unknown. */
const blur = (photo: Canvas, { region }: Order) => {
  const reach = Math.max(photo.width, photo.height) / (region === "photo" ? 60 : 22);
  photo.getContext("2d").drawImage(blurred(photo, reach), 0, 0);
};

const whiter: Prepare = (photo, order) => {
  if (order.tint !== "white") throw new Impossible(`“${order.name}”只能调白一点`);
  return tuning({ light: 1.2, colour: order.region === "teeth" ? 0.5 : 0.88 })(photo, order);
};

/** Parts of people, each larger or smaller. */
const sized = (much: 1 | -1, ...names: Part[]): Wishes =>
  Object.fromEntries(names.map((name) => [name, (photo: Canvas) => resize(photo, [name], much)]));

/** Whoever shows no body has a slimmer face at least; "瘦脸" wants nothing else. */
const slim: Prepare = (photo, { text }) =>
  resize(photo, text.includes("脸") ? ["face"] : ["face", "waist", "arms", "leg"], -1);

/** As photos are finished that are to please: clear skin, more light and stronger colours. */
function beautify(photo: Canvas) {
  if (findAllFaces(photo).length > 0) smooth(photo)();
  tune(photo, { light: Math.min(1.2, lightFor(photo)), colour: 1.12, warm: 1.02 });
  const pen = photo.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = "soft-light";
  pen.globalAlpha = 0.3;
  pen.drawImage(copyOf(photo), 0, 0);
  pen.restore();
}

/** What clothes hang on and goes with their ground. */
const hanger = /(?:[夹钩]|衣架)子?$/;

/** Only the cloth is left, for another ground. */
function unhung(photo: Canvas, name: string): Step {
  // Nobody gets a hanger out of a collar.
  if (name.includes("架")) garmentsOn(photo);
  return cutShown(photo, "照片里没有找到清晰的服装，请换一张单件平铺或挂拍的照片");
}

/** Hair keeps its form: waves would look bent, and behind long hair nobody knows the shoulders. */
function unstyled(): never {
  throw new Impossible("发型改不好，只能换颜色，例如“头发染成栗棕色”");
}

const mended: Prepare = (photo) => () => clearAs(photo, repair(onWhite(photo)));

const sharpened: Prepare = (photo) => {
  const clear = clearer(onWhite(photo));
  return () => clearAs(photo, clear);
};

const colouredGround: Prepare = (photo, order) => {
  // "背景更蓝一点" wants no wall.
  if (order.isMore) refuse(order);
  return moveBefore(photo, plain(wallOf(order.tint, order.shade)));
};

/** The wishes that an order can hold, each with what can be done about it where. */
export type Wishes = Partial<Record<Region | "anywhere", Prepare>>;
const on = (regions: readonly Region[], prepare: Prepare): Wishes =>
  Object.fromEntries(regions.map((region) => [region, prepare]));
const ofPeople = (prepare: Prepare) => on(["photo", "people", "face", "skin", "spots"], prepare);

export const changes = {
  identity: {
    anywhere: (photo, { tint, shade, text }) =>
      asIdentity(onWhite(photo), wallOf(tint, shade), text),
  },
  figurine: ofPeople((photo) => asFigurine(onWhite(photo))),
  smooth: ofPeople(smooth),
  smaller: {
    ...sized(-1, "eyes", "nose", "lips", "face", "waist", "arms", "leg"),
    photo: slim,
    people: slim,
    spots: smooth,
  },
  press: { anywhere: ironed },
  larger: { ...sized(1, "eyes", "lips"), leg: lengthen, people: lengthen, photo: lengthen },
  smile: ofPeople(smile),
  nicer: { skin: smooth, anywhere: anywhere(beautify) },
  hairdo: { hair: unstyled },
  worn: { anywhere: (photo, { worn, text }) => wear(photo, worn!, text) },
  flip: ofPeople((photo) => () => flip(photo)),
  remove: {
    writing: wipe,
    damage: mended,
    spots: smooth,
    creases: ironed,
    face: (photo) => resize(photo, ["face"], -1),
    waist: (photo) => resize(photo, ["waist"], -1),
    background: (photo) => moveBefore(photo, plain("#fff")),
    ...on(["photo", "people"], (photo, { phrase }) => takeAway(photo, phrase)),
    thing: (photo, { phrase, name, isBeforeGround }) =>
      isBeforeGround && hanger.test(name) ? unhung(photo, name) : takeAway(photo, phrase),
  },
  repair: { photo: mended, damage: mended },
  sharpen: { photo: sharpened },
  enlarge: { ...sized(1, "eyes", "lips"), photo: sharpened },
  blur: {
    background: blurBehind,
    // Whoever stands behind gets out of focus with all that is there.
    people: (photo, order) =>
      areBehind(order.which) ? blurBehind(photo) : anywhere(blur)(photo, order),
    // Nobody wants to be lost in their own photo.
    photo: (photo, order) => (isAlive(photo) ? blurBehind(photo) : anywhere(blur)(photo, order)),
    anywhere: anywhere(blur),
  },
  crop: {
    face: async (photo, order) => cropTo(photo, await regionFor(photo, order), 0.12),
    people: async (photo, order) => cropTo(photo, await regionFor(photo, order), 0.04),
  },
  shape: { photo: shaped },
  widen: {
    photo: (photo, { shape }) => {
      const whole = onWhite(photo);
      const room = roomAround(whole, shape);
      return () => expand(whole, room);
    },
  },
  lighter: { anywhere: tuning({ light: "more" }) },
  darker: { anywhere: tuning({ light: 0.65 }) },
  // Colours of a whole photo are pale where there are few of them.
  deeper: { photo: tuning({ colour: 1.8 }), anywhere: tuning({ light: 0.65 }) },
  paler: {
    spots: smooth,
    creases: ironed,
    photo: tuning({ colour: 0.65 }),
    anywhere: tuning({ light: "more" }),
  },
  balanced: { anywhere: anywhere(balance) },
  warmer: { anywhere: tuning({ warm: 1.08 }) },
  colder: { anywhere: tuning({ warm: 0.93 }) },
  vivid: { anywhere: tuning({ colour: 1.8 }) },
  muted: { anywhere: tuning({ colour: 0.65 }) },
  crisp: { anywhere: tuning({ contrast: 1.8 }) },
  flat: { anywhere: tuning({ contrast: 0.1 }) },
  grey: { anywhere: tuning({ colour: 0 }) },
  coloured: {
    anywhere() {
      throw new Impossible("还不会给黑白照片上色，可以说“修复照片”或“变清晰”");
    },
  },
  cinema: { anywhere: tuning({ light: 0.85, colour: 1.2, warm: 1.08, contrast: 1.35 }) },
  fresh: { anywhere: tuning({ light: 1.3, colour: 0.85, warm: 0.98 }) },
  tint: {
    background: colouredGround,
    ...on(["top", "legs", "dress"], dyedCloth),
    hair: dyedHair,
    sky: dyedSky,
    // "裙子后面的布" and "衣服下面的床单" are no things by themselves.
    thing: (photo, order) =>
      areBehind(order.which) || /.(?:下面|底下)/.test(order.phrase)
        ? colouredGround(photo, order)
        : dyedThing(photo, order),
    lips: dyedLips,
    skin: whiter,
    ...on(["face", "people"], (photo, order) => whiter(photo, { ...order, region: "skin" })),
    // "改成红色的" can only mean what lies there alone, and "白一点" whoever is there.
    photo(photo, order) {
      if (!hasPerson(photo)) return dyedThing(photo, { ...order, region: "thing" });
      return order.isMore
        ? whiter(photo, { ...order, region: "skin", name: "皮肤" })
        : refuse(order);
    },
    teeth: whiter,
  },
  style: { anywhere: anywhere(paintStyle) },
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
    ...on(["background", "people", "thing", "top", "legs", "dress"], moveTo),
  },
  quote: {
    writing: (photo, order) => {
      if (order.acts.includes("upright"))
        throw new Impossible("照片上原来的字改不成竖排，可以先“去掉文字”，再写上新的");
      return rewrite(photo, order);
    },
    anywhere: (photo, order) => () => caption(photo, order),
  },
  /** Only what is written can be. */
  upright: {},
} satisfies Record<string, Wishes>;
export type Wish = keyof typeof changes;

/** How far eyes are from a mouth; things have lines as fine as if somebody stood among them. */
function unitOn(photo: Canvas): number {
  const face = findFace(photo);
  return face ? sizeOf(face) : 0.08 * Math.max(photo.width, photo.height);
}

/** Brushes need no more dots than these on the longer side. */
const fine = 2000;

function paintStyle(photo: Canvas, { style: wanted }: Order) {
  const { look, style } = wanted!;
  const isComic = look === "anime" || look === "meadow";
  const paint = look === "wash" || look === "crayon" ? watercolour : style && styles[style];
  if (!paint && !isComic) return;
  const painted = onWhite(copyOf(photo, fine));
  if (paint) paintAround(painted, paint);
  else asDrawing(painted, unitOn(painted), 0.7);
  const whole = clearAs(photo, painted);
  const pen = photo.getContext("2d");
  pen.clearRect(0, 0, photo.width, photo.height);
  pen.drawImage(whole, 0, 0, photo.width, photo.height);
}
