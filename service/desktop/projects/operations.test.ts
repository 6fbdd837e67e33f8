import { randomUUID } from "node:crypto";
import { guestMember } from "@/desktop/testing/guestMember";
import { type PairedMember, pairedMember } from "@/desktop/testing/pairedMember";
import { createService } from "../../service";
import { control } from "../../testing/signIn";

const service = createService({ now: Date.now });
const capabilityId = "ai_compose";

async function openMember() {
  const member = await pairedMember(service);
  const { call, teamId } = member;
  const post = (path: string, fields: object) =>
    call(`mobile/desktop/${path}`, { teamId, capabilityId, requestId: randomUUID(), ...fields });
  return { ...member, post, projectId: `project-sample-${teamId}-ai_compose-1` };
}

test.each([
  ["projects", { name: " " }],
  ["projects", { name: ["a"] }],
  ["project-renames", { projectId: "../1", from: "a", to: "b", expectedRevision: 1 }],
  ["project-shares", {}],
  ["project-copies", { receiveRequestId: "1", name: "a" }],
])("%s of %j is refused in words, also when it is to be stopped", async (path, fields) => {
  const { post } = await openMember();
  const refused = { status: 400, value: { error: "请核对填写的名称和项目后重试" } };
  expect(await post(path, fields)).toMatchObject(refused);
  expect(await post(`${path}/${randomUUID()}/cancel`, fields)).toMatchObject(refused);
});

test("whoever guesses the id of another team's project is not told its name", async () => {
  const [owner, stranger] = [await openMember(), await openMember()];
  await owner.call(`mobile/desktop/project-settings?teamId=${owner.teamId}`);
  const { projectId } = owner;
  expect((await stranger.post("project-shares", { projectId })).status).toBe(404);
  await stranger.post(`project-shares/${randomUUID()}/cancel`, { projectId });
  const query = `teamId=${stranger.teamId}&capabilityId=${capabilityId}`;
  const { value } = await stranger.call(`mobile/desktop/project-shares?${query}`);
  expect(value.items).toMatchObject([{ projectId, name: "", state: "stopped" }]);
});

test("a code opens a project only while whoever made it may share that project", async () => {
  const [owner, stranger, member] = [await openMember(), await openMember(), await openMember()];
  const { teamId, projectId } = owner;
  const rights = { roleId: 3, creator_auth: 1, download_material: 1, publish_video: 1 };
  const all = { ...rights, page_access_permission: [3], scope: "all", projectIds: [] };
  const ofTeam = (operation: string, fields: object) => ({
    ...{ requestId: randomUUID(), operation, teamId, ...fields },
  });
  const change = async (operation: string, fields: object) =>
    (await owner.call("mobile/teams", ofTeam(operation, fields))).value.result;
  const { code: invitation } = await change("invite", { account: "", ...all });
  await member.call("mobile/teams", ofTeam("join", { code: invitation }));
  await member.call("desktop-workspaces", { action: "switch", teamId });
  const { ticket } = await control(service, `desktop/ticket?phone=${member.phone}`);
  await member.call("mobile/desktop/pair", { teamId, ticket });

  await owner.call(`mobile/desktop/project-settings?teamId=${teamId}`);
  const requestId = randomUUID();
  await member.post("project-shares", { teamId, projectId, requestId });
  await control(service, "clock", { advanceMs: 3000 });
  const place = `${requestId}?teamId=${teamId}&capabilityId=${capabilityId}`;
  const shown = async () => (await member.call(`mobile/desktop/project-shares/${place}`)).value;
  const { code } = await shown();
  const look = async () => (await stranger.post("project-receives/preflight", { code })).status;
  expect(await look()).toBe(200);

  await change("settings", { settings: { allow_member_share: false } });
  expect([await look(), (await shown()).status]).toEqual([404, "completed"]);
  await change("settings", { settings: { allow_member_share: true } });
  expect(await look()).toBe(200);
  await change("removeMember", { uid: member.accountId });
  expect(await look()).toBe(404);
});

test("what is under way changes nothing of a project that its member no longer reaches", async () => {
  const { owner, guest } = await guestMember(service);
  const { teamId } = owner;
  const projectId = `project-sample-${teamId}-ai_compose-1`;
  const ask = async ({ call }: PairedMember, path: string, fields: object) =>
    (await call(`mobile/desktop/${path}`, { teamId, capabilityId, projectId, ...fields })).value;
  const look = async (path: string) =>
    (await owner.call(`mobile/desktop/${path}teamId=${teamId}&capabilityId=${capabilityId}`)).value;
  const read = async () =>
    (await look(`project-settings/snapshot?projectId=${projectId}&`)).project;
  const { name: from, policyVersion: expectedVersion } = await read();
  const requestId = randomUUID();
  await ask(owner, "project-shares", { requestId });
  await control(service, "clock", { advanceMs: 3000 });
  const { code } = await look(`project-shares/${requestId}?`);

  const rename = { requestId: randomUUID(), from, to: "改名", expectedRevision: 1 };
  expect((await ask(guest, "project-renames", rename)).status).toBe("pending");
  const share = { requestId: randomUUID() };
  expect((await ask(guest, "project-shares", share)).status).toBe("pending");
  const hidden = { action: "visibility", teamVisible: false, expectedVersion };
  await ask(owner, "project-settings/controls", { requestId: randomUUID(), ...hidden });
  await control(service, "clock", { advanceMs: 3000 });
  expect(await read()).toMatchObject({ name: from, teamVisible: false });
  expect(await look(`project-shares/${requestId}?`)).toMatchObject({ status: "ready", code });
});

test("what the team makes on the desktop takes its space", async () => {
  const { call, teamId, post } = await openMember();
  const used = async () =>
    (await call(`mobile/cloud-library/summary?workspaceId=${teamId}`)).value.storageBytes;
  expect(await used()).toBe(0);
  await post("projects", { name: "夏日冰茶短片" });
  await control(service, "clock", { advanceMs: 3000 });
  await call(`mobile/desktop/project-settings?teamId=${teamId}`);
  expect(await used()).toBeGreaterThan(10 ** 6);
});
