import { randomUUID } from "node:crypto";
import { quickPainter } from "@/paid/testing/quickPainter";
import {
  readTeamAnswer,
  readTeamInvites,
  readTeamList,
  readTeamMembers,
  readTeamOptions,
  readTeamProfile,
} from "@/teams/teamRecords";
import { createService } from "../service";
import { control, signIn } from "../testing/signIn";

const rights = {
  roleId: 3,
  creator_auth: 1,
  download_material: 1,
  publish_video: 1,
  page_access_permission: [1, 22],
};
const invitation = { account: "", ...rights, scope: "none", projectIds: [] };

type Service = ReturnType<typeof createService>;

/** Someone's phone, with the app's own reading of what it is told. */
async function openPhone(service: Service, number?: string) {
  const call = await signIn(service, number);
  const { accountId, teamId } = (await call("commerce/workspace")).value;

  async function change(operation: string, fields: object, requestId: string = randomUUID()) {
    const { status, value } = await call("mobile/teams", { requestId, operation, ...fields });
    if (status === 200) return readTeamAnswer(value, { requestId, operation, teamId });
    return { refused: value.error, state: value.requestState };
  }
  const read = async (path: string, team = teamId) =>
    (await call(`mobile/teams/${path}?teamId=${team}`)).value;
  /** A code that lets someone into a team. */
  async function invite(team = teamId): Promise<string> {
    const answer = await change("invite", { teamId: team, ...invitation });
    return ("invited" in answer && answer.invited?.code) || "";
  }
  return { call, accountId, teamId, change, read, invite };
}

const openTeam = () => createService({ now: Date.now, painter: quickPainter });

test("two phones: invited by a code, at work, without the right to create, and out", async () => {
  const service = openTeam();
  const owner = await openPhone(service);
  const guest = await openPhone(service, "13655550123");
  const { teamId } = owner;
  const code = await owner.invite();
  expect(await guest.change("join", { code })).toMatchObject({ state: "confirmed" });
  expect(await (await openPhone(service, "13655550124")).change("join", { code })).toEqual({
    refused: "该邀请已被使用，请向邀请人核对",
    state: "not_applied",
  });
  await guest.change("switch", { teamId });

  const draw = { model: "tarvo-image-3", prompt: "一只橘猫", styleId: 1057, proportionId: 1034 };
  const quote = async () => (await guest.call("mobile/image/quote", { teamId, ...draw })).value;
  const submit = ({ quoteToken }: { quoteToken: string }, requestId: string = randomUUID()) =>
    guest.call("mobile/image/submit", { teamId, requestId, quoteToken });
  const first = randomUUID();
  expect((await submit(await quote(), first)).status).toBe(200);
  const next = await quote();
  const uid = guest.accountId;
  await owner.change("memberUpdate", { teamId, uid, remark: "", ...rights, creator_auth: 0 });
  expect(await submit(next)).toMatchObject({ status: 403, value: { requestState: "not_applied" } });
  expect((await guest.call("commerce/workspace")).value).toMatchObject({ teamId, canUseAI: false });
  // What was ordered before is still theirs to see.
  expect((await guest.call(`mobile/image/requests/${first}?teamId=${teamId}`)).status).toBe(200);

  await owner.change("removeMember", { teamId, uid });
  expect((await guest.call("commerce/workspace")).value.teamId).toBe(guest.teamId);
  expect((await guest.call(`mobile/image/requests/${first}?teamId=${teamId}`)).status).toBe(403);
});

test("an invitation ends with its inviter's rights, and keeps nobody from sending another", async () => {
  const service = openTeam();
  const owner = await openPhone(service);
  const manager = await openPhone(service, "13900000101");
  const guest = await openPhone(service, "13655550123");
  const teamId = 1;
  const wish = { teamId, ...invitation, account: "13655550123" };
  await manager.change("invite", wish);
  const [{ id: inviteId }] = (await owner.read("invites", teamId)).items;
  await owner.change("removeMember", { teamId, uid: manager.accountId });
  expect(await owner.change("resendInvite", { teamId, inviteId })).toMatchObject({
    refused: "邀请人已不再管理该团队，请撤销后重新邀请",
  });
  expect(await guest.change("join", { inviteId })).toMatchObject({ state: "not_applied" });
  expect(await owner.change("invite", wish)).toMatchObject({ state: "confirmed" });
  const [{ id: latest }] = (await owner.read("invites", teamId)).items;
  expect(await guest.change("join", { inviteId: latest })).toMatchObject({ state: "confirmed" });
});

