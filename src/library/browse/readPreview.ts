import { demand } from "@/core/records";
import { cloudFileInfo, cloudPreview } from "../cloudCalls";
import type { CloudFile, SignedMedia } from "../cloudRecords";

/** Pictures and films can also be shown without a signed address: they are then read in full. */
export async function readPreview(accountId: string, file: CloudFile): Promise<SignedMedia> {
  const { id, workspaceId: teamId, mime } = file;
  try {
    return await cloudPreview(teamId, id, accountId);
  } catch (error) {
    if (!/^(image|video)\//.test(mime)) throw error;
  }
  const record = await cloudFileInfo(teamId, id, accountId);
  const isSame = record.id === id && record.mime === mime;
  const isReady = record.status === "ready" && record.kind === "file";
  demand(isSame && isReady, "所选素材已变化，请重新选择");
  return { file: record, url: "" };
}
