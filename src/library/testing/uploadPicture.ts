import type { Device } from "@/platform/testing/device";
import type { CloudFile } from "../cloudRecords";
import type { TeamMember } from "../upload/uploadSource";
import { picture } from "./member";

/** Puts a file into the team's library, by the phone that was started last. */
export async function uploadFile(
  device: Device,
  member: TeamMember,
  file: Device["offers"][number],
): Promise<CloudFile> {
  const { createUploadFlow } = await import("../upload/uploadFlow");
  const { librarySource } = await import("../upload/uploadSource");
  const { cloudContext, cloudFileInfo } = await import("../cloudCalls");
  device.offers.push(file);
  const uploads = createUploadFlow(member, librarySource(member, {}));
  await uploads.open();
  const { root } = await cloudContext(member.accountId, member.teamId);
  return cloudFileInfo(member.teamId, (await uploads.upload(root.id)) ?? 0);
}

export const uploadPicture = (device: Device, member: TeamMember) =>
  uploadFile(device, member, { name: "春.png", type: "image/png", content: picture() });