test("each change is open to those who see its button, and to nobody else", async () => {
  const service = openTeam();
  const { teamId, ...owner } = await openPhone(service);
  const manager = await openPhone(service, "13900000101");
  const member = await openPhone(service, "13900000102");
  const readMembers = readTeamMembers(teamId);
  const uids = readMembers(await owner.read("members", teamId)).items.map(({ uid }) => uid);
  const [ownerUid, managerUid, memberUid] = uids;
  const of = (uid: unknown) => ({ teamId, uid, remark: "", ...rights });
  const cases: [Awaited<ReturnType<typeof openPhone>>, string, object, string][] = [
    [member, "rename", { name: "茶" }, "当前成员没有团队管理权限，请联系团队管理员"],
    [member, "invite", invitation, "当前成员没有团队管理权限，请联系团队管理员"],
    [member, "removeMember", of(managerUid), "当前成员没有团队管理权限，请联系团队管理员"],
    [manager, "memberUpdate", of(ownerUid), "没有修改该成员的权限"],
    [manager, "removeMember", of(managerUid), "没有修改该成员的权限"],
    [manager, "memberUpdate", { ...of(memberUid), roleId: 2 }, "不能授予所选角色"],
    [manager, "invite", { ...invitation, roleId: 2 }, "不能授予所选角色"],
    [manager, "invite", { ...invitation, roleId: 1 }, "不能授予所选角色"],
    [manager, "invite", { ...invitation, scope: "specified" }, "请至少选择一个项目"],
    [{ teamId, ...owner }, "leave", {}, "创建者不能退出自己的团队"],
    [manager, "constructor", {}, "暂不支持这项团队操作"],
  ];
  for (const [phone, operation, fields, refused] of cases)
    expect(await phone.change(operation, { teamId, ...fields })).toEqual({
      refused,
      state: "not_applied",
    });

  const edit = readMembers(await manager.read("members", teamId)).items.slice(0, 3);
  expect(edit.map(({ canEdit }) => canEdit)).toEqual([false, false, true]);
  expect(readTeamOptions(teamId)(await manager.read("options", teamId))).toMatchObject({
    canInvite: true,
    roles: [{ id: 3 }, { id: 5 }, { id: 4 }],
  });
  expect(readTeamList(member.accountId)(await member.read(""))).toMatchObject({
    access: { profile: false, members: false },
  });
  expect((await member.call(`mobile/teams/members?teamId=${teamId}`)).status).toBe(403);
});

test("a change takes effect once or never, whatever comes late", async () => {
  const service = openTeam();
  const { accountId, change, call, teamId } = await openPhone(service, "13655550123");
  const owned = async () =>
    readTeamList(accountId)((await call("mobile/teams")).value).teams.length;
  const [once, stopped, refused] = [randomUUID(), randomUUID(), randomUUID()];
  const stop = async (id: string) =>
    (await call(`mobile/teams/requests/${id}/stop`, { operation: "create" })).value;

  for (let time = 0; time < 2; time += 1) await change("create", { name: "二队" }, once);
  expect([await owned(), (await stop(once)).state]).toEqual([2, "confirmed"]);

  const unknown = await call(`mobile/teams/requests/${stopped}`);
  expect([unknown.status, unknown.value.requestState]).toEqual([404, undefined]);
  expect((await stop(stopped)).state).toBe("cancelled");
  expect(await change("create", { name: "三队" }, stopped)).toMatchObject({ state: "cancelled" });

  const lin = await openPhone(service);
  await change("leave", { teamId: lin.teamId }, refused);
  await change("join", { code: await lin.invite() });
  expect(await change("leave", { teamId: lin.teamId }, refused)).toMatchObject({
    state: "not_applied",
  });
  const left = randomUUID();
  await change("leave", { teamId: lin.teamId }, left);
  expect((await call(`mobile/teams/requests/${left}`)).value.state).toBe("confirmed");
  expect([await owned(), (await call("commerce/workspace")).value.teamId]).toEqual([2, teamId]);
});

