import { readFile } from "node:fs/promises";
import type { VideoModel } from "@/films/videoModels";
import type { JobOf, Part } from "../../../studio/studio";
import { isReferenceExample } from "../../assets/referencePictures";
import { exampleLook } from "../../assets/videoPictures";
import type { Order, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { read } from "../reading";
import { sexOn } from "../sexOn";
import { demandPossible } from "../wishes";
import type { FilmRequest } from "./filmRequest";
import { demandOfCompany, demandOfPhoto, playsStory, showsGoods } from "./photoDeeds";
import { findPicture, type UsedPicture } from "./usedPictures";
import { demandFits, demandOpen, pointsFor, videoModel } from "./videoModels";

/** What a tool says of its films beside what all of them say. */
interface Extras {
  input?: object;
  quote?(pictures: UsedPicture[]): object;
  record?: object;
  /** What the film tells, where that isn't the prompt as it stands. */
  script?: string;
  /** What a photo shows, where that isn't what happens. */
  sells?: JobOf<"film">["sells"];
  /** Whoever is on the photos is in it what the prompt makes of them. */
  isStory?: boolean;
}

/** An order for a film. What phones are told of it never changes, so it is measured with the price. */
export async function filmOrder(
  workshop: Workshop,
  request: FilmRequest,
  extras: Extras = {},
): Promise<Order> {
  const { prompt, duration, resolution, ratio, template, referenceMode, sources } = request;
  const { script = prompt } = extras;
  const model = videoModel(request.model);
  demandFits(model, request);
  const look = exampleLook(prompt);
  const isReference = isReferenceExample(prompt);
  const isExample = look !== undefined || isReference;
  if (!isReference)
    await demandLength(workshop, { ...request, prompt: script }, model, extras.sells !== undefined);
  const pictures = await Promise.all(sources.map((source) => findPicture(source, workshop)));
  const [photo] = pictures;
  const casts = extras.isStory && (await playsStory(pictures, prompt, workshop));
  const isPhoto = !casts && !isExample && pictures.length === 1 && photo?.file;
  const sells =
    extras.sells ?? (isPhoto && (await showsGoods(photo, prompt, workshop)) ? "goods" : undefined);
  if (look === undefined && (!photo || sells))
    demandPossible(await read(workshop, "unplayable", script, photo !== undefined));
  // What happens beside goods, or is said of them, happens to nobody on their photo.
  const isOnPhoto =
    isPhoto && (!extras.sells || (await sexOn(await readFile(isPhoto.path), workshop.draw)));
  const seen = extras.sells ? script.replace(/(?:出现字|旁白：)“[^”]*”/g, "") : prompt;
  if (isOnPhoto) await demandOfPhoto(photo, seen, workshop);
  if (referenceMode === "all" && pictures.length > 1 && !isExample)
    await demandOfCompany(pictures, prompt, workshop);
  const filmWith = async (seed: number): Promise<JobOf<"film">> => ({
    kind: "film",
    text: look ?? "",
    script,
    seed,
    seconds: duration,
    ...sizeOf(ratio, resolution),
    pictures: await Promise.all(pictures.map(({ read }) => read())),
    ...(referenceMode === "startEnd" && { change: "fade" }),
    ...(casts && { casts }),
    ...(sells && { sells }),
  });
  // Whether all of it can happen on this very photo is only known when it is looked at.
  const isLiving = !casts && !sells && pictures.length === 1 && photo?.file !== undefined;
  if (isLiving || referenceMode === "startEnd")
    await workshop.draw({ kind: "frame", film: await filmWith(1), second: 0 });
  const isTold = !isExample && (pictures.length === 0 || casts || sells);
  const parts = isTold ? await read(workshop, "outlineOf", script) : [];
  const played = extras.sells && isOnPhoto && parts.find(({ cast }) => cast.length > 0);
  if (played)
    refuse(
      400,
      `照片里有人时，视频只拍这张照片，拍不出「${played.seen}」。请去掉这句，或换一张没有人的照片`,
    );
  const told = parts.flatMap(rowsOf);
  const input = {
    ...extras.input,
    model: model.id,
    prompt,
    duration,
    resolution,
    aspect_ratio: ratio,
    ...(referenceMode && { referenceMode }),
    ...(pictures.length > 0 && { references: pictures.map(({ record }) => record) }),
  };
  return {
    prices: [{ points: pointsFor(model, resolution, duration), bucket: "aigc" }],
    prompt,
    files: pictures.flatMap(({ file }) => file ?? []),
    quote: {
      binding: input,
      model: model.id,
      referenceCount: pictures.length,
      ...(referenceMode && { referenceMode }),
      ...(template && { template }),
      ...(told.length > 0 && { told }),
      ...extras.quote?.(pictures),
    },
    record: { input, ...(template && { template }), ...extras.record },
    // On a photo the same happens each time.
    proof: isLiving ? "certain" : "varied",
    async make(seed, tell) {
      demandOpen(model);
      return {
        file: { content: await workshop.draw(await filmWith(seed), false, tell), type: "mp4" },
      };
    },
  };
}

/** How a part of a film reads beside its price: what is seen, who says what, and what can be read. */
const rowsOf = ({ seen, said, speaker, titles }: Part) => [
  ...(seen ? [`画面：${seen}`] : []),
  ...(said ? [`${speaker?.name ?? "旁白"}：${said}`] : []),
  ...titles.map((title) => `字幕：${title}`),
];

/** All that is told needs its time, and nobody looks at silence; goods are worth a longer look. */
async function demandLength(
  workshop: Workshop,
  { prompt, duration, sources }: FilmRequest,
  model: VideoModel,
  hasGoods: boolean,
) {
  const needed = Math.ceil(await read(workshop, "secondsToTell", prompt));
  if (needed > duration)
    refuse(400, `写的内容至少要拍${needed}秒，${duration}秒的视频放不下。请删几句，或选更长的时长`);
  const hasPhotos = sources.length > 0;
  const filled = Math.floor(await read(workshop, "secondsToFill", prompt, hasPhotos));
  const longest = Math.max(filled, ...model.durations.slice(0, 1));
  if (!hasGoods && longest < duration)
    refuse(
      400,
      `写的内容只够拍${longest}秒，${duration}秒的视频会重复。请选${longest}秒以内的时长，或多写几句`,
    );
}

/** The quality names the shorter side. Films are cut in whole pairs of dots. */
function sizeOf(ratio: string, resolution: string): { width: number; height: number } {
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const part = Number.parseInt(resolution, 10) / Math.min(across, down);
  const even = (side: number) => Math.round((side * part) / 2) * 2;
  return { width: even(across), height: even(down) };
}
