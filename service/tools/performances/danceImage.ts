import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import { danceImageSource, danceTool, orlimPlayImageSample } from "@/videos/dance/danceTool";
import type { Job } from "../../../studio/studio";
import { danceStill } from "../../assets/samplePictures";
import { danceStills } from "../../assets/samples/danceStills";
import type { TeamFile, Tool, Workshop } from "../../orders/family";
import { exampleFingerprint, pictureFingerprint } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { inputOf, type Picture, pictureOrder } from "../pictures/pictureOrder";

const { profileId, title } = danceTool;

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1), originalModelId: wholeNumber(1) }),
  "图片效果内容无法读取，请核对模版和照片",
);

const longest = 1280;

/** Photos for papers have a shape of their own. */
const card = { width: 900, height: 1260 };

/** What the studio makes of the photo, in the photo's shape. */
function paint(id: number, file: TeamFile, photo: Uint8Array, seed = id): Job {
  const { look = "", change, isCard } = danceStills[id] ?? {};
  if (change) return { kind: "retouch", photo, change };
  const { width, height } = isCard ? card : file;
  const part = Math.min(1, longest / Math.max(width, height));
  const size = { width: Math.round(width * part), height: Math.round(height * part) };
  const layout = isCard ? "card" : "picture";
  const wish = { text: look, seed: isCard ? id : seed, photo };
  return { kind: "portrait", layout, ...wish, ...size };
}

/** Refuses a photo that can't be used. */
async function check(job: Job, draw: Workshop["draw"]) {
  if (job.kind === "retouch") return draw({ ...job, kind: "retouchable" });
  if (job.kind === "portrait") await draw({ ...job, kind: "portrayable" });
}

/** The photo of a person or thing, made anew after an example. */
export const danceImage: Tool = {
  name: { profileId },
  title,
  async readOrder(fields, workshop) {
    const { model, sourceId, originalModelId: id } = readRequest(fields);
    const { operation, instruction } = orlimPlayImageSample(id);
    const example = danceStill(id) ?? refuse(409, "所选模版已下架，请重新选择");
    const photo = workshop.file(sourceId);
    const content = await readFile(photo.path);
    const job = paint(id, photo, content);
    await check(job, workshop.draw);
    const shown = exampleFingerprint(danceImageSource(id), await workshop.example(example));
    const picture: Omit<Picture, "quote"> = {
      model,
      prompt: "",
      ratio: "auto",
      references: [photo],
      operation,
      input: {
        profileId,
        modelPrompt: instruction,
        sourceId,
        references: [pictureFingerprint(photo), shown],
      },
      // Behind a portrait chance has a say.
      isVaried: job.kind === "portrait" && job.layout === "picture",
      paint: (seed, [used = content]) => paint(id, photo, used, seed),
    };
    const quote = {
      binding: inputOf(picture),
      referenceCount: 2,
      ...(danceStills[id]?.isCard && { size: card }),
    };
    const order = pictureOrder(workshop, { ...picture, quote });
    return { ...order, record: { ...order.record, ...order.prices[0] } };
  },
};
