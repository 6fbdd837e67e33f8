import { hasPerson } from "../../photos/hasPerson";
import { type Brief, readBrief } from "../../picture/brief";
import { undrawable } from "../../picture/canDraw";
import { paintScene } from "../../picture/picture";
import { dots } from "../../renderer/curves";
import { blank, type Picture } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import type { Word } from "../../words/readWish";
import { blurInto } from "../goods/showcase";
import { createCast } from "../playing/cast";
import type { Staged, Timed } from "../playing/dialogue";
import { takesFor } from "../playing/played";
import { isSpoken, longest } from "../scripts/beats";
import { cameraIn } from "../scripts/camera";
import type { Take } from "../take";
import { actIn } from "../takes";
import { demandChange, happeningsIn, looseIn, namesIn, type Told } from "./happenings";
import { towardsHeads } from "./heads";
import { livingPhoto, nearFor } from "./livingPhoto";
import { passage } from "./passage";
import { liesAcross, once, type Painting, photoLayers } from "./photoLayers";
import { isPhoto, NEAREST, peopleTogether, putTogether, type Shown } from "./together";

/** A picture that doesn't act; only the camera and the air move, whoever is told of to the same side. */
function still(scene: string, layers: Painting) {
  const brief: Brief = { ...readBrief(scene, 1), subject: { kind: "view" }, side: 1 };
  const { weather = "clear" } = brief;
  return { brief, act: { play: "muse" }, enters: "cut", weather, layers: once(layers) } as const;
}

/** Nearer and farther in turn, where the words leave it open. */
const nearAndFar = dots`1 1.14, 1.5 1.34, 1.12 1, 1.3 1.5`;
/** Where everyone has to stay in the picture. */
const far = dots`1 1.08, 1.1 1`;

/** One look after the other at a picture that keeps still. */
const looks = (
  { text, seconds, begins }: Timed,
  picture: ReturnType<typeof still>,
  from = 0,
  views = nearAndFar,
  living?: (begins: number) => Take["living"],
): Take[] => {
  const count = Math.ceil(seconds / (longest * 1.4));
  return Array.from({ length: count }, (_, index) => ({
    ...picture,
    seconds: seconds / count,
    living: living?.(begins + (index * seconds) / count),
    near: views[(from + index) % views.length] ?? [1, 1.1],
    ...(index === 0 && cameraIn(text)),
  }));
};

const notNearer = (take: Take): Take => {
  const [begins, ends] = take.near;
  return { ...take, near: [Math.min(begins, NEAREST), Math.min(ends, NEAREST)] };
};

/** All pictures in one. What could not be taken from its picture is seen by itself before. */
export function together({ film, beats, scene }: Staged, pictures: readonly Shown[]): Take[] {
  const words = readBrief(scene, film.seed);
  const living = peopleTogether(pictures, words);
  if (living)
    return [
      {
        ...still(scene, (...size) => paintScene(words, ...size)),
        living,
        seconds: film.seconds,
        near: far[0]!,
      },
    ];
  const { layers, rest } = putTogether(film, pictures, words);
  const share = 1 / (rest.length + 2);
  const before = rest.map((picture) => ({
    ...pictured(picture, scene, film.seed),
    seconds: film.seconds * share,
    near: [1, NEAREST] as const,
  }));
  const left = 1 - rest.length * share;
  const picture = still(scene, () => layers);
  return [
    ...before,
    ...beats.flatMap((beat, index) =>
      looks({ ...beat, seconds: beat.seconds * left }, picture, index, far).map(notNearer),
    ),
  ];
}

/** A picture by itself; what was painted can act. */
function pictured(picture: Shown, scene: string, seed: number) {
  if (isPhoto(picture)) return still(scene, (...size) => photoLayers(picture, ...size));
  const brief = readBrief(picture.text, picture.seed);
  const act = actIn(brief, createRandom(seed));
  return {
    ...act,
    brief,
    weather: readBrief(scene, seed).weather,
    passes: false,
    posing: "always" as const,
    enters: "cut" as const,
  };
}

/** From the first picture to the last, each seen whole. */
export function between({ film, scene }: Staged, first: Shown, last: Shown): Take[] {
  const isSudden = /化作|变[成为身]|换上|转了一圈/.test(scene);
  if (isPhoto(first) && isPhoto(last)) {
    demandChange(film.script ?? "");
    const living = passage(first, last, film, isSudden);
    // The snow of a winter that is yet to come doesn't fall from the beginning.
    const before = scene.replace(/变[^，。；]*/g, "");
    const picture = still(before, (...size) => photoLayers(first, ...size));
    return [{ ...picture, living, seconds: film.seconds, near: [1, 1] }];
  }
  const seconds = film.seconds / 2;
  const enters = isSudden ? "flash" : "melt";
  return [
    { ...pictured(first, scene, film.seed), seconds, near: [1, 1.12] },
    { ...pictured(last, scene, film.seed), seconds, near: [1.12, 1], enters },
  ];
}

