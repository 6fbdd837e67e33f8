import { randomUUID } from "node:crypto";
import type { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { type PairedMember, pairedMember } from "./pairedMember";

/** Someone, usually new, and how their phone asks the desktop client for one kind of work. */
export async function askingMember(
  service: ReturnType<typeof createService>,
  capabilityId: ProjectCapability,
  someone?: PairedMember,
) {
  const member = someone ?? (await pairedMember(service));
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

  /** The first of the projects, and what is in it. */
  async function readProject() {
    const [{ id: projectId }] = (await ask({ action: "catalogue" })).value.projects;
    return { projectId, ...(await ask({ action: "catalogue", projectId })).value };
  }
  return { ...member, post, get, ask, readProject };
}
export type AskingMember = Awaited<ReturnType<typeof askingMember>>;
