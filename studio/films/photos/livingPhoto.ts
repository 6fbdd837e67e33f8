import { bringToLife, sitting } from "../../dancing/living";
import { Impossible } from "../../refusal";
import { copyOf, type Picture } from "../../renderer/paint";
import { pixelsOf } from "../../renderer/pixels";
import { createBearing, createBlinks } from "../../talking/bearing";
import { type Features, featuresOn } from "../../talking/features";
import type { Film } from "../order";
import type { Take } from "../take";
import { createExpressions, isOfHead } from "./expressions";
import { type Happening, isOfFace, lineIn, namesIn, phrases, type Told } from "./happenings";
import { headsOn } from "./heads";
import { framed, liesAcross } from "./photoLayers";
import { blowing, drifting, rolling, type Stir, swaying } from "./stirring";
import { createSurroundings } from "./surroundings";

/** A part of a film that shows a photo: when it begins, and whether whoever is on it speaks there. */
type Part = (begins: number, isSpeaking: boolean) => Take["living"];

/** Small proofs are made of the same picture as the film: on fewer dots no lips are found. */
export function fineSize({ width, height }: Film) {
  const scale = Math.max(1, 1100 / Math.max(width, height));
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}

/** A photo as its film shows it, and all that can move there. */
function prepare(photo: Picture, film: Film, script: readonly Told[], speaks: boolean) {
  const happenings = namesIn(script);
  const near = nearFor(happenings);
  const size = fineSize(film);
  const isNear = near > 0 && (headsOn(photo)?.count ?? 1) === 1 && !liesAcross(photo, film);
  const picture = isNear
    ? sitting(photo, { ...size, seconds: film.seconds }, near).canvas
    : framed(photo, size, near);
  const features = featuresOn(picture, pixelsOf(picture));
  if (speaks && features && !features.lips)
    throw new Impossible("照片上没有看清正脸，说不了话。请换一张正面照片，或去掉引号里的话");
  const expressionAt = createExpressions(happenings, film, features?.side);
  const surroundings = createSurroundings(picture, happenings, film.seconds);
  const stirs: Partial<Record<Happening, () => Stir | Stir[]>> = {
    hair: () => blowing(picture, features),
    plants: () => swaying(picture),
    clouds: () => drifting(picture, film.seconds),
    water: () => rolling(picture),
  };
  return {
    picture,
    expressionAt,
    surroundings,
    draw: features && bringToLife(picture, features, surroundings?.figure),
    stirs: allOf(script, (name) => {
      demandFace(name, features);
      return stirs[name]?.() ?? [];
    }),
  };
}

/** A face is at least so large, compared to the width of the film, for its smile to be seen. */
export const nearEnough = 0.095;

/** How large faces have to be for what happens to be seen; where all of a place moves, all of it is shown. */
export const nearFor = (happenings: readonly Happening[]) =>
  happenings.some((name) => name === "hair" || isOfFace(name)) &&
  !happenings.some((name) => /^(?:water|clouds|plants)$/.test(name))
    ? nearEnough
    : 0;

function demandFace(name: Happening, features?: Features) {
  if (name === "away" && features?.lips && !features.isAside)
    throw new Impossible("人物的脸朝着前方");
  if (/^(?:facing|turn)$/.test(name) && features?.hasTeeth && features.isAside)
    throw new Impossible("人物侧着脸，转不到镜头前");
  if (!isOfFace(name) || (features && isOfHead(name))) return;
  if (name === "blink" && features?.eyes.length === 0) throw new Impossible("没有看清眼睛");
  if (!features?.hasTeeth || (name !== "smile" && !features.lips))
    throw new Impossible("没有看清正脸");
  // Shut lips can smile, but once they part they only seem to speak.
  if (name === "laugh" && !features.lips?.isOpen) throw new Impossible("人物合着嘴");
}

/** All that moves by a script. What can't happen on a photo is told at once, with the nearest script that can. */
function allOf(script: readonly Told[], stirOf: (name: Happening) => Stir | Stir[]): Stir[] {
  const stirs = new Map<Happening, Stir | Stir[]>();
  const whyNot = (name: Happening) => {
    try {
      if (!stirs.has(name)) stirs.set(name, stirOf(name));
      return "";
    } catch (error) {
      if (error instanceof Impossible) return `${error.message}，`;
      throw error;
    }
  };
  const refused = new Map<string, string[]>();
  const rest = script.flatMap(({ clause, happenings, isPart }): string[] => {
    const reason = happenings.map(whyNot).find(Boolean) ?? (isPart ? "还" : "");
    if (!reason) return happenings.length > 0 || /镜头|画面|视角/.test(clause) ? [clause] : [];
    refused.set(reason, [...(refused.get(reason) ?? []), clause]);
    const line = whyNot("talk") ? undefined : lineIn(clause);
    const possible = happenings.flatMap((name) => (whyNot(name) ? [] : (phrases[name] ?? [])));
    return line ? [...possible, `说：「${line}」`] : possible;
  });
  if (refused.size === 0) return [...stirs.values()].flat();
  const missing = [...refused].map(([reason, told]) => `${reason}做不了“${told.join("”、“")}”`);
  const usual = (["smile", "lean"] as const).find((name) => !whyNot(name));
  const nearest = rest.length > 0 ? rest : [(usual && phrases[usual]) ?? "镜头慢慢推近"];
  const advice = [...new Set(nearest)].join("，");
  throw new Impossible(`照片上${missing.join("，")}。可以只写“${advice}”`);
}

/** Whoever looks out of a photo blinks and moves throughout a film, and does what it tells. */
export function livingPhoto(
  photo: Picture,
  film: Film,
  script: readonly Told[] = [],
  speaks = false,
): Part {
  const { seed, seconds } = film;
  const blinks = createBlinks(seed, seconds);
  const opens = speaks || namesIn(script).some((name) => name === "talk" || name === "laugh");
  let scene: ReturnType<typeof prepare> | undefined;
  return (begins, isSpeaking) => (_width, _height, mouth) => {
    scene ??= prepare(photo, film, script, speaks);
    const { picture, draw, expressionAt, stirs, surroundings } = scene;
    if (!draw && stirs.length === 0 && !surroundings) return undefined;
    const openAt = (time: number) =>
      isSpeaking && time > begins ? mouth(time - begins) : expressionAt(time).mouth.open;
    const bearing = createBearing(seed, seconds, openAt);
    return (since) => {
      const time = begins + since;
      const own = expressionAt(time);
      const shut = Math.max(own.shut, blinks(time));
      const figure =
        draw?.({
          mouth: opens ? { open: openAt(time), wide: own.mouth.wide } : undefined,
          eyes: [shut, shut],
          smile: own.smile,
          bearing: own.hold(bearing(time)),
        }) ?? copyOf(surroundings?.figure ?? picture);
      for (const stir of stirs) stir(figure, time);
      return surroundings?.lay(figure, time) ?? figure;
    };
  };
}
