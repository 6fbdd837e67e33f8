import { randomUUID } from "node:crypto";
import type { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { pairedMember } from "./pairedMember";

const capabilityId = "ai_compose";

/** Someone whose desktop client has a plan for a clip: "about" is what it says. */
export async function plannedClip(
  service: ReturnType<typeof createService>,
  about = "介绍明前龙井，清明前手工采摘，回甘持久",
) {
  const member = await pairedMember(service);
  const { call, teamId } = member;
  const post = async (path: string, body: object) =>
    (await call(`mobile/desktop/${path}`, { teamId, ...body })).value;
  const get = async (path: string) => (await call(`mobile/desktop/${path}?teamId=${teamId}`)).value;

  /** What the desktop client answers. */
  async function ask(wish: object) {
    const requestId = randomUUID();
    await post("requests", { requestId, capabilityId, ...wish });
    await control(service, "clock", { advanceMs: 1000 });
    return { requestId, ...(await get(`requests/${requestId}`)) };
  }

  const projects = (await ask({ action: "catalogue" })).value.projects;
  const [{ id: projectId }] = projects;
  const { media, voices } = (await ask({ action: "catalogue", projectId })).value;
  const input = {
    capabilityId,
    projectId,
    assetIds: media.slice(0, 6).map(({ id }: { id: string }) => id),
    voiceId: voices[0].id,
    prompt: about,
    count: 1,
    parameters: { language: "中文", duration: "自动", copyMode: "brief", packaging: "不包装" },
  };
  const { requestId: draftRequestId, value: plan } = await ask({ action: "draft", input });
  return { ...member, post, get, ask, input, draftRequestId, plan };
}
