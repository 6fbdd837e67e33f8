import { bringToLife, sitting } from "../../dancing/living";
import { warp } from "../../dancing/warp";
import { Impossible } from "../../refusal";
import { copyOf, type Picture } from "../../renderer/paint";
import { pixelsOf } from "../../renderer/pixels";
import { createBearing, createBlinks } from "../../talking/bearing";
import { type Features, featuresOn } from "../../talking/features";
import type { Film } from "../order";
import type { Take } from "../take";
import { createExpressions } from "./expressions";
import type { Happening } from "./happenings";
import { headsOn, withHeads } from "./heads";
import { liesAcross, photoLayers } from "./photoLayers";
import { blowing, circling, drifting, rolling, type Stir, smiling } from "./stirring";
import { createSurroundings } from "./surroundings";

/** A part of a film that shows a photo: when it begins, and whether whoever is on it speaks there. */
type Part = (begins: number, isSpeaking: boolean) => Take["living"];

/** What a face has to do, in words for whoever asked for it. */
const ofFaces: Partial<Record<Happening, string>> = {
  smile: "微笑",
  laugh: "大笑",
  blink: "眨眼",
  talk: "说话",
  nod: "点头",
  lean: "歪头",
};

/** Small proofs are made of the same picture as the film: on fewer dots no lips are found. */
const fine = 1100;

/** A photo as its film shows it, and all that can move there. */
function prepare(photo: Picture, film: Film, happenings: readonly Happening[]) {
  const scale = Math.max(1, fine / Math.max(film.width, film.height));
  const width = Math.round(film.width * scale),
    height = Math.round(film.height * scale);
  const acts = happenings.filter((name) => ofFaces[name]);
  const picture = liesAcross(photo, film)
    ? photoLayers(photo, width, height).back
    : isNear(happenings) && headsOn(photo)?.count === 1
      ? sitting(photo, { width, height, seconds: film.seconds }, nearEnough).canvas
      : withHeads(photo, { width, height }, isNear(happenings) ? nearEnough : 0);
  const found = featuresOn(picture, pixelsOf(picture));
  const features = found?.lips && found;
  demandFace(acts, features);
  const expressionAt = createExpressions(happenings, film);
  const surroundings = createSurroundings(picture, happenings, film.seconds);
  const smile = (time: number) => expressionAt(time).smile;
  const stirs: Partial<Record<Happening, () => Stir | Stir[]>> = {
    ...(features && {
      smile: () => smiling(picture, features, smile),
      laugh: () => smiling(picture, features, smile),
    }),
    hair: () => blowing(picture, features),
    clouds: () => drifting(picture, film.seconds),
    water: () => rolling(picture),
    circle: () => circling(picture, film.seconds),
  };
  return {
    picture,
    expressionAt,
    surroundings,
    draw: features && bringToLife(picture, features, surroundings?.figure),
    stirs: happenings.flatMap((name) => stirs[name]?.() ?? []),
  };
}

/** A face is at least so large, compared to the width of the film, for its smile to be seen. */
export const nearEnough = 0.075;

/** Whether something happens that is only seen on a large face. */
export const isNear = (happenings: readonly Happening[]) =>
  happenings.some((name) => name === "hair" || ofFaces[name]);

function demandFace(acts: readonly Happening[], features?: Features) {
  const missing = acts.find(
    (name) => !features?.hasTeeth || (name === "blink" && features.eyes.length === 0),
  );
  if (!missing) return;
  const why = missing === "blink" && features?.hasTeeth ? "眼睛" : "正脸";
  throw new Impossible(`照片里没有看清${why}，做不了“${ofFaces[missing]}”，请去掉这句再试`);
}

/** Whoever looks out of a photo blinks and moves throughout a film, and does what it tells. */
export function livingPhoto(
  photo: Picture,
  film: Film,
  happenings: readonly Happening[] = [],
): Part {
  const { seed, seconds } = film;
  const blinks = createBlinks(seed, seconds);
  let scene: ReturnType<typeof prepare> | undefined;
  return (begins, isSpeaking) => (_width, _height, mouth) => {
    scene ??= prepare(photo, film, happenings);
    const { picture, draw, expressionAt, stirs, surroundings } = scene;
    if (!draw && stirs.length === 0 && !surroundings) return undefined;
    const openAt = (time: number) =>
      isSpeaking && time > begins ? mouth(time - begins) : expressionAt(time).mouth.open;
    const bearing = createBearing(seed, seconds, openAt);
    return (since) => {
      const time = begins + since;
      const own = expressionAt(time),
        held = bearing(time);
      const shut = Math.max(own.shut, blinks(time));
      const { lean, nod, down, turn } = own.bearing;
      const figure =
        draw?.({
          mouth: { open: openAt(time), wide: own.mouth.wide },
          eyes: [shut, shut],
          bearing: {
            ...held,
            lean: held.lean + lean,
            nod: held.nod + nod,
            down: held.down + down,
            turn: held.turn + turn,
          },
        }) ?? copyOf(surroundings?.figure ?? picture);
      if (stirs.length > 0)
        warp(figure, (x, y) => {
          const moves = stirs.map((stir) => stir(x, y, time));
          return moves.reduce(([across, low], [x, y]) => [across + x, low + y], [0, 0]);
        });
      return surroundings?.lay(figure, time) ?? figure;
    };
  };
}
