import { addVoice } from "@/avatars/testing/avatarFiles";
import type { CloudFile } from "@/library/cloudRecords";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import type { PhotoAvatarFlow } from "./photoAvatarFlow";

/** Opens the tool, perhaps from a template, and pays for a photo that speaks. */
const errand = (template?: { id: number }) => ({
  stock: (...team: Parameters<typeof addVoice>) => addVoice(...team),
  async open(member: { accountId: string; teamId: number }) {
    const { createPhotoAvatarFlow } = await import("./photoAvatarFlow");
    return createPhotoAvatarFlow({ ...member, template });
  },
  fill: (flow: PhotoAvatarFlow, audio: CloudFile) =>
    flow.adopt({ mode: "audio", characterId: 1, audio }).catch(() => {}),
  giveUp: (flow: PhotoAvatarFlow) => flow.cancel(),
  finish: (flow: PhotoAvatarFlow) => flow.next(),
});

testPaidOnce("a photo that speaks", errand());
testPaidOnce("a photo that speaks after a template", {
  ...errand({ id: 222_002 }),
  worthTrying: ["killed after"],
});
