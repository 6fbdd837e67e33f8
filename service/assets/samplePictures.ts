import { type Job, type JobOf, showsPhoto } from "../../studio/studio";
import { danceStills } from "./samples/danceStills";
import { performances } from "./samples/performances";
import { sized } from "./videoPictures";

/** How long samples last, in seconds. What is made after one lasts as long: two lines are sung in ten. */
const lengthOf = (act: string) => (act === "sing" ? 10 : 6);

/** The film of a template, if there is such a one. */
export function performance(id: number): JobOf<"performance"> | undefined {
  const sample = performances.get(id);
  if (!sample) return undefined;
  const { act, title, look: text, companion, ratio } = sample;
  const pair = companion && { companion };
  const seconds = lengthOf(act);
  return {
    kind: "performance",
    act,
    text,
    ...pair,
    title,
    seed: id,
    seconds,
    ...sized(480, ratio),
  };
}

/** The example of a template that makes a picture, if there is such a one. */
export function danceStill(id: number): JobOf<"picture" | "page"> | undefined {
  const { look: text, isCard } = danceStills[id] ?? {};
  if (!text) return undefined;
  const wish = { text, seed: id, ...sized(480, 0.75) };
  return isCard
    ? { ...wish, kind: "page", layout: "card", title: "" }
    : { ...wish, kind: "picture" };
}

/** What the templates of dances, songs and effects show, by its address below "/samples/". */
export const samplePictures = new Map<string, Job>([
  ...[...performances.keys()].flatMap((id): [string, Job][] => {
    const film = performance(id);
    if (!film) return [];
    // By then the camera is near to those who dance, and nobody has vanished yet.
    const second = showsPhoto(film.act) ? 3 : 4.2;
    const cover: Job = { ...film, kind: "moment", second, ...sized(300, 0.75) };
    return [
      [`${id}.mp4`, film],
      [`${id}.jpg`, cover],
    ];
  }),
  ...Object.keys(danceStills).flatMap((id): [string, Job][] => {
    const still = danceStill(Number(id));
    return still ? [[`${id}.jpg`, still]] : [];
  }),
]);
