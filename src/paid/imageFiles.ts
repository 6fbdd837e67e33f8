import * as v from "valibot";
import { demand, label, reader, text, wholeNumber } from "@/core/records";
import { archiveStatus } from "./taskStates";

const teamImage = (teamId: number, mostBytes: number) =>
  v.object({
    id: wholeNumber(1),
    workspaceId: v.literal(teamId),
    parentId: wholeNumber(),
    name: label(),
    kind: v.literal("file"),
    status: v.literal("ready"),
    mime: v.picklist(["image/png", "image/jpeg", "image/webp"]),
    size: wholeNumber(1, mostBytes),
  });

/** What the picture tools keep of a ready picture in the team's library. */
export type ImageFile = v.InferOutput<ReturnType<typeof teamImage>>;

export const imageFile = (value: unknown, teamId: number, mostBytes = 10_485_760): ImageFile =>
  reader(teamImage(teamId, mostBytes), "图片素材不属于当前团队或尚未核验")(value);

const readArchiveState = reader(
  v.object({
    status: archiveStatus,
    canRetry: v.boolean(),
    message: text(300),
    file: v.optional(v.unknown()),
  }),
  "图片保存回执无效",
);

type ImageArchive = Omit<ReturnType<typeof readArchiveState>, "file"> & { file?: ImageFile };

/** The copy of a result in the team's library. It has a file once it is ready, and only then. */
export function readImageArchive(value: unknown, teamId: number): ImageArchive {
  const { file, ...archive } = readArchiveState(value);
  const isSettled = archive.status === "ready" || archive.status === "removed";
  demand(!archive.canRetry || !isSettled, "图片保存回执无效");
  if (archive.status === "ready") return { ...archive, file: imageFile(file, teamId, 52_428_800) };
  demand(file === undefined, "图片尚未保存，不能接受素材回执");
  return archive;
}
