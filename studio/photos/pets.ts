import type { Dot, Picture } from "../renderer/paint";
import { distance } from "./joints";
import { once } from "./once";
import learned from "./petMarks.json";
import { type Box, thingNetwork, thingOn } from "./things";

/** The face of a cat or a dog on a photo. */
export interface PetFace {
  /** The one on the left first, as the face is held. */
  eyes: readonly [Dot, Dot];
  /** The middle of the line of the mouth. */
  mouth: Dot;
}

/** What the network thinks half-way is enough to tell a nose from an ear. */
const seeParts = thingNetwork("FeatureExtractor/MobilenetV2/expanded_conv_12/add");

/** So many dots in a row, with so many numbers for each. */
const ROW = 19,
  DEPTH = 96;
const STEP = seeParts.size / ROW;

/**
 * How much each number of a dot and of those around it speaks for the left eye, the right one and the nose:
 * fitted to photos of cats and dogs, and to painted ones, by least squares.
 */
const parts = learned.weights.map((text, part) => ({
  weights: Int8Array.from(Buffer.from(text, "base64")),
  floor: learned.floor[part]!,
}));

/** A square of a photo, which may stand aslant. */
interface View {
  x: number;
  y: number;
  size: number;
  turn: number;
}

interface Seen {
  eyes: readonly [Dot, Dot];
  nose: Dot;
  /** How clear it is: about 1.5, or less than a half where there is none. */
  sure: number;
}

/** Two looks together are so sure of a face, and each later one so much. */
const SURE = 0.8,
  LEAST = 0.72;

/** How large its squares are, compared to the animal, and how they are turned. */
const searches = [
  [1.3, 0],
  [0.75, 0],
  [0.42, 0],
  [1, -0.8, 0.8],
] as const;

/** How far mouths are below noses, compared to how far the eyes are apart. */
const mouths: Record<string, number | undefined> = { 猫: 0.2, 狗: 0.38 };

/** The clearest face of a cat or a dog on a photo. */
export const findPet = once((photo): PetFace | undefined => {
  const thing = thingOn(photo);
  const below = thing && mouths[thing.name];
  if (!below) return undefined;
  for (const [part, ...turns] of searches) {
    const views = turns.flatMap((turn) => viewsOf(photo, thing.box, part, turn));
    const faces = views.flatMap((view) => look(photo, view) ?? []);
    const [best] = faces.sort((one, other) => other.sure - one.sure);
    const face = best && look(photo, near(best));
    if (!face || best.sure + face.sure < 2 * SURE) continue;
    const steady = steadied(photo, face);
    if (!steady) continue;
    const { eyes, nose } = steady;
    const [[x, y], [otherX, otherY]] = eyes;
    return { eyes, mouth: [nose[0] - (otherY - y) * below, nose[1] + (otherX - x) * below] };
  }
  return undefined;
});

/**
 * From the right distance a face is clearer; where it is clearest it is seen at the mean of its places. What is no
 * face, or looks aside, is somewhere else at each look.
 */
function steadied(photo: Picture, first: Seen): Pick<Seen, "eyes" | "nose"> | undefined {
  const seen = [first];
  for (let round = 0; round < 3; round++) {
    const next = look(photo, near(seen.at(-1)!));
    if (!next) return undefined;
    seen.push(next);
  }
  const most = Math.max(...seen.map(({ sure }) => sure));
  const clear = seen.filter(({ sure }) => sure > 0.9 * most);
  const mean = (dots: Dot[]) =>
    dots.reduce<Dot>(([x, y], dot) => [x + dot[0] / dots.length, y + dot[1] / dots.length], [0, 0]);
  const eye = (side: 0 | 1) => mean(clear.map(({ eyes }) => eyes[side]));
  const [one, other, nose] = [eye(0), eye(1), mean(clear.map((face) => face.nose))];
  const far = 0.35 * distance(one, other);
  const isSteady = seen
    .slice(-2)
    .every(
      ({ eyes, sure }) =>
        sure > LEAST && distance(eyes[0], one) < far && distance(eyes[1], other) < far,
    );
  return isSteady && isBetween(nose, one, other) ? { eyes: [one, other], nose } : undefined;
}

/** A nose that is found below one eye is a fold of the neck, or the animal looks aside. */
function isBetween([x, y]: Dot, [left, top]: Dot, [right, foot]: Dot): boolean {
  const [across, down] = [right - left, foot - top];
  const along = ((x - left) * across + (y - top) * down) / (across ** 2 + down ** 2);
  return Math.abs(along - 0.5) < FARTHEST_ASIDE;
}

/** Squares around an animal, each overlapping the next. Boxes leave out many a head. */
function viewsOf(
  { width, height }: Picture,
  [left, top, right, foot]: Box,
  part: number,
  turn: number,
): View[] {
  const size = part * Math.max((right - left) * width, (foot - top) * height);
  const places = (from: number, to: number, most: number) => {
    const room = 0.4 * (to - from);
    const start = Math.max(0, from - room) * most,
      long = Math.min(1, to + room) * most - start;
    const count = Math.max(1, Math.ceil((2 * long) / size) - 1);
    return Array.from({ length: count }, (_, at) => start + ((at + 1) * long) / (count + 1));
  };
  return places(top, foot, height).flatMap((y) =>
    places(left, right, width).map((x) => ({ x, y, size, turn })),
  );
}

