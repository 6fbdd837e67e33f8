import type { Device } from "@/platform/testing/device";
import type { CloudFile } from "../cloudRecords";
import type { TeamMember } from "../upload/uploadSource";
import { picture } from "./member";

/** Puts a picture into the team's library, by the phone that was started last. */
export async function uploadPicture(device: Device, member: TeamMember): Promise<CloudFile> {
  const { createUploadFlow } = await import("../upload/uploadFlow");
  const { librarySource } = await import("../upload/uploadSource");
  const { cloudContext, cloudFileInfo } = await import("../cloudCalls");
  device.offers.push({ name: "春.png", type: "image/png", content: picture() });
  const uploads = createUploadFlow(member, librarySource(member, {}));
  await uploads.open();
  const { root } = await cloudContext(member.accountId, member.teamId);
  return cloudFileInfo(member.teamId, (await uploads.upload(root.id)) ?? 0);
}
