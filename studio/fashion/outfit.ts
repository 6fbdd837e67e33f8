import type { Person } from "../figures/person";
import { type Colour, fromLight, hex, scale, white } from "../renderer/colour";
import { copyOf } from "../renderer/paint";
import { isTop } from "./cuts";
import { sewGarment } from "./garment";
import { waist } from "./hanging";
import { cutOf, patterns } from "./patterns";
import { isCovered, type Piece } from "./piece";
import type { Garment } from "./sewing/cloth";
import { sleeveLength } from "./sleeves";
import { clothesIn, type Told } from "./told";

const { shirt, trousers } = patterns;

/** As it is written for a garment. */
const written = (colour: Colour) =>
  `#${colour
    .map((light) => Math.round(255 * fromLight(Math.min(1, Math.max(0, light)))))
    .map((byte) => byte.toString(16).padStart(2, "0"))
    .join("")}`;

/** What is worn below the waist and above it; a dress is both. */
export interface Outfit {
  bottom?: Piece;
  top?: Piece;
}

/** Whether someone wears pieces that can be changed one by one, or a costume. */
export const isPieced = ({ costume }: Pick<Person, "costume">) => cutOf(costume) !== undefined;

/** What is worn below a costume, and below the waist: it goes with all that is tried on. */
const light = hex("#f2f0ec"),
  dark = hex("#39414f");

/** The clothes of a person, as a text tells of them; what it leaves open goes with the rest. */
function outfitOf({ costume, colours }: Person, text: string): Outfit {
  const main = isPieced({ costume }) ? colours.main : light;
  const told = clothesIn(text);
  const usual = cutOf(costume) ?? patterns.tee;
  const tops = told.filter(({ cut }) => isTop(cut));
  const top = tops.find(({ isOver }) => isOver) ?? tops[0] ?? { cut: usual };
  const dress = [...tops, top].find(({ cut }) => cut.kind === "dress");
  const isSuit = /^(?:suit|blazer)$/.test(costume);
  const bottom = told.find(({ cut }) => !isTop(cut)) ??
    dress ?? { cut: trousers, colour: isSuit ? main : dark };
  const inner = tops.find((one) => one !== top);
  const upper = {
    ...sewGarment(garmentOf(top, main)),
    ...(inner && { below: garmentOf(inner, light) }),
  };
  return { top: upper, bottom: bottom === top ? upper : sewGarment(garmentOf(bottom, dark)) };
}

function garmentOf(
  { cut, colour, figure, weave }: Partial<Told> & Pick<Told, "cut">,
  usual: Colour,
): Garment {
  const own = colour ?? (weave === "stripes" ? white : usual);
  const other = figure ?? (!weave || Math.max(...own) > 0.5 ? scale(own, 0.15) : white);
  return {
    ...cut,
    colour: written(own),
    second: written(other),
    ...(weave && { weave, size: 5 }),
  };
}

/** Someone in new clothes, and in their own where those leave something bare. */
export function wornBy(person: Person, text: string, worn: Outfit): Outfit {
  const { top, bottom } = outfitOf(person, text);
  // A long top would hide what is tried on below it.
  const isHidden = top && top !== bottom && worn.bottom;
  return { bottom, top: isHidden ? bodiceOf(top) : top, ...worn };
}

export const isLower = ({ kind }: Piece) => kind === "trousers" || kind === "skirt";

export function outfitWith(pieces: readonly Piece[]): Outfit {
  const top = pieces.find((piece) => !isLower(piece));
  const bottom = pieces.find(isLower) ?? (top?.kind === "dress" ? top : undefined);
  return { ...(bottom && { bottom }), ...(top && { top }) };
}

/** All that is worn, the inner pieces first. Of a dress only the half may be left that can be seen. */
export function layers({ top, bottom }: Outfit): Piece[] {
  if (top === bottom) return top ? [withShirt(top)] : [];
  const lower = bottom?.kind === "dress" ? skirtOf(bottom) : bottom;
  const pieces = top?.kind === "dress" ? [bodiceOf(top), lower] : [lower, top];
  return pieces.filter((piece) => piece !== undefined).map(withShirt);
}

const shirtBelow: Garment = { ...shirt, colour: "#f4f3f0" };

/** An open jacket is still open so many centimetres below the neck, and one that is closed up to its collar here. */
const low = 23,
  high = 6;

/** Below a jacket one wears a shirt, of which its collar or all of its front shows something. */
function withShirt(jacket: Piece): Piece {
  const { kind, picture, origin, scale, sleeves } = jacket;
  if (!sleeves) return jacket;
  const isCloth = (x: number, y: number) =>
    isCovered(picture, origin[0] + x * scale, origin[1] + y * scale);
  // Collars stand up beside the neck.
  const hasCollar = [-7, 7].some((x) => isCloth(x, 0));
  const isWarm = kind === "top" && hasCollar && sleeveLength(jacket) === 1;
  if (isCloth(0, isWarm ? high : low)) return jacket;
  const below = sewGarment(jacket.below ?? shirtBelow);
  const both = copyOf(picture);
  const pen = both.getContext("2d");
  pen.globalCompositeOperation = "destination-over";
  pen.translate(...origin);
  pen.scale(scale / below.scale, scale / below.scale);
  // Only in front: on the outside nothing of it can be seen.
  pen.rect(-8.5 * below.scale, -9 * below.scale, 17 * below.scale, 50 * below.scale);
  pen.clip();
  pen.drawImage(below.picture, -below.origin[0], -below.origin[1]);
  return { ...jacket, picture: both };
}

/** What of a top or a dress is seen above something worn below the waist. */
const bodiceOf = (piece: Piece): Piece => ({
  ...piece,
  kind: "top",
  long: Math.min(piece.long, waist + 4),
});

function skirtOf(dress: Piece): Piece {
  const { origin, scale, long, sleeves: _, half, ...rest } = dress;
  return {
    ...rest,
    kind: "skirt",
    scale,
    origin: [origin[0], origin[1] + waist * scale],
    long: long - waist,
    half: (down) => half(down + waist),
  };
}
