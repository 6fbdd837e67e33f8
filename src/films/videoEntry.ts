import * as v from "valibot";
import { reader } from "@/core/records";
import { homeTools, tools } from "@/home/tools";

type HomeTools = typeof homeTools;

/** A tool whose films are made from a form of the video page. */
export type VideoEntry = {
  [Id in keyof HomeTools]: HomeTools[Id] extends { opens: "video" } ? Id : never;
}[keyof HomeTools];

export const isVideoEntry = (value: unknown): value is VideoEntry =>
  typeof value === "number" && tools[value]?.opens === "video";

export const videoEntryProfiles = Object.keys(homeTools).map(Number).filter(isVideoEntry);

export const readVideoEntry = reader(
  v.optional(v.custom<VideoEntry>(isVideoEntry)),
  "原视频创作入口无效",
);

/** Any tool at all. */
export const toolId = v.custom<number>((value) => typeof value === "number" && value in tools);

const readEntryList = reader(
  v.optional(
    v.pipe(
      v.array(v.unknown()),
      v.maxLength(videoEntryProfiles.length),
      v.check((list) => new Set(list).size === list.length),
    ),
    [],
  ),
  "视频入口目录无效",
);

/** The tools that the service tells apart in what it says of a film. */
export const readVideoEntryProfiles = (value: unknown): VideoEntry[] =>
  readEntryList(value).flatMap((entry) => readVideoEntry(entry) ?? []);