/** How far a nose is from the middle between the eyes, which are 1 apart. */
const FARTHEST_ASIDE = 0.3;

/** No head leans farther to a side, in radians. */
const FARTHEST = 1.1;

const leanOf = ([one, other]: Seen["eyes"]) => Math.atan2(other[1] - one[1], other[0] - one[0]);

/** The face upright, and as large as those that were learned from. */
function near({ eyes: [one, other], nose }: Seen): View {
  const apart = Math.hypot(other[0] - one[0], other[1] - one[1]);
  return {
    x: (one[0] + other[0] + nose[0]) / 3,
    y: (one[1] + other[1] + nose[1]) / 3,
    size: 4.2 * apart,
    turn: leanOf([one, other]),
  };
}

function look(photo: Picture, { x, y, size, turn }: View): Seen | undefined {
  const middle = seeParts.size / 2,
    scale = seeParts.size / size;
  const [thoughts] = seeParts.look((pen) => {
    pen.translate(middle, middle);
    pen.scale(scale, scale);
    pen.rotate(-turn);
    pen.drawImage(photo, -x, -y);
  });
  const face = bestOf(parts.map((part) => peaksOf(likelyPlaces(thoughts!, part))));
  if (!face) return undefined;
  const onPhoto = ([across, down]: Dot): Dot => {
    const a = (across - middle) / scale,
      b = (down - middle) / scale;
    return [
      x + a * Math.cos(turn) - b * Math.sin(turn),
      y + b * Math.cos(turn) + a * Math.sin(turn),
    ];
  };
  const [one, other, nose] = face;
  const eyes = [onPhoto(one.place), onPhoto(other.place)] as const;
  if (Math.abs(leanOf(eyes)) > FARTHEST) return undefined;
  return {
    eyes,
    nose: onPhoto(nose.place),
    sure: one.sure + other.sure + nose.sure,
  };
}

/** How likely a part of a face is at each dot. */
function likelyPlaces(thoughts: Float32Array, { weights, floor }: (typeof parts)[number]) {
  const likely = new Float32Array(ROW * ROW).fill(floor);
  for (let dot = 0; dot < ROW * ROW; dot++) {
    const sums = new Float32Array(9);
    for (let depth = 0; depth < DEPTH; depth++) {
      const thought = Math.max(-3, Math.min(3, thoughts[depth * ROW * ROW + dot]! / 10));
      for (let way = 0; way < 9; way++) sums[way]! += thought * weights[way * DEPTH + depth]!;
    }
    // What a dot says of itself and of those around it.
    for (let way = 0; way < 9; way++) {
      const column = (dot % ROW) + 1 - (way % 3),
        row = Math.floor(dot / ROW) + 1 - Math.floor(way / 3);
      if (column < 0 || row < 0 || column >= ROW || row >= ROW) continue;
      likely[row * ROW + column]! += sums[way]! * learned.unit;
    }
  }
  return likely;
}

interface Peak {
  place: Dot;
  sure: number;
}

/** The likeliest places, except at the very edge. */
function peaksOf(likely: Float32Array): Peak[] {
  const peaks: Peak[] = [];
  for (let row = 1; row < ROW - 1; row++)
    for (let column = 1; column < ROW - 1; column++) {
      const sure = likely[row * ROW + column]!;
      let [x, y, sum, most] = [0, 0, 0, 0];
      for (let down = row - 1; down <= row + 1; down++)
        for (let across = column - 1; across <= column + 1; across++) {
          const share = Math.max(0, likely[down * ROW + across]!);
          x += share * (across + 0.5);
          y += share * (down + 0.5);
          sum += share;
          most = Math.max(most, share);
        }
      if (sure > 0.1 && sure === most)
        peaks.push({ place: [(x / sum) * STEP, (y / sum) * STEP], sure });
    }
  return peaks.sort((one, other) => other.sure - one.sure).slice(0, 5);
}

/** Two eyes with a nose below them. */
function bestOf([lefts = [], rights = [], noses = []]: Peak[][]) {
  let best: readonly [Peak, Peak, Peak] | undefined,
    most = 0;
  for (const one of lefts)
    for (const other of rights)
      for (const nose of noses) {
        const sure = one.sure + other.sure + nose.sure;
        if (sure > most && isFace(one.place, other.place, nose.place))
          [best, most] = [[one, other, nose], sure];
      }
  return best;
}

function isFace(one: Dot, other: Dot, nose: Dot): boolean {
  const across = other[0] - one[0],
    down = other[1] - one[1];
  const apart = Math.hypot(across, down);
  const x = nose[0] - (one[0] + other[0]) / 2,
    y = nose[1] - (one[1] + other[1]) / 2;
  const aside = (x * across + y * down) / apart ** 2,
    below = (y * across - x * down) / apart ** 2;
  return (
    across > 2 * STEP &&
    Math.abs(down) < across &&
    Math.abs(aside) < 0.6 &&
    below > 0.3 &&
    below < 1.6
  );
}
