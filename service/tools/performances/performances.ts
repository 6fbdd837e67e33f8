import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import { tools } from "@/home/tools";
import { danceSource, danceVideoSample } from "@/videos/dance/danceTool";
import {
  type EffectProfile,
  effectProfiles,
  effectSource,
  nativeEffect,
} from "@/videos/effects/effectTools";
import { madeAnew } from "@/videos/effects/sampleInput";
import { type JobOf, showsPhoto } from "../../../studio/studio";
import { performance } from "../../assets/samplePictures";
import { type Size, shapedLike, shapeOf, sizedTo } from "../../films/filmSize";
import type { Example } from "../../orders/examples";
import type { Order, Tool, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { findPicture } from "../videos/usedPictures";
import { performanceModel, pointsPerSecond } from "./performanceModels";

/** What is made after the film of a template. */
interface Wish {
  profileId: number;
  templateId: number;
  title: string;
  photoIds: number[];
  /** The template as phones compare it, by the field that holds it, and where its film comes from. */
  named: Record<string, object>;
  source: object;
}

/**
 * Tells one sample from another. Making such a film can take a minute, so no price waits for the file: what it
 * is made from says as well which one it is.
 */
function identityOf(sample: JobOf<"performance">): Example {
  const recipe = Buffer.from(JSON.stringify(sample));
  const sha256 = sha256Of(recipe);
  return { bytes: recipe.length, sha256, width: sample.width, height: sample.height };
}

/** The example as the order names it. */
const referenceTo = (sample: JobOf<"performance">, { templateId, source }: Wish) => ({
  fileId: templateId,
  kind: "video",
  mime: "video/mp4",
  ...identityOf(sample),
  durationMs: sample.seconds * 1000,
  hasAudio: true,
  source,
});

/** An order for the film of a template with the people of the photos. What phones are told never changes. */
async function performanceOrder(workshop: Workshop, wish: Wish): Promise<Order> {
  const { profileId, templateId, title, photoIds, named } = wish;
  const shown = performance(templateId) ?? refuse(409, "所选模版已下架，请重新选择");
  const files = photoIds.map((id) => workshop.file(id));
  const { ratio, sample, size } = shapesFor(shown, files[0]);
  const pictures = await Promise.all(photoIds.map((fileId) => findPicture({ fileId }, workshop)));
  const photos = () => Promise.all(files.map(({ path }) => readFile(path)));
  await workshop.draw({ ...sample, kind: "performable", photos: await photos() });
  const { seconds } = sample;
  const { id: model } = performanceModel;
  const input = {
    profileId,
    ...named,
    model,
    prompt: `照片中的人物或宠物保持原来的样貌，跟着《${title}》的完整样片表演`,
    duration: seconds,
    resolution: "720p",
    aspect_ratio: ratio,
    count: 1,
    references: [...pictures.map(({ record }) => record), referenceTo(sample, wish)],
  };
  const price = { points: seconds * pointsPerSecond, bucket: "aigc" } as const;
  return {
    prices: [price],
    files,
    quote: { binding: input, model, referenceCount: input.references.length },
    record: { input, ...price },
    proof: showsPhoto(sample.act) ? "certain" : "varied",
    async make(seed, tell) {
      // Whoever performs does what the sample shows, to its music; there are several ways to dance.
      const film = { ...sample, ...size, way: seed, photos: await photos() };
      return { file: { content: await workshop.draw(film, false, tell), type: "mp4" } };
    },
  };
}

/** In which shape a film is ordered, and how large the film and its sample are. */
function shapesFor(sample: JobOf<"performance">, photo: Size = sample) {
  // Photos that are taken in the place of the example have its shape.
  const isWhole = !/^(?:posing|together)$/.test(sample.act);
  const ratio = ratioOf(photo, isWhole ? undefined : sample);
  const size = sizedTo(shapeOf(ratio), 720);
  if (!isWhole) return { ratio, sample, size };
  // What else happens is seen on the photo itself.
  return { ratio, sample: { ...sample, ...size }, size: shapedLike(photo, size) };
}

/** The shape that is nearest to that of the photo, upright or lying as the sample is. */
function ratioOf(photo: Size, sample?: Size): string {
  const wayOf = ({ width, height }: Size) => Math.sign(width - height);
  const slimness = ({ width, height }: Size) => Math.log(height / width);
  const fitting = performanceModel.ratios.filter(
    (ratio) => !sample || wayOf(shapeOf(ratio)) === wayOf(sample),
  );
  const farness = (ratio: string) => Math.abs(slimness(shapeOf(ratio)) - slimness(photo));
  return fitting.sort((one, other) => farness(one) - farness(other))[0] ?? "9:16";
}

const readDance = reader(
  v.object({
    templateId: wholeNumber(1),
    sourceIds: v.pipe(v.array(wholeNumber(1)), v.minLength(1), v.maxLength(2)),
  }),
  "唱歌跳舞内容无法读取，请核对模版和照片",
);

const dance: Tool = {
  name: { profileId: 347 },
  title: tools[347]?.title ?? "",
  readOrder(request, workshop) {
    const { templateId, sourceIds } = readDance(request);
    const { title, uploadNum, identity } = danceVideoSample(templateId);
    // The same photo may lie in the library twice.
    const photos = new Set(sourceIds.map((id) => workshop.file(id).sha256));
    if (sourceIds.length !== uploadNum || photos.size !== uploadNum)
      refuse(400, `此模版需要${uploadNum}张不同的照片`);
    return performanceOrder(workshop, {
      profileId: 347,
      templateId,
      title,
      photoIds: sourceIds,
      named: { dance: identity },
      source: danceSource(templateId),
    });
  },
};

const readEffect = reader(
  v.object({ effectId: wholeNumber(1), sourceId: wholeNumber(1) }),
  "特效内容无法读取，请核对模版和照片",
);

const effect = (profileId: EffectProfile): Tool => ({
  name: { profileId },
  title: tools[profileId]?.title ?? "",
  readOrder(request, workshop) {
    const { effectId, sourceId } = readEffect(request);
    const named = nativeEffect(effectId, profileId);
    return performanceOrder(workshop, {
      profileId,
      templateId: effectId,
      title: named.title,
      photoIds: [sourceId],
      named: { effect: { ...named, ...madeAnew } },
      source: effectSource(effectId, profileId),
    });
  },
});

/** Films in which the people and pets of photos do what a sample shows. */
export const performances = [dance, ...effectProfiles.map(effect)];

export const isPerformance = (tool: Tool) => performances.includes(tool);