test("who was taken out doesn't come back by a code of their own", async () => {
  const service = openTeam();
  const { change, teamId } = await openPhone(service);
  const manager = await openPhone(service, "13900000101");
  const code = await manager.invite(teamId);
  expect(code).not.toBe("");
  await change("removeMember", { teamId, uid: manager.accountId });
  expect(await manager.change("join", { code })).toMatchObject({ state: "not_applied" });
});

test("what a team holds back, nobody has; a full team takes nobody in", async () => {
  const service = openTeam();
  const { change, teamId, read, invite } = await openPhone(service, "13655550123");
  const profile = readTeamProfile(teamId)(await read("profile"));
  const heldBack = { publish_video: false, download_material: false };
  await change("settings", { teamId, settings: { ...profile.settings, ...heldBack } });
  const { permissions } = readTeamOptions(teamId)(await read("options"));
  expect(permissions).toEqual({ creator_auth: 1, download_material: 0, publish_video: 0 });
  const codes = await Promise.all(Array.from({ length: profile.memberLimit }, () => invite()));
  const answers = [];
  for (const [index, code] of codes.entries()) {
    const guest = await openPhone(service, `1365555020${index}`);
    answers.push(await guest.change("join", { code }));
    await guest.change("switch", { teamId });
    const { member } = (await guest.call("commerce/workspace")).value;
    if (index === 0) expect(member).toMatchObject({ download_material: 0, publish_video: 0 });
  }
  expect(answers.at(-1)).toMatchObject({ refused: "该团队席位已满，请联系团队管理员" });
  expect(answers.at(-2)).toMatchObject({ state: "confirmed" });
});

test("where projects begin private, a new one is seen by nobody whom it wasn't shared with", async () => {
  const service = openTeam();
  const { change, teamId, call } = await openPhone(service);
  await change("settings", { teamId, settings: { default_private: true } });
  const { ticket } = await control(service, "desktop/ticket?phone=13800000001");
  await call("mobile/desktop/pair", { teamId, ticket });
  const wish = { teamId, capabilityId: "ai_compose", requestId: randomUUID(), name: "新品短片" };
  await call("mobile/desktop/projects", wish);
  await control(service, "clock", { advanceMs: 5000 });
  await call(`mobile/desktop/projects/${wish.requestId}?teamId=1&capabilityId=ai_compose`);
  const { items } = (await call(`mobile/desktop/project-settings?teamId=${teamId}`)).value;
  expect(items[0]).toMatchObject({ name: "新品短片", teamVisible: false });
});

test("an invitation to an account is answered there, prolonged at most now and then, and ends", async () => {
  const service = openTeam();
  const lin = await openPhone(service);
  const guest = await openPhone(service, "13700000101");
  const { teamId } = lin;
  expect(
    await lin.change("invite", { teamId, ...invitation, account: "+86 137 0000 0101" }),
  ).toEqual({ refused: "已邀请过该账号，请等待对方确认", state: "not_applied" });
  const received = async () =>
    readTeamList(guest.accountId)((await guest.call("mobile/teams")).value).received;
  expect(await received()).toMatchObject([{ team_name: "南巷茶铺电商部", role_name: "创作成员" }]);
  const invites = async () => readTeamInvites(teamId)(await lin.read("invites")).items;
  const invite = (await invites()).find(({ direct, status }) => direct && status === "pending");
  const prolong = () => lin.change("resendInvite", { teamId, inviteId: invite?.id });
  expect([await prolong(), await prolong()]).toMatchObject([
    { state: "confirmed" },
    { refused: "刚刚延长过有效期，请 30 分钟后再试" },
  ]);
  await control(service, "clock", { advanceMs: 8 * 24 * 3600_000 });
  expect(await received()).toEqual([]);
  expect(new Set((await invites()).map(({ status }) => status))).toEqual(
    new Set(["expired", "cancelled", "rejected", "accepted"]),
  );
  expect(await guest.change("join", { inviteId: invite?.id })).toMatchObject({
    refused: "该邀请已过期，请向邀请人核对",
  });
});
