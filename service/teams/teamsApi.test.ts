import { randomUUID } from "node:crypto";
import { assertEntry, teamPageIds } from "@/core/entryCheck";
import { createService } from "../service";
import { signIn } from "../testing/signIn";

test("each team opens the app as far as its member's rights go", async () => {
  const call = await signIn(createService({ now: Date.now }));
  const { teams } = (await call("desktop-workspaces")).value;
  const results: Record<string, unknown[]> = {};
  for (const { id, name } of teams) {
    await call("desktop-workspaces", { action: "switch", teamId: id });
    const { value } = await call("commerce/workspace");
    expect(value.teamId).toBe(id);
    results[name] = (["AIGC", "Matrix", "Academy"] as const).map((target) => {
      try {
        return assertEntry(value, value.accountId, target) === id;
      } catch (error) {
        return error instanceof Error && error.message;
      }
    });
  }
  expect(results).toEqual({
    南巷茶铺电商部: [true, true, true],
    棉花糖童装直播间: [true, true, true],
    拾光家居分销组: [
      "当前团队未授予创作权限，请联系团队管理员",
      "当前成员没有此功能的访问权限，请联系团队管理员",
      true,
    ],
  });
});

test("nobody gets into a team of others", async () => {
  const service = createService({ now: Date.now });
  const { value: own } = await (await signIn(service))("commerce/workspace");
  const stranger = await signIn(service, "13655550123");
  const { status, value } = await stranger("desktop-workspaces", {
    action: "switch",
    teamId: own.teamId,
  });
  expect([status, value.error]).toEqual([403, "你不是该团队的成员，请切换团队后重试"]);
  expect((await stranger("commerce/workspace")).value.teamId).not.toBe(own.teamId);
});

const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const link = { requestId, profileId: 327, purpose: "audio", url: "https://v.douyin.com/a/" };

test.each([
  ["image/quote", {}],
  ["link-audio/submit", link],
  ["photo-avatar/characters", { fileId: 1 }],
  ["cloud-library/folders", { workspaceId: 1, requestId, parentId: 1, name: "新" }],
  ["realtime/quote", {}],
  ["novel-workflows/history-list", { page: 1 }],
])("who may only look around in a team is refused at %s", async (path, fields) => {
  const viewer = await signIn(createService({ now: Date.now }), "13900000104");
  expect((await viewer(`mobile/${path}`, { teamId: 1, ...fields })).status).toBe(403);
});

const project = (capabilityId: string) => ({ capabilityId, requestId: randomUUID(), name: "新" });
const search = { page: 1, page_size: 20, name: "", team_id: 1 };
const stores = { path: "/member/video/script/group/store/page", method: "GET", input: search };
const { CreativeProject, DigitalDoppelganger, ImageCloning, SoundCloning } = teamPageIds;
const { MatrixDistribution, StoreManagement, CreativeSpace, AIGC } = teamPageIds;

test.each([
  ["stores", [StoreManagement], "commerce/collaboration", stores],
  ["clips", [CreativeProject], "mobile/desktop/projects", project("ai_compose")],
  ["analyses", [CreativeProject], "mobile/desktop/projects", project("intelligent_analysis")],
  ["films of people", [DigitalDoppelganger], "mobile/desktop/projects", project("digital_avatar")],
  ["likenesses", [ImageCloning], "mobile/desktop/projects", project("avatar_reference")],
  ["publishing", [MatrixDistribution], "mobile/desktop/projects", project("matrix_publishing")],
  ["tools", [AIGC, CreativeSpace], "mobile/image/quote", {}],
  ["voices", [AIGC, CreativeSpace, SoundCloning], "mobile/voice/quote", {}],
])("a member whose page was taken away is refused %s by the service too", async (...row) => {
  const [, closed, path, body] = row;
  const service = createService({ now: Date.now });
  const owner = await signIn(service);
  const member = await signIn(service, "13900000102");
  const uid = (await member("commerce/workspace")).value.accountId;
  const ask = async () => (await member(path, { teamId: 1, ...body })).status;
  const give = async (pages: number[]) => {
    const rights = { roleId: 3, creator_auth: 1, download_material: 1, publish_video: 1 };
    const wish = { ...rights, page_access_permission: pages, teamId: 1, uid, remark: "" };
    const request = { requestId: randomUUID(), operation: "memberUpdate" };
    expect((await owner("mobile/teams", { ...request, ...wish })).status).toBe(200);
  };
  await give(closed.slice(0, 1));
  expect(await ask()).not.toBe(403);
  const isClosed = (page: number) => closed.some((id) => id === page);
  await give(Object.values(teamPageIds).filter((page) => !isClosed(page)));
  expect(await ask()).toBe(403);
});
