import { createCanvas } from "@napi-rs/canvas";
import { houses } from "../places/houses";
import { namesOf } from "../places/land";
import { isWhole, settingOf } from "../places/settings";
import { lights } from "../places/skies";
import { trees } from "../places/trees";
import { onPicture } from "../renderer/camera";
import { range } from "../renderer/curves";
import { createRandom } from "../renderer/random";
import type { Part } from "../renderer/sculpt";
import { type Size, survey } from "../renderer/sight";
import { holdOf } from "../things/holding";
import { train } from "../things/sorts";
import { great, isFurniture, isVehicle } from "../things/things";
import type { Telling, Word } from "../words/readWish";
import type { Brief } from "./brief";
import { isAboard } from "./doing";
import { moodOf } from "./mood";
import { type Frame, type Layout, layOut } from "./staging";
import { isClose, type Subject } from "./subject";

/** Everything is tried on a picture of this height. */
const HIGH = 100;

/** What is smaller, or hidden for the most part, nobody would find; a part of a landscape has to be larger. */
const LEAST = 0.0016,
  LEAST_LAND = 0.008,
  /** Of so much of a landscape people may hide the rest. */
  PLENTY = 0.1,
  MOST_HIDDEN = 0.45,
  MOST_OF_SEAT = 0.85,
  /** Who is at a place stands before it. */
  MOST_OF_PLACE = 0.7,
  MOST_ON_BACK = 0.94,
  /** Less of a face is behind a cup or a hand, and hardly anything of its eyes. */
  MOST_OF_FACE = 0.34,
  MOST_OF_EYES = 0.12,
  MOST_CUT = 0.1;

/** What one looks for wherever it is named. */
const sights = new Set<string>([...namesOf(lights), ...namesOf(houses), ...namesOf(trees)]);

type View = ReturnType<typeof survey>;

/**
 * The word of a wish that its picture would have, but so that nobody sees it: hidden, cut off, or smaller than
 * `least`, in parts of the picture.
 */
export function hiddenOn(
  brief: Brief,
  { words }: Telling,
  width: number,
  height: number,
  least = LEAST,
): Word | undefined {
  const { subject, setting } = brief;
  if (subject.kind === "room") return undefined;
  const wide = Math.round((width * HIGH) / height);
  const frame = { brief, mood: moodOf(brief), width: wide, height: HIGH };
  const layout = subject.kind === "view" ? undefined : layOut(frame, subject);
  const view = layout && survey(wide, HIGH, layout.camera, layout.parts);
  const land = setting === "room" ? undefined : landOn(frame, view);
  const told = words.filter(({ part, isDenied }) => !/like|of/.test(part) && !isDenied);
  const isHidden = (word: Word) =>
    (view && isUnfound(word, subject, view, least)) || (land && isOutOfSight(word, brief, land));
  // Of who turns away one sees no face.
  const isAway = subject.kind === "person" && subject.isAway;
  const inTheWay = layout && view && !isAway ? beforeFaces(layout, view) : undefined;
  return (
    told.find(isHidden) ??
    told.find(({ draws: { thing, animal = thing } }) => animal && inTheWay?.includes(animal)) ??
    (inTheWay || isCutOff(brief, view) ? told.find(({ kind }) => kind === "person") : undefined)
  );
}

/** Whether nobody would find the thing or the animal that a word names. */
function isUnfound(
  { kind, part, draws: { thing: own, animal } }: Word,
  subject: Subject,
  { sizes }: View,
  least: number,
): boolean {
  const figure = subject.kind === "person" ? subject : undefined;
  // Nobody misses the tools of a trade.
  const thing = kind === "person" ? undefined : own;
  if (thing && figure?.inside === thing) return false;
  // Of a sofa on which all of them sit one sees little, as of a satchel, and knows it.
  const isWorn = figure && /wear|sling/.test(figure.pose) && figure.holds === thing;
  const isOnBack = thing && (isWorn || holdOf(thing).grip === "back");
  // Whoever sits in a car leans on their satchel.
  if (isOnBack && figure && isAboard(figure)) return false;
  const isRidden = thing && figure?.near === thing && isVehicle(thing);
  const isBehind =
    part === "where" || kind === "place" || isFurniture(thing) || isOnBack || isRidden;
  const hidden = isWorn ? MOST_ON_BACK : isBehind && (figure || thing) ? MOST_OF_SEAT : MOST_HIDDEN;
  const isLarge = isFurniture(thing) || great.test(thing ?? "");
  // A train runs out of the picture.
  const cut =
    kind === "place" || train.test(thing ?? "")
      ? 0.6
      : isLarge
        ? 0.5
        : part === "where"
          ? 0.3
          : MOST_CUT;
  // What someone holds out is looked at, however small.
  const isHeld =
    figure && [figure, ...(figure.acts ?? [])].some((one) => [one.holds, one.also].includes(thing));
  if (isLost(sizes.get(thing ?? ""), isHeld ? least / 2 : least, hidden, cut)) return true;
  // Of whoever is seen from near the picture ends above the feet, and so it does of their animals.
  const isNear = figure
    ? figure.shot === "half"
    : subject.kind === "animal" && isClose(subject.shot ?? "full");
  const size = sizes.get(animal ?? "");
  return isNear ? isLost(size, least, 0.75, 0.6) : isLost(size, least, hidden);
}

