/*
 * Reads an unknown value into a form with a mode and up to two cloud files. The outer shape is
 * checked first and strictly, then each file by itself, and last the two against each other. A
 * missing file is no error, so a half-filled form can be read too.
 */
import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { mostBytes } from "./videoAvatarTool";

const refusals = {
  video: "请选择当前团队300MB以内的人物视频",
  audio: "请选择当前团队30MB以内的完整声音",
};

/** Who speaks, on a film, and what is heard. */
export interface VideoAvatarForm {
  mode: 0 | 1 | 2;
  video?: CloudFile;
  audio?: CloudFile;
}

/** Only the first mode has a price. */
export const defaultVideoAvatarForm = (): VideoAvatarForm => ({ mode: 0 });

const readFields = reader(
  v.strictObject({
    mode: v.picklist([0, 1, 2]),
    video: v.optional(v.unknown()),
    audio: v.optional(v.unknown()),
  }),
  "原口播数字人草稿无效",
);

export function readVideoAvatarForm(value: unknown, teamId: number): VideoAvatarForm {
  const { mode, ...files } = readFields(value);
  const read = (kind: "video" | "audio") =>
    files[kind] === undefined ? undefined : readFile(files[kind], teamId, kind);
  const video = read("video");
  const audio = read("audio");
  // Without a video this passes. With a video alone it passes too, since audio?.id is then
  // undefined.
  demand(!video || video.id !== audio?.id, "人物视频与配音不能是同一个文件");
  // An absent file leaves no key behind, so { mode: 0 } is read back as just { mode: 0 }.
  return { mode, ...(video && { video }), ...(audio && { audio }) };
}

function readFile(value: unknown, teamId: number, kind: "video" | "audio"): CloudFile {
  const file = readCloudFile(value, teamId);
  const isReady = file.kind === "file" && file.status === "ready";
  // Both ends count as fitting: a film of 314,572,800 bytes (300 × 1024 × 1024) passes, and one
  // byte more is refused.
  const isSized = file.size >= 1 && file.size <= mostBytes[kind];
  demand(isReady && isSized && file.mime.startsWith(`${kind}/`), refusals[kind]);
  return file;
}