/** Words of scripts whose photo shows where they play. */
export const visits = /探店|门头|招牌|店门|这家店|民宿|酒店|餐厅|打卡|开了.{1,4}年|茶馆|书店/;

const isSold = ({ kind, part, draws }: Word) =>
  kind === "food" && part !== "where" && draws.thing !== undefined;

/** Whoever visits a place stands before its photo. */
function before(paint: Painting): (take: Take) => Take {
  const layers = once((...size) => {
    const pen = blank(...size);
    blurInto(pen, paint(...size).back, 0.006);
    return { back: pen.canvas };
  });
  return (take) => (take.brief.subject.kind === "person" ? { ...take, layers } : take);
}

/** Looks at a photo; if it `lives`, what a script tells happens on it. */
function looksAt(
  photo: Picture,
  { film, beats }: Staged,
  picture: ReturnType<typeof still>,
  script: readonly Told[],
  lives: boolean,
) {
  // Of several who speak, the first is on the photo.
  const told = beats.find(isSpoken);
  const speaks = told !== undefined && !film.sells;
  const living = lives ? livingPhoto(photo, film, script, speaks) : undefined;
  const isTheirs = (beat: Timed) => isSpoken(beat) && beat.roles[0]?.name === told?.roles[0]?.name;
  const isAcross = liesAcross(photo, film);
  const views = isAcross || hasPerson(photo) ? far : nearAndFar;
  const towards = isAcross
    ? (take: Take) => take
    : towardsHeads(photo, film, nearFor(namesIn(script)));
  return (beat: Timed, index: number) =>
    looks(beat, picture, index, views, (begins) => living?.(begins, isTheirs(beat))).map(towards);
}

/** A photo fills the film, but for others who speak or act in a story about what it shows. */
export function withPhoto(staged: Staged, photo: Picture): Take[] {
  const { film, beats, scene } = staged;
  const hasFace = hasPerson(photo);
  // What is told of goods happens beside them.
  const script = film.sells ? [] : happeningsIn(film.script ?? "");
  const isStory =
    !hasFace &&
    !script.some(({ isPart }) => isPart) &&
    beats.some(({ said, titles, roles }) => said || titles || (film.sells && roles.length > 0));
  const isPlace = film.sells ? film.sells === "shop" : visits.test(scene);
  const paint = once((...size) => photoLayers(photo, ...size));
  const plain = still(scene, paint);
  const shown = { ...plain, weather: looseIn(scene) ?? plain.weather };
  const picture = createCast(film, scene);
  // What a shop sells isn't on the photo of its door.
  const isPlayed = ({ roles, telling }: Timed) =>
    isStory &&
    (roles.length > 0 || (isPlace && telling.words.some(isSold) && !undrawable(telling)));
  const manner = {
    weather: shown.brief.weather,
    isTitled: beats.some(({ titles }) => titles),
  };
  const around = isPlace ? before(paint) : (take: Take) => take;
  const moves = ({ happenings, isPart }: Told) =>
    isPart || happenings.some((name) => name !== "falls");
  const lives = !isStory && (hasFace || script.some(moves));
  const look = looksAt(photo, staged, shown, script, lives);
  return beats.flatMap((beat, index) => {
    // Who brought the photo sees it before anybody speaks or acts.
    const before = index === 0 ? beat.begins : 0;
    const whole = { ...beat, begins: beat.begins - before, seconds: beat.seconds + before };
    if (!isPlayed(beat)) return look(whole, index);
    // Whoever has said their line doesn't stand there for long.
    const rest = isSpoken(beat) && beat.said ? beat.seconds - beat.said.seconds - 1 : 0;
    const after = rest > 2 ? rest : 0;
    const acted = { ...beat, seconds: beat.seconds - after };
    const at = beat.begins + acted.seconds;
    return [
      ...(before > 0 ? look({ ...whole, seconds: before }, index) : []),
      ...takesFor(acted, picture(beat), manner).map(around),
      ...(after > 0 ? look({ ...beat, seconds: after, begins: at }, index + 1) : []),
    ];
  });
}
