import type { CostumeName } from "../clothes/costumes";
import type { Person } from "../figures/person";
import { type Colour, fromLight } from "../renderer/colour";
import { copyOf } from "../renderer/paint";
import type { TopCut } from "./cuts";
import { type Garment, sewGarment } from "./garment";
import { waist } from "./hanging";
import { cutCalled, patterns } from "./patterns";
import { isCovered, type Piece } from "./piece";

const { tee, shirt, knit, hoodie, blazer, trousers, dress } = patterns;

/** As it is written for a garment. */
const written = (colour: Colour) =>
  `#${colour
    .map((light) => Math.round(255 * fromLight(Math.min(1, Math.max(0, light)))))
    .map((byte) => byte.toString(16).padStart(2, "0"))
    .join("")}`;

type Dyes = Record<"main" | "second" | "accent", string>;
type Wardrobe = (dyes: Dyes) => Garment[];

const over =
  (top: TopCut): Wardrobe =>
  ({ main, second }) => [
    { ...top, colour: main },
    { ...trousers, colour: second },
  ];

const suit: Wardrobe = ({ main }) => [
  { ...blazer, colour: main },
  { ...trousers, colour: main, detail: "crease" },
];

/** What is worn today can be taken off piece by piece. */
const outfits: Partial<Record<CostumeName, Wardrobe>> = {
  tee: over(tee),
  shirt: over(shirt),
  knit: over(knit),
  hoodie: over(hoodie),
  sport: over({ ...tee, neck: "straps", sleeve: 0 }),
  coat: over({ ...blazer, length: 78, hem: 25 }),
  blazer: suit,
  suit,
  dress: ({ main, accent }) => [
    { ...dress, colour: main, second: accent, weave: "flowers", size: 6, belt: true },
  ],
};

const { white, navy } = { white: "#f2f0ec", navy: "#39414f" };

/** What is worn below the waist and above it; a dress is both. */
export interface Outfit {
  bottom?: Piece;
  top?: Piece;
}

/** Whether someone wears pieces that can be changed one by one, or a costume. */
export const isPieced = ({ costume }: Person) => outfits[costume] !== undefined;

/** The clothes of a person, cut as their names tell; whoever takes off a costume has something plain below it. */
export function outfitOf({ costume, colours }: Person, names: readonly string[]): Outfit {
  const { main, second, accent } = colours;
  const dyes = { main: written(main), second: written(second), accent: written(accent) };
  const own = outfits[costume]?.(dyes) ?? over(tee)({ main: white, second: navy, accent: navy });
  const cuts = names.flatMap((name) => cutCalled(name) ?? []);
  return outfitWith(
    own.map(({ colour, second, ...cut }) => {
      const told = cuts.find(({ kind }) => kind === cut.kind);
      return sewGarment({ ...(told ?? cut), colour, ...(second && { second }) });
    }),
  );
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

const shirtBelow: Garment = { ...shirt, sleeve: 0, colour: "#f4f3f0" };

/** Below an open jacket one wears a shirt. */
function withShirt(jacket: Piece): Piece {
  const { picture, origin, scale, sleeves } = jacket;
  const isOpen = sleeves && !isCovered(picture, origin[0], origin[1] + 23 * scale);
  if (!isOpen) return jacket;
  const below = sewGarment(shirtBelow);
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
export const bodiceOf = (piece: Piece): Piece => ({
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
