import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { frameOf, maskOf, sharesOf } from "./mask";
import { meansOf } from "./means";
import { partsOf } from "./parts";
import { strangeIn } from "./strange";

/**
 * Covers what a look lacks of someone's body: what lies well inside of that is theirs, however it is dressed.
 * Where nothing is lost, the look keeps its fine edge.
 */
export function lostOf(look: Canvas, body: Canvas, small: Canvas): Canvas {
  const { width, height } = small;
  const reach = Math.round(Math.max(width, height) / 50);
  const seen = sharesOf(look, small),
    own = sharesOf(body, small);
  const inner = meansOf(own, width, height, reach);
  const { names, sizes } = partsOf(
    new Uint8Array(seen.map((share, dot) => (share < 0.5 && inner[dot]! > 0.9 ? 255 : 0))),
    width,
  );
  const weights = sizes.map(() => 0);
  for (const [dot, name] of names.entries()) weights[name]! += 0.1 + seen[dot]!;
  // What a look hardly sees at all is a gap if it is small, such as between an arm and hair, or looks like ground.
  const least = 0.0055 * own.reduce((sum, share) => sum + share, 0);
  const strange = strangeIn(small, names, sizes, (dot) => seen[dot]! < 0.1 && own[dot]! < 0.1);
  const isPart = weights.map(
    (weight, name) => weight > least && (strange[name]! > 0.5 || weight > 0.35 * sizes[name]!),
  );
  const isLost = new Float32Array(names.map((name) => (name && isPart[name] ? 1 : 0)));
  // Patterned clothes are known in patches.
  const even = meansOf(own, width, height, reach / 2);
  const beside = meansOf(isLost, width, height, 6 * reach);
  return maskOf(
    even.map((share, dot) => (beside[dot]! > 0 ? 255 * smooth(0.4, 0.7, share) : 0)),
    width,
  );
}

/** Covers an arm or a leg that a look lacks as a whole: what is long, thin and has somebody's colours. */
export function limbOf(small: Canvas, own: Float32Array, seen: Float32Array): Canvas {
  const { width, height } = small;
  const { names, sizes } = partsOf(
    new Uint8Array(own.map((share, dot) => (share > 0.6 && seen[dot]! < 0.3 ? 255 : 0))),
    width,
  );
  const size = Math.max(...sizes);
  const name = sizes.indexOf(size);
  const limb = new Float32Array(names.map((one) => (one === name && name > 0 ? 1 : 0)));
  const { left, right, top, foot } = frameOf(limb, width, 0.5);
  const isLimb =
    size > 0.015 * own.filter((share) => share > 0.8).length &&
    (right - left) ** 2 + (foot - top) ** 2 > 5 * size &&
    strangeIn(small, names, sizes, (dot) => seen[dot]! > 0.9)[name]! < 0.5;
  const near = meansOf(limb, width, height, Math.round(width / 100));
  return maskOf(
    own.map((share, dot) => (isLimb && near[dot]! > 0 ? 255 * smooth(0.4, 0.7, share) : 0)),
    width,
  );
}

/** One cover with another added. */
export function joined(cover: Canvas, other: Canvas): Canvas {
  const both = copyOf(cover);
  both.getContext("2d").drawImage(other, 0, 0, both.width, both.height);
  return both;
}
