import { randomUUID } from "node:crypto";
import { type PairedMember, pairedMember } from "./pairedMember";

const capabilityId = "ai_compose";
const worked = () => jest.advanceTimersByTimeAsync(5000);

export interface Receiver extends PairedMember {
  /** One of the team's projects. */
  project: { id: string; name: string };
  /** Someone else's code, and the request by which it was received. */
  code: string;
  receiveRequestId: string;
  /** Has that person make another code. */
  share(): Promise<string>;
}

/** Has a project, and has received another one from someone else. */
export async function receiver(service: Parameters<typeof pairedMember>[0]): Promise<Receiver> {
  const [giver, member] = [await pairedMember(service), await pairedMember(service)];
  const ask = async ({ call, teamId }: PairedMember, path: string, fields: object) =>
    (await call(`mobile/desktop/${path}`, { teamId, capabilityId, ...fields })).value;
  const projectOf = async ({ call, teamId }: PairedMember) =>
    (await call(`mobile/desktop/project-settings?teamId=${teamId}&q=春茶上新短片`)).value.items[0];

  const { id: projectId } = await projectOf(giver);
  async function share(): Promise<string> {
    const requestId = randomUUID();
    await ask(giver, "project-shares", { requestId, projectId });
    await worked();
    const path = `mobile/desktop/project-shares/${requestId}`;
    const query = `?teamId=${giver.teamId}&capabilityId=${capabilityId}`;
    return (await giver.call(path + query)).value.code;
  }

  const code = await share();
  const receiveRequestId = randomUUID();
  await ask(member, "project-receives", { requestId: receiveRequestId, code });
  await worked();
  return { ...member, project: await projectOf(member), code, receiveRequestId, share };
}
