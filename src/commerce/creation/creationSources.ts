import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import type { CreationPlace, CreationScope } from "./creationPlace";

const pictureTypes = ["image/jpeg", "image/png", "image/webp"];

/** Refuses a file of the library that the place can't take. */
export function demandFittingFile(file: CloudFile, slot: string, teamId: number) {
  const isReady = file.workspaceId === teamId && file.kind === "file" && file.status === "ready";
  demand(isReady, "请重新选择本团队可用的素材");
  const isFitting =
    slot === "reference" ? file.mime.startsWith("video/") : pictureTypes.includes(file.mime);
  demand(slot !== "" && isFitting, "请选择当前栏位支持的素材类型");
}

/** The pictures with one more, which must be another one. */
export function withPicture(
  files: readonly CloudFile[],
  file: CloudFile,
  { tool: { mostPictures } }: CreationPlace,
): CloudFile[] {
  const isNew = files.length < mostPictures && files.every(({ id }) => id !== file.id);
  demand(isNew, `最多选择${mostPictures}张不同的图片`);
  return [...files, file];
}

/** Each file once, in the place that it had. */
export function mergedFiles(held: readonly CloudFile[], added: readonly CloudFile[]): CloudFile[] {
  const files = new Map([...held, ...added].map((file) => [file.id, file]));
  return [...files.values()];
}

/** Has the service bring what a shared link shows into the team's library. */
export async function importLinkFiles(
  { tool }: CreationPlace,
  { accountId, teamId, toolId }: CreationScope,
  link: string,
  remaining: number,
): Promise<CloudFile[]> {
  const { value } = await videoCalls(accountId, teamId).post("submit", {
    operation: "lumo-import-link",
    toolId,
    link: link.trim(),
    remaining,
  });
  const { files } = reader(
    v.object({
      teamId: v.literal(teamId),
      toolId: v.literal(toolId),
      files: v.pipe(v.array(v.unknown()), v.minLength(1), v.maxLength(remaining)),
    }),
    "提取结果与当前团队或栏位不一致",
  )(value);
  const types = tool.imports === "film" ? ["video/mp4"] : pictureTypes;
  return files.map((entry) => {
    const file = readCloudFile(entry, teamId);
    const isFitting = file.status === "ready" && file.kind === "file" && types.includes(file.mime);
    demand(isFitting, "提取的素材格式不符合当前栏位要求");
    return file;
  });
}