const isLost = (
  size: Size | undefined,
  least: number,
  hidden = MOST_HIDDEN,
  cut = MOST_CUT,
): boolean =>
  size !== undefined &&
  (size.seen < least || size.seen < size.whole * (1 - hidden) || size.cut > size.whole * cut);

/** Whether nothing is seen of the landscape that a word names, though there is something to look at. */
function isOutOfSight(
  { kind, draws: { land: parts = [] } }: Word,
  { subject, setting }: Brief,
  land: ReadonlyMap<string, Size>,
): boolean {
  const painted = parts.filter((name) => land.has(name));
  // Before a sheet of paper nobody looks for the orchard that the fruit is from.
  if (painted.length === 0)
    return parts.some((name) => (isWhole(setting) ? name in lights : sights.has(name)));
  const hidden = kind === "place" && subject.kind === "person" ? MOST_OF_PLACE : MOST_HIDDEN;
  return painted.every((name) => {
    const size = land.get(name);
    // Boats are small where there is much water.
    return (
      size && size.seen < PLENTY && isLost(size, name === "boats" ? LEAST / 3 : LEAST_LAND, hidden)
    );
  });
}

/** Someone who is to be seen whole isn't. */
const isCutOff = ({ subject }: Brief, view?: View) =>
  subject.kind === "person" &&
  /full|far/.test(subject.shot) &&
  [subject.person, ...(subject.beside ?? [])].some((_, index) => {
    const { cut = 0, whole = 1 } = view?.sizes.get(`${index}`) ?? {};
    return cut > whole * MOST_CUT;
  });

/** What is before the first face of which one sees too little. */
function beforeFaces({ camera, faces }: Layout, { at }: View) {
  for (const { at: middle, size, of } of faces) {
    const reach = Math.max(1, Math.round(camera.zoom * size * 0.6));
    const [x, y] = onPicture(camera, middle).map(Math.round) as [number, number];
    const across = range(2 * reach + 1).map((dot) => dot - reach);
    // A face is round.
    const dots = across.flatMap((down) =>
      across
        .filter((aside) => Math.hypot(aside, down) <= reach + 0.5)
        .map((aside) => at(x + aside, y + down)),
    );
    const isBefore = (part?: Part) => part !== undefined && part.of !== of;
    const others = dots.filter(isBefore);
    // They are in the middle of the upper half.
    const eyes = dots.slice(dots.length * 0.2, dots.length * 0.5);
    if (
      others.length > dots.length * MOST_OF_FACE ||
      eyes.filter(isBefore).length > eyes.length * MOST_OF_EYES
    )
      return others.map((part) => part?.of);
  }
  return undefined;
}

/** What one sees of each part of a landscape that words can name, with the subject before it. */
function landOn({ brief, mood, width, height }: Frame, view?: View) {
  const sizes = new Map<string, Size>();
  const pen = createCanvas(width, height).getContext("2d");
  pen.lineCap = pen.lineJoin = "round";
  pen.scale(height, height);
  const dots = width * height;
  const { rim = 0 } = brief;
  const read = () => pen.getImageData(0, 0, width, height).data;
  const watch = (name: string, draw: () => void) => {
    const before = read();
    draw();
    const after = read();
    const { seen = 0, cut = 0, whole = 0 } = sizes.get(name) ?? {};
    const size = { seen, cut, whole };
    for (let dot = 0; dot < dots; dot++) {
      const change = [0, 1, 2].map((part) =>
        Math.abs(after[dot * 4 + part]! - before[dot * 4 + part]!),
      );
      if (Math.max(...change) < 12) continue;
      size.whole += 1 / dots;
      const x = dot % width;
      const isOnRim = Math.min(x, width - x) < rim * width;
      if (!isOnRim && !view?.at(x, Math.floor(dot / width))) size.seen += 1 / dots;
    }
    sizes.set(name, size);
  };
  const { paints, ground, seed } = brief;
  const scene = { pen, wide: width / height, mood, random: createRandom(seed), paints, ground };
  settingOf(brief, !view).back({ ...scene, isOpen: !view, watch });
  return sizes;
}
