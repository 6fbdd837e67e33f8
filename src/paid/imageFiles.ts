import type * as v from "valibot";
import { reader } from "@/core/records";
import { createArchiveReader, readyFile } from "./archives";

const teamImage = (teamId: number, mostBytes: number) =>
  readyFile(teamId, ["image/png", "image/jpeg", "image/webp"], mostBytes);

/** What the picture tools keep of a ready picture in the team's library. */
export type ImageFile = v.InferOutput<ReturnType<typeof teamImage>>;

export const imageFile = (value: unknown, teamId: number, mostBytes = 10_485_760): ImageFile =>
  reader(teamImage(teamId, mostBytes), "图片素材不属于当前团队或尚未核验")(value);

export const readImageArchive = createArchiveReader(
  (file, teamId) => imageFile(file, teamId, 52_428_800),
  { invalid: "图片保存回执无效", early: "图片尚未保存，不能接受素材回执" },
);
