import type { Canvas } from "@napi-rs/canvas";
import { headwear } from "../clothes/headwear";
import type { Person } from "../figures/person";
import type { Mood } from "../picture/mood";
import { white } from "../renderer/colour";
import { blank } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { ball, form, type Part } from "../renderer/sculpt";
import { type Place, placed, setAt } from "../renderer/space";
import type { Make } from "../things/making";
import { lay } from "./jacket";
import { distance } from "./joints";
import { alphaOf, frameOf, putBehind } from "./mask";
import type { Face } from "./sight";
import { chinY, type Stand, sculpted, standingHead } from "./stand";

type Wearer = Pick<Person, "headwear" | "colours" | "seed">;

/** Puts a hat on someone who wears clothes of such parts, which hide its far side. */
export function putHat(
  canvas: Canvas,
  stand: Stand,
  person: Wearer,
  mood: Mood,
  clothes: readonly Part[],
) {
  const place = crownOf(stand);
  const hat = hatOf(person, place);
  if (hat.length === 0) return;
  const hidden = [...placed([skull], place), ...clothes].map(unseen);
  lay(canvas, sculpted(canvas, stand, mood, [...hidden, ...hat]), stand.zoom);
  // Its far side is seen behind the head.
  putBehind(canvas, sculpted(canvas, stand, mood, hat));
}

/** Heads larger than this have their hats enlarged: nobody sees more of a hat. */
const finest = 260;

/** Puts a hat on somebody who stays as they are on a photo; `figure` covers them there. */
export function putOn(
  photo: Canvas,
  figure: Canvas,
  { eyes, mouth }: Face,
  person: Wearer,
  mood: Mood,
) {
  const { zoom: own } = standingHead(distance(eyes, mouth), 0, 0);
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
  const stand = standingHead((distance(eyes, mouth) * zoom) / own, x, y);
  const place = crownOf({ ...stand, head: upright.canvas });
  const hat = [...placed([skull], place).map(unseen), ...hatOf(person, place)];
  const pen = photo.getContext("2d");
  pen.save();
  pen.translate(...eyes);
  pen.scale(own / zoom, own / zoom);
  pen.rotate(lean);
  pen.shadowColor = "rgba(30,10,5,0.4)";
  pen.shadowBlur = 0.15 * own;
  pen.drawImage(sculpted(upright.canvas, stand, mood, hat), -x, -y);
  pen.restore();
}

const unseen = (part: Part): Part => ({ ...part, unseen: true });

const skull = form(ball([0, 0.05, -0.1], [0.88, 1.1, 0.96]), { colour: white });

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

function hatOf({ headwear: name, colours, seed }: Wearer, place: Place): Part[] {
  const make: Make | undefined = name && headwear[name];
  return placed(make?.({ ...colours, random: createRandom(seed) }) ?? [], place);
}
