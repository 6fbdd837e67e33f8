import * as v from "valibot";
import { demand, mediaAddress, wholeNumber } from "@/core/records";
import type { cloudFileInfo, cloudPreview } from "@/library/cloudCalls";
import type { CloudFile } from "@/library/cloudRecords";
import type { WorkRecord } from "./workRecords";

/** What there is to see or hear of a finished work. */
export type WorkPreview =
  | { kind: "image" | "video"; url: string }
  /** Without an address the file is read as a whole. */
  | { kind: "cloud"; file: CloudFile; url: string };

interface Scope {
  accountId: string;
  teamId: number;
}

function assertOpen(signal?: AbortSignal) {
  if (signal?.aborted) throw new DOMException("预览已关闭", "AbortError");
}

/** Finds what a finished work shows; nothing for any other. */
export async function readWorkPreview(
  work: WorkRecord,
  { accountId, teamId }: Scope,
  read: typeof cloudPreview,
  signal?: AbortSignal,
  readInfo?: typeof cloudFileInfo,
): Promise<WorkPreview | null> {
  assertOpen(signal);
  const isOwn = accountId !== "" && v.is(wholeNumber(1), teamId) && work.teamId === teamId;
  demand(isOwn, "作品不属于当前账号和团队");
  const { status, fileId, mediaKind } = work;
  if (status !== "completed") return null;
  if (fileId === undefined) {
    const kind = mediaKind === "image" ? "image" : "video";
    const address = v.safeParse(mediaAddress, kind === "image" ? work.imageUrl : work.videoUrl);
    demand(address.success, "原作品地址无效");
    return { kind, url: address.output };
  }
  const shown = await read(teamId, fileId, accountId).catch(async (error: unknown) => {
    assertOpen(signal);
    if (!readInfo || mediaKind === "audio") throw error;
    return { file: await readInfo(teamId, fileId, accountId), url: "" };
  });
  assertOpen(signal);
  const { file, url } = shown;
  const isFile = file.id === fileId && file.workspaceId === teamId && file.kind === "file";
  demand(isFile && file.status === "ready", "作品文件归属或状态不一致");
  demand(file.mime.startsWith(`${mediaKind ?? "video"}/`), "作品媒体类型与原结果不一致");
  return { kind: "cloud", file, url };
}
