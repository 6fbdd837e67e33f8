import { randomUUID } from "node:crypto";
import { pairedMember } from "@/desktop/testing/pairedMember";
import { createService } from "../../service";
import { control } from "../../testing/signIn";

const service = createService({ now: Date.now });
const capabilityId = "ai_compose";

async function openMember() {
  const { call, teamId } = await pairedMember(service);
  const post = (path: string, fields: object) =>
    call(`mobile/desktop/${path}`, { teamId, capabilityId, requestId: randomUUID(), ...fields });
  return { call, teamId, post, projectId: `project-sample-${teamId}-ai_compose-1` };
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
