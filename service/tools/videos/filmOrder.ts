import type { VideoModel } from "@/films/videoModels";
import type { JobOf, Part } from "../../../studio/studio";
import { isReferenceExample } from "../../assets/referencePictures";
import { exampleLook } from "../../assets/videoPictures";
import { filmSize, shapedLike } from "../../films/filmSize";
import type { Order, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { read } from "../reading";
import { demandPossible } from "../wishes";
import type { FilmRequest } from "./filmRequest";
import {
  demandOfCompany,
  demandOfPhoto,
  demandOfSeller,
  playsStory,
  showsGoods,
} from "./photoDeeds";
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
  /** What happens to whoever is on the photo, whatever the prompt tells beside it. */
  act?: JobOf<"performance">["act"] | undefined;
}

interface Plan {
  pictures: UsedPicture[];
  /** How the film reads beside its price. */
  told: string[];
  /** It shows a photo, on which the same happens each time. */
  isLiving: boolean;
  filmWith(seed: number): Promise<JobOf<"film" | "performance">>;
}

/** What happens on a photo as on the film of a template. Photos that it can't happen on are refused. */
async function planAct(
  workshop: Workshop,
  { duration, resolution, ratio, sources }: FilmRequest,
  act: JobOf<"performance">["act"],
): Promise<Plan> {
  const pictures = await Promise.all(sources.map((source) => findPicture(source, workshop)));
  const [photo] = pictures;
  const size = filmSize(ratio, resolution);
  const filmWith = async (seed: number) => {
    const read = await Promise.all(pictures.map((picture) => picture.read()));
    return {
      kind: "performance" as const,
      act,
      text: "",
      seed,
      seconds: duration,
      ...(photo ? shapedLike(photo.record, size) : size),
      photos: read.filter((one) => one instanceof Uint8Array),
    };
  };
  await workshop.draw({ ...(await filmWith(1)), kind: "performable" });
  return { pictures, told: [], isLiving: true, filmWith };
}

/** What is seen in a film. What can't be shown, or not in its time, is refused here. */
async function planFilm(
  workshop: Workshop,
  request: FilmRequest,
  model: VideoModel,
  { script = request.prompt, ...extras }: Extras,
): Promise<Plan> {
  const { prompt, duration, resolution, ratio, referenceMode, sources } = request;
  const look = exampleLook(prompt);
  const isReference = isReferenceExample(prompt);
  const isExample = look !== undefined || isReference;
  const pictures = await Promise.all(sources.map((source) => findPicture(source, workshop)));
  const [photo] = pictures;
  const casts = extras.isStory && (await playsStory(pictures, prompt, workshop));
  /** The film shows what is on one photo. */
  const isOfPhoto = !casts && pictures.length === 1 && (await photo?.read()) instanceof Uint8Array;
  const isOwn = photo && isOfPhoto && !isExample;
  const sells =
    extras.sells ?? (isOwn && (await showsGoods(photo, prompt, workshop)) ? "goods" : undefined);
  if (look === undefined && (!photo || sells))
    demandPossible(await read(workshop, "unplayable", script, photo !== undefined));
  const isTold = !isExample && (!photo || casts || sells);
  const parts = isTold ? await read(workshop, "outlineOf", script) : [];
  if (isOwn)
    await (extras.sells
      ? demandOfSeller(photo, script, parts, workshop)
      : demandOfPhoto(photo, prompt, workshop));
  if (referenceMode === "all" && pictures.length > 1 && !isExample && !casts)
    await demandOfCompany(pictures, prompt, workshop);
  const isLiving = isOfPhoto && !sells;
  const size = filmSize(ratio, resolution);
  const filmWith = async (seed: number): Promise<JobOf<"film">> => ({
    kind: "film",
    text: look ?? "",
    script,
    seed,
    seconds: duration,
    // A photo that comes alive keeps its shape, and nobody on it is cut off.
    ...(photo && isLiving ? shapedLike(photo.record, size) : size),
    pictures: await Promise.all(pictures.map(({ read }) => read())),
    ...(referenceMode === "startEnd" && { change: "fade" }),
    ...(casts && { casts }),
    ...(sells && { sells }),
  });
  // Whether all of it can happen on this very photo is only known when it is looked at.
  if (isLiving || referenceMode === "startEnd")
    await workshop.draw({ kind: "frame", film: await filmWith(1), second: 0 });
  // Nobody shall look for the right length of what can't be done at all.
  if (!isReference)
    await demandLength(workshop, { ...request, prompt: script }, model, extras.sells !== undefined);
  return { pictures, told: parts.flatMap(rowsOf), filmWith, isLiving };
}

/** An order for a film. What phones are told of it never changes, so it is measured with the price. */
export async function filmOrder(
  workshop: Workshop,
  request: FilmRequest,
  extras: Extras = {},
): Promise<Order> {
  const { prompt, duration, resolution, ratio, template, referenceMode } = request;
  const model = videoModel(request.model);
  demandFits(model, request);
  const { pictures, told, filmWith, isLiving } = extras.act
    ? await planAct(workshop, request, extras.act)
    : await planFilm(workshop, request, model, extras);
  const named = { ...(referenceMode && { referenceMode }) };
  const input = {
    ...extras.input,
    model: model.id,
    prompt,
    duration,
    resolution,
    aspect_ratio: ratio,
    ...named,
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
      ...named,
      ...(template && { template }),
      ...(told.length > 0 && { told }),
      ...extras.quote?.(pictures),
    },
    record: { input, ...(template && { template }), ...extras.record },
    // On a photo the same happens each time.
    proof: isLiving ? "certain" : "varied",
    async make(seed, tell) {
      demandOpen(model);
      const content = await workshop.draw(await filmWith(seed), false, tell);
      return { file: { content, type: "mp4" } };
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
  { durations: [shortest = 0] }: VideoModel,
  hasGoods: boolean,
) {
  const needed = Math.ceil(await read(workshop, "secondsToTell", prompt));
  if (needed > duration)
    refuse(400, `写的内容至少要拍${needed}秒，${duration}秒的视频放不下。请删几句，或选更长的时长`);
  const filled = await read(workshop, "secondsToFill", prompt, sources.length > 0);
  // A breath more between the lines is no repetition.
  if (!hasGoods && duration > Math.max(shortest, filled / 0.75))
    refuse(
      400,
      `写的内容只够拍${Math.floor(filled)}秒，${duration}秒的视频会重复。请多写几句，或选更短的时长`,
    );
}
