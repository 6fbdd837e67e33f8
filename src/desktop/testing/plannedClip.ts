/*
 * Reads the member's first project and asks for a draft from its media, its first voice and the
 * given text. The request's id comes back as draftRequestId and its answer as plan.
 */
import type { createService } from "@service/service";
import { askingMember } from "./askingMember";
import type { PairedMember } from "./pairedMember";

const capabilityId = "ai_compose";

/** Someone whose desktop client has a plan for a clip: "about" is what it says. */
export async function plannedClip(
  service: ReturnType<typeof createService>,
  about = "介绍明前龙井，清明前手工采摘，回甘持久",
  someone?: PairedMember,
) {
  const member = await askingMember(service, capabilityId, someone);
  // The project needs at least one voice, as voices[0].id throws on an empty list. Of the media
  // the first six are taken, or all if there are fewer.
  const { projectId, media, voices } = await member.readProject();
  const input = {
    capabilityId,
    projectId,
    assetIds: media.slice(0, 6).map(({ id }: { id: string }) => id),
    voiceId: voices[0].id,
    prompt: about,
    count: 1,
    parameters: { language: "中文", duration: "自动", copyMode: "brief", packaging: "不包装" },
  };
  const { requestId: draftRequestId, value: plan } = await member.ask({ action: "draft", input });
  return { ...member, input, draftRequestId, plan };
}
