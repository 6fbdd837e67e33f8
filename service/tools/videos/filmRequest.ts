import * as v from "valibot";
import { label, reader, sha256, text, wholeNumber } from "@/core/records";
import { ratio } from "@/films/videoModels";
import { refuse } from "../../refusal";
import { longestWish } from "../wishes";
import { pictureSource, preset } from "./usedPictures";

const readFields = reader(
  v.object({
    model: label(180),
    prompt: v.pipe(text(longestWish), v.trim(), v.minLength(1)),
    duration: wholeNumber(1, 600),
    resolution: label(40),
    ratio,
    frameMode: v.optional(v.literal("all")),
    frames: v.optional(v.pipe(v.array(v.nullable(pictureSource)), v.maxLength(4))),
    references: v.optional(v.pipe(v.array(wholeNumber(1)), v.maxLength(100)), []),
    preset: v.optional(preset),
    referenceHash: v.optional(sha256),
    template: v.optional(
      v.object({
        id: wholeNumber(1),
        title: v.string(),
        kind: v.picklist(["text-video", "image-video"]),
      }),
    ),
  }),
  "视频内容无法读取，请核对描述、图片和参数",
);

/** What a phone asks for: its pictures in their order, and the places in the form that they come from. */
export function readFilmRequest(request: unknown) {
  const { frames, frameMode, references, preset, ...film } = readFields(request);
  const loose = preset ? [{ preset }] : references.map((fileId) => ({ fileId }));
  const slots = frames?.flatMap((source, place) => (source ? [{ source, place }] : []));
  const sources = slots?.map(({ source }) => source) ?? loose;
  const isOnce = new Set(sources.map((source) => JSON.stringify(source))).size === sources.length;
  if (!isOnce) refuse(400, "同一张图片不能使用两次，请重新选择");
  return {
    ...film,
    sources,
    ...(frames && {
      referenceMode: frameMode ?? ("startEnd" as const),
      frameSlots: slots?.map(({ place }) => place),
    }),
  };
}
export type FilmRequest = ReturnType<typeof readFilmRequest>;
