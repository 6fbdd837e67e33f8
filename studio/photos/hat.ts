import type { Canvas } from "@napi-rs/canvas";
import { headwear } from "../clothes/headwear";
import type { Person } from "../figures/person";
import type { Mood } from "../picture/mood";
import { white } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import { ball, form, type Part } from "../renderer/sculpt";
import { type Place, placed, setAt } from "../renderer/space";
import type { Make } from "../things/making";
import { lay } from "./jacket";
import { alphaOf, frameOf, putBehind } from "./mask";
import { chinY, type Stand, sculpted } from "./stand";

/** Hats lean back so far: their rims follow a round head. */
const LEAN = 0.25;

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
    LEAN,
    0,
    size,
  );
}

function hatOf({ headwear: name, colours, seed }: Wearer, place: Place): Part[] {
  const make: Make | undefined = name && headwear[name];
  return placed(make?.({ ...colours, random: createRandom(seed) }) ?? [], place);
}
