import type { Canvas } from "@napi-rs/canvas";
import { foregroundOn } from "../photos/foreground";
import { masked, maskOf, sharesOf } from "../photos/mask";
import { oddsOf, settle, shareOf } from "../photos/settle";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { smooth } from "../renderer/curves";
import { copyOf, type Dot, type Pen, type Picture } from "../renderer/paint";
import { createBlinks } from "../talking/bearing";
import type { Mien } from "../talking/enliven";
import type { Features } from "../talking/features";
import type { Bearing } from "../talking/sway";
import { reachOf } from "./dancers";
import { edgesOf } from "./ends";
import { swaying } from "./faces";
import { groundOf } from "./ground";
import { type Head, headOn } from "./head";
import { lay } from "./lay";
import { bringToLife, type Size, sitting } from "./living";
import { refuse } from "./order";

/** Heads turn about their neck, which is so far below the mouth. */
const NECK = 1.1;

/** A photo taken apart, so that things can happen behind and before whoever is on it. */
export type Scene = ReturnType<typeof createScene>;

/** Whoever a painted picture shows is known alone: `figure`. Faces fill at least a part of it, unless it shows all. */
export function createScene(photo: Picture, size: Size, figure?: Canvas, showsAll = false) {
  const { canvas, isWhole, features } = sitting(photo, size, showsAll ? 0 : undefined);
  const { width, height } = canvas;
  const head = features && headOn(canvas, features.place, features.hasTeeth);
  const cut = once(() => (figure && isWhole ? masked(canvas, figure) : cutOut(canvas, head)));
  const ground = once(() => groundOf(canvas, cut()));
  const reach = once(() => reachOf(cut()));
  const lids = createBlinks(7, size.seconds);
  // Who laughs on the photo goes on laughing.
  const moving = features?.lips?.isOpen ? { ...features, lips: undefined } : features;
  const shown = (picture: Canvas) => livesOf(picture, cut, moving, lids);
  const lives = shown(canvas);

  return {
    width,
    height,
    /** As wide as an upright film of this height would be, at most. */
    span: Math.min(width, 0.75 * height),
    photo: canvas,
    hasHead: head !== undefined,
    /** Whether a mouth can be moved. */
    speaks: features?.lips !== undefined,
    /** Whether both eyes can be shut. */
    blinks: features?.eyes.length === 2,
    ...lives,
    /** The same photo after it was painted over. */
    repainted(paint: (pen: Pen) => void) {
      const copy = copyOf(canvas);
      paint(copy.getContext("2d"));
      return shown(copy);
    },
    cut,
    ground,
    /** Draws the photo, and then the same as if nobody had been there. */
    clear(pen: Pen, beat: number) {
      if (beat < 1) pen.drawImage(lives.alive(beat), 0, 0);
      lay(pen, ground(), [0, 0], { alpha: smooth(0.1, 1, beat) });
    },
    /** How far whoever is on the photo reaches. */
    reach,
    /** The middle of their foot. */
    under(): Dot {
      const { left, right, foot } = reach();
      return [(left + right) / 2, foot];
    },
    /** The edges at which they are cut off: the sides, or all. */
    sides: once(() => edgesOf({ ...reach(), foot: 0 }, cut(), head)),
    edges: once(() => edgesOf(reach(), cut(), head)),
    get head() {
      return head ?? refuse();
    },
    /** Draws what goes with a head that leans and nods as one. */
    wear(pen: Pen, bearing: Bearing, draw: () => void) {
      pen.save();
      if (features) follow(pen, features, bearing);
      draw();
      pen.restore();
    },
  };
}

function cutOut(photo: Canvas, head?: Head): Canvas {
  const subject = subjectOn(photo) ?? (head && aroundHead(photo, head));
  if (!subject) throw new Impossible("照片里没有找到清晰的人物或宠物，请换一张主角突出的照片");
  return subject;
}

/** A head that hardly stands out from what is around it, by its colours. */
function aroundHead(photo: Canvas, { at, unit }: Head): Canvas {
  const small = copyOf(photo, 600);
  const scale = photo.width / small.width;
  const [x, y] = at(0, -0.7);
  const front = sharesOf(foregroundOn(photo), small);
  const guess = front.map((share, dot) => {
    const far = Math.hypot(
      (dot % small.width) * scale - x,
      Math.floor(dot / small.width) * scale - y,
    );
    return shareOf(oddsOf(share, 0.1) + oddsOf(smooth(2.4, 0.8, far / unit), 0.02));
  });
  const cover = settle(small, guess).map((share) => 255 * share);
  return masked(photo, maskOf(cover, small.width));
}

/** Moves a pen as far as a head has moved. */
function follow(pen: Pen, { place, head }: Features, { lean, aside, down }: Bearing) {
  const { width, height } = pen.canvas;
  const unit = head * place.unit;
  // As far as heads move that fill a film.
  const room = Math.min(1, (0.2 * Math.min(width, height)) / unit);
  const [x, y] = [place.x - NECK * unit * place.sin, place.y + NECK * unit * place.cos];
  pen.translate(x + aside * unit * room, y + down * unit * room);
  pen.rotate(lean * room);
  pen.translate(-x, -y);
}

/** Whoever is on a picture as they are at a beat. All that a mien leaves open is as usual. */
function livesOf(
  picture: Canvas,
  cut: () => Canvas,
  features: Features | undefined,
  blinks: (time: number) => number,
) {
  const alone = once(() => features && bringToLife(picture, features, cut())),
    inPlace = once(() => features && bringToLife(picture, features));
  const held = (beat: number, mien: Partial<Mien>): Mien => {
    const shut = blinks(beat / 2);
    const mouth = { open: 0, wide: 0 };
    return { mouth, eyes: [shut, shut], bearing: swaying(beat, 0), ...mien };
  };
  return {
    /** With all that is around them. */
    alive: (beat: number, mien: Partial<Mien> = {}): Canvas =>
      inPlace()?.(held(beat, mien)) ?? picture,
    /** Nothing around them. Where the photo cuts them off, they may end softly. */
    figure(beat: number, mien: Partial<Mien> = {}, ends?: Canvas): Canvas {
      const figure = alone()?.(held(beat, mien)) ?? copyOf(cut());
      if (ends) lay(figure.getContext("2d"), ends, [0, 0], { as: "destination-out" });
      return figure;
    },
  };
}

function once<Value>(make: () => Value): () => Value {
  let made: { value: Value } | undefined;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}
