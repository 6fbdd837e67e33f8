import type { Canvas } from "@napi-rs/canvas";
import { sew } from "../clothes/costumes";
import { headwear } from "../clothes/headwear";
import { cut } from "../dancing/apart";
import { createBody } from "../figures/body";
import { buildOf, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import type { Mood } from "../picture/mood";
import type { Light } from "../renderer/camera";
import { type Colour, lightOfByte, mix, scale, white } from "../renderer/colour";
import { blank, copyOf, curved, type Dot, straight, sweep } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { ball, form, type Part } from "../renderer/sculpt";
import { moved, type Place, placed, setAt, stretched, within } from "../renderer/space";
import type { Make } from "../things/making";
import { withSex } from "../words/identities";
import { hangHair } from "./hangHair";
import { cutOf, lay, linen, raised, tailor } from "./jacket";
import { distance } from "./joints";
import { alphaOf, extended, frameOf, maskOf } from "./mask";
import { partsOf } from "./parts";
import type { Face } from "./sight";
import { light } from "./sitter";

/** Where a sculpted head has its eyes, its mouth and its chin, in halves of its height. */
const eyeY = 0.055,
  mouthY = 0.655,
  chinY = 0.95;
/** Painted people have large heads, so their clothes are small. */
const broad = 1.38;

/** Sewn collars sit so much lower than on painted people, or they would reach above a chin. */
const LOW = 0.1;
/** A standing one would hide the chin, too. */
const STANDING = 0.3;

/** Someone on a photo who can wear other clothes. */
export interface Model {
  /** Their head with all of its hair. */
  head: Canvas;
  /** Covers what of the head is before their neck and their clothes: hair falls behind them. */
  front: Canvas;
  skin: Colour;
  /** Where the head stands on the neck. */
  chin: Dot;
  /** From the eyes to the mouth. */
  unit: number;
  lean: number;
  /** How wide the jaw is, in such units. */
  jaw: number;
  /** How many dots of the photo one unit has. */
  fine: number;
  /** Set where they are seen as papers want it, from near: their real neck and their hair are part of the head. */
  isForPapers?: true;
  /** Whether a woman's suit fits them, if that was looked at. */
  isWoman?: boolean;
}

interface Dressing {
  mood: Mood;
  headroom: number;
  person: Person;
}

/** Puts the clothes and the hat of a painted person on someone from a photo, whose head and neck are kept. */
export function dress(model: Model, width: number, height: number, dressing: Dressing): Canvas {
  const { mood } = dressing;
  const person = {
    ...dressing.person,
    age: withSex(dressing.person.age, model.isWoman),
  };
  const stand = standOf(model, width, height, dressing);
  const { canvas, clothes } = cutOf(person)
    ? wearCut(stand, person, model.isForPapers)
    : wearSewn(stand, person);
  // Clothes are as sharp as the photo.
  blurBy(canvas, Math.min(1.2, 0.45 * Math.max(0, stand.size / model.fine - 1)));
  if (model.isForPapers) canvas.getContext("2d").drawImage(stand.front, 0, 0);
  else {
    lay(canvas, stand.front, stand.zoom);
    hangHair(canvas, stand);
  }
  putHat(canvas, stand, person, clothes);
  return light(canvas, mood, true);
}

/** The head of someone, upright at their place on the picture, and how clothes are drawn below them. */
function standOf(model: Model, width: number, height: number, { mood, headroom }: Dressing) {
  const [part, line] = model.isForPapers ? [0.16, 0.42] : [0.118, 0.38 + headroom];
  const size = part * Math.min(height, width * 1.45);
  const zoom = size / (mouthY - eyeY);
  const camera = { zoom, x: width / 2, y: height * line - eyeY * zoom, distance: 16 };
  const lamps = calmed(mood.light);
  const chin: Dot = [camera.x, camera.y + chinY * zoom];
  // Scenes are bright themselves: a face in the light of a flash would lose its colours.
  const most = model.isForPapers ? 1.35 : 1;
  const dim = Math.min(most, (0.42 / lumaOf(model.skin)) ** 0.45);
  const upright = (picture: Canvas) => {
    const layer = blank(width, height);
    layer.filter = `brightness(${dim})`;
    layer.translate(...chin);
    layer.scale(size / model.unit, size / model.unit);
    layer.rotate(-model.lean);
    layer.drawImage(picture, -model.chin[0], -model.chin[1]);
    return layer.canvas;
  };
  return {
    size,
    zoom,
    chin,
    skin: scale(model.skin, dim ** 2.2),
    head: upright(model.head),
    front: upright(cut(model.head, model.front, true)),
    /** Half of how wide the neck is. */
    half: (model.isWoman === false ? 0.52 : 0.48) * model.jaw,
    draw: (parts: readonly Part[]) => render(width, height, camera, lamps, parts),
  };
}
type Stand = ReturnType<typeof standOf>;

interface Worn {
  canvas: Canvas;
  /** What hides the far side of a hat. */
  clothes: Part[];
}

/** Suits, shirts and pullovers, which are flat. */
function wearCut(
  { head, size, chin: [x, y], half, skin }: Stand,
  person: Person,
  hasNeck = false,
): Worn {
  const { width, height } = head;
  const collar: Dot = [x, y - (hasNeck ? 0.33 : 0.1) * size];
  const { behind, before } = tailor(width, height, { chin: collar, size, neck: half }, person);
  const pen = blank(width, height);
  const neck = throat(head, skin, [x, y], size, half);
  for (const layer of [behind, neck, ...(hasNeck ? [head] : []), before])
    pen.drawImage(layer, 0, 0);
  return { canvas: pen.canvas, clothes: [] };
}

/** Costumes, with skin where they leave it free. */
function wearSewn({ chin, size, zoom, half, skin, draw }: Stand, person: Person): Worn {
  const build = { ...person.build, neck: (half * size) / (0.33 * broad * zoom) };
  const clothes = clothesOf({ ...person, build }, skin);
  const canvas = draw(clothes);
  const found = bareOf(canvas, draw(clothesOf({ ...person, build }, [0, 0, 0])));
  const bare = withoutGaps(canvas, found, size);
  match(canvas, bare, shaded(skin));
  if (isCrossed(person))
    canvas.getContext("2d").drawImage(cut(linenAt(chin, size, canvas), bare, true), 0, 0);
  return { canvas, clothes };
}

/** What crosses over is open far down, and worn over linen: no photo shows the skin there. */
const isCrossed = ({ costume }: Person) => costume === "hanfu" || costume === "fairy";

function linenAt([x, y]: Dot, size: number, { width, height }: Canvas): Canvas {
  const pen = blank(width, height);
  pen.translate(x, y);
  pen.scale(size, size);
  for (const side of [1, -1]) {
    pen.scale(side, 1);
    raised(pen, 0.06 * size);
    const cloth = sweep(pen, -1, 1, scale(linen, 0.6), linen, scale(linen, 0.75));
    straight(pen, cloth)`-1.4 0.2, 0.3 1.5, 0.9 3, 0.9 6, -1.4 6`;
  }
  return pen.canvas;
}

/** Closes clothes where little skin shines through a seam, and tells where there is skin otherwise. */
function withoutGaps(canvas: Canvas, bare: Canvas, size: number): Canvas {
  const cover = alphaOf(bare.getContext("2d"));
  const { names, sizes } = partsOf(
    cover.map((share) => (share > 20 ? 255 : 0)),
    bare.width,
  );
  const isGap = sizes.map((many) => many > 0 && many < (0.6 * size) ** 2);
  const gaps = maskOf(
    Uint8Array.from(names, (name) => (isGap[name] ? 255 : 0)),
    bare.width,
  );
  const cloth = extended(cut(canvas, bare, false), [0.2, 0.08, 0.03], size).canvas;
  canvas.getContext("2d").drawImage(cut(cloth, gaps, true), 0, 0);
  return cut(bare, gaps, false);
}

function blurBy(canvas: Canvas, reach: number) {
  const sharp = copyOf(canvas);
  const pen = canvas.getContext("2d");
  pen.clearRect(0, 0, canvas.width, canvas.height);
  pen.filter = `blur(${reach}px)`;
  pen.drawImage(sharp, 0, 0);
  pen.filter = "none";
  // Nothing fades where the picture ends.
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(sharp, 0, 0);
  pen.globalCompositeOperation = "source-over";
}

function putHat(canvas: Canvas, stand: Stand, person: Person, clothes: readonly Part[]) {
  const { draw, zoom } = stand;
  const place = crownOf(stand);
  const hat = hatOf(person, place);
  if (hat.length === 0) return;
  const hidden = [...placed([skull], place), ...clothes].map(unseen);
  lay(canvas, draw([...hidden, ...hat]), zoom);
  // Its far side is seen behind the head.
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(draw(hat), 0, 0);
  pen.globalCompositeOperation = "source-over";
}

/** Heads larger than this have their hats enlarged: nobody sees more of a hat. */
const finest = 260;

/** Puts a hat on somebody who stays as they are on a photo; `figure` covers them there. */
export function putOn(
  photo: Canvas,
  figure: Canvas,
  { eyes, mouth }: Face,
  person: Pick<Person, "headwear" | "colours" | "seed">,
  { light }: Mood,
) {
  const own = distance(eyes, mouth) / (mouthY - eyeY);
  const zoom = Math.min(finest, own);
  const lean = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const side = Math.ceil(8 * zoom);
  const [x, y] = [side / 2, 0.7 * side];
  const upright = blank(side, side);
  // Others may stand close by.
  upright.rect(x - 1.2 * zoom, y - 2 * zoom, 2.4 * zoom, side);
  upright.clip();
  upright.translate(x, y);
  upright.scale(zoom / own, zoom / own);
  upright.rotate(-lean);
  upright.drawImage(figure, -eyes[0], -eyes[1]);
  const chin: Dot = [x, y + (chinY - eyeY) * zoom];
  const place = crownOf({ head: upright.canvas, chin, zoom });
  const camera = { zoom, x, y: y - eyeY * zoom, distance: 16 };
  const hat = [...placed([skull], place).map(unseen), ...hatOf(person, place)];
  const pen = photo.getContext("2d");
  pen.save();
  pen.translate(...eyes);
  pen.scale(own / zoom, own / zoom);
  pen.rotate(lean);
  pen.shadowColor = "rgba(30,10,5,0.4)";
  pen.shadowBlur = 0.15 * own;
  pen.drawImage(render(side, side, camera, calmed(light), hat), -x, -y);
  pen.restore();
}

const unseen = (part: Part): Part => ({ ...part, unseen: true });

/** Where a painted head would have to be to have its crown where a real one has it, and as wide. */
function crownOf({ head, chin, zoom }: Pick<Stand, "head" | "chin" | "zoom">): Place {
  const { left, right, top } = frameOf(
    alphaOf(head.getContext("2d")).subarray(0, head.width * Math.round(chin[1] - 1.35 * zoom)),
    head.width,
    128,
  );
  const high = (top - chin[1]) / zoom + chinY;
  const size = Math.min(1.3, Math.max((chinY - high) / 2, (right - left) / (1.8 * zoom)));
  return setAt(
    [((left + right) / 2 - chin[0]) / zoom, Math.max(-0.1, high + size * 1.2), 0],
    0,
    0,
    0,
    size,
  );
}

const lumaOf = ([red, green, blue]: Colour) => 0.3 * red + 0.6 * green + 0.1 * blue;

/** Lamps without colours: the light of the scene falls on the face and on the clothes alike. */
function calmed({ key, rim, ...colours }: Light): Light {
  const grey = (colour: Colour, part: number) => {
    const even = lumaOf(colour);
    return mix(colour, [even, even, even], part);
  };
  return {
    key,
    rim,
    keyColour: grey(colours.keyColour, 0.8),
    sky: grey(colours.sky, 0.8),
    ground: grey(colours.ground, 0.8),
    rimColour: scale(grey(colours.rimColour, 0.8), 0.25),
  };
}

/** Covers the skin that clothes leave free: what is black where the skin is. */
function bareOf(lit: Canvas, dark: Canvas): Canvas {
  const { width, height } = lit;
  const [one, other] = [lit, dark].map(
    (canvas) => canvas.getContext("2d").getImageData(0, 0, width, height).data,
  ) as [Uint8ClampedArray, Uint8ClampedArray];
  const sum = (data: Uint8ClampedArray, at: number) => data[at]! + data[at + 1]! + data[at + 2]!;
  const cover = new Uint8Array(width * height).map((_, dot) => {
    const at = 4 * dot;
    if (one[at + 3]! < 8) return 0;
    const all = sum(one, at) + 1;
    return Math.max(0, Math.min(255, 320 * (1 - sum(other, at) / all) - 20));
  });
  return maskOf(cover, width);
}

/** A neck below a head. */
function throat({ width, height }: Canvas, skin: Colour, [x, y]: Dot, size: number, half: number) {
  const pen = blank(width, height);
  pen.translate(x, y);
  pen.scale(size, size);
  pen.filter = `blur(${0.012 * size}px)`;
  const [n, wide] = [half, half + 0.3];
  const tones = [0.45, 1, 1.15, 1.05, 0.55].map((part) => scale(skin, part));
  curved(
    pen,
    sweep(pen, -n, n, ...tones),
  )`${-0.7 * n} -0.6, ${0.7 * n} -0.6, ${n - 0.04} -0.1, ${n} 0.5, ${wide} 1.1, 0 2, ${-wide} 1.1, ${-n} 0.5, ${0.04 - n} -0.1`;
  return pen.canvas;
}

/** In the shade skin is warmer. */
const shaded = ([red, green, blue]: Colour): Colour => [0.82 * red, 0.74 * green, 0.69 * blue];

/** Gives painted skin the colour of a face, which lies in more light. */
function match(canvas: Canvas, bare: Canvas, cheek: Colour) {
  const cover = alphaOf(bare.getContext("2d"));
  const { data } = canvas.getContext("2d").getImageData(0, 0, canvas.width, canvas.height);
  const sums = [0, 0, 0, 0];
  for (const [dot, share] of cover.entries())
    if (share > 200) {
      for (const part of [0, 1, 2]) sums[part]! += lightOfByte[data[4 * dot + part]!]!;
      sums[3]!++;
    }
  const gain = cheek
    .map((light, part) => (light * sums[3]!) / Math.max(0.01, sums[part]!))
    .map((part) => part ** 0.43);
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  for (const [dot, share] of cover.entries())
    if (share > 0)
      for (const part of [0, 1, 2])
        image.data[4 * dot + part]! *= 1 + (share / 255) * (gain[part]! - 1);
  pen.putImageData(image, 0, 0);
}

const skull = form(ball([0, 0.05, -0.1], [0.88, 1.1, 0.96]), { colour: white });

function clothesOf(person: Person, skin: Colour): Part[] {
  const { costume, colours, seed } = person;
  const body = createBody(buildOf(person), poses.front());
  const [x = 0, y = 0, z = 0] = body.head.slice(9);
  const parts = sew(costume, {
    body,
    colours: { ...quiet(colours), skin },
    random: createRandom(seed + 1),
    detail: 900,
    shows: "bust",
    paint: (name, draw) => draw(createRandom(seed + name.length)),
  });
  const grown = within(moved(0, chinY), within(stretched(broad, broad, broad), moved(0, -chinY)));
  return placed(parts, within(grown, moved(-x, (costume === "qipao" ? STANDING : LOW) - y, -z)));
}

/** Beside a real face loud cloth looks like paper. Its figures are woven in a shade of its own. */
function quiet(colours: Person["colours"]): Person["colours"] {
  const faded = (colour: Colour): Colour => {
    const even = lumaOf(colour);
    return mix(colour, [even, even, even], 0.3);
  };
  const main = faded(colours.main);
  const [second, accent] = [colours.second, colours.accent].map((other) =>
    mix(main, faded(other), 0.45),
  ) as [Colour, Colour];
  return { ...colours, main, second, accent };
}

function hatOf(
  { headwear: name, colours, seed }: Pick<Person, "headwear" | "colours" | "seed">,
  place: Place,
): Part[] {
  const make: Make | undefined = name && headwear[name];
  return placed(make?.({ ...colours, random: createRandom(seed) }) ?? [], place);
}
