import { caller, openSession } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { TeamChanges, TeamOperation } from "./teamOperations";

const service = newService();
const everything = {
  roleId: 3,
  creator_auth: 1,
  download_material: 1,
  publish_video: 1,
  page_access_permission: [1, 22],
  scope: "all",
  projectIds: [],
} as const;
const invitation = { account: "", ...everything, page_access_permission: [1, 22], projectIds: [] };

/** The team screen of an app that has just started. */
async function openTeams(onChanged = () => {}) {
  const scope = await openApp();
  const { createTeamFlow } = await import("./teamFlow");
  const flow = createTeamFlow({ ...scope, onChanged });
  await flow.open();
  return {
    ...scope,
    flow,
    state: flow.store.getState,
    error: () => flow.steps.state.getState().error,
  };
}

async function someone(phone?: string) {
  const token = await (phone ? openSession(service, phone) : newSession(service));
  const call = caller(service, token);
  const { accountId, teamId } = (await call("commerce/workspace")).value;
  return { token, call, accountId, teamId, device: signedInDevice(service, token) };
}

const key = (accountId: string) => `tarvo.mobile.team-request.v1:${accountId}`;

/** The next requests like this one take effect, but their answers are lost. */
function loseAnswer(device: Device, isLost: (request: Request) => boolean) {
  const { network } = device;
  device.network = async (request) => {
    const reply = await network(request);
    if (isLost(request)) throw new Error("lost");
    return reply;
  };
  return () => {
    device.network = network;
  };
}

const isChange = ({ method }: Request) => method === "POST";

test("an invitation whose answer was lost is settled, also after the team has changed", async () => {
  const { device, accountId, call, teamId } = await someone();
  startPhone(device);
  const first = await openTeams();
  const mend = loseAnswer(device, isChange);
  await first.flow.execute("invite", { teamId, ...invitation });
  expect([first.error(), first.state().pending]).toEqual([
    "网络连接中断，请稍后重试",
    expect.objectContaining({ operation: "invite", teamId }),
  ]);
  await first.flow.execute("rename", { teamId, name: "新名字" });
  expect(first.error()).toBe("请先查询或停止原团队操作，再提交新的修改");
  mend();

  const requestId = "7c1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  await call("mobile/teams", { requestId, operation: "create", name: "第二个团队" });
  const { teams } = (await call("mobile/teams")).value;
  await call("desktop-workspaces", { action: "switch", teamId: teams[1].id });
  startPhone(device);
  const second = await openTeams();
  expect(second.teamId).toBe(teams[1].id);
  await second.flow.check();
  expect([second.error(), second.state()]).toEqual([
    "",
    expect.objectContaining({ notice: "邀请已创建", invited: undefined, pending: undefined }),
  ]);
  expect(device.storage.has(key(accountId))).toBe(false);
});

test("a code is shown, copied, and found again among the invitations", async () => {
  const { device, teamId, call } = await someone();
  startPhone(device);
  const { flow, state } = await openTeams();
  expect(await flow.execute("invite", { teamId, ...invitation })).toBe(true);
  const code = state().invited?.code;
  await flow.copyCode();
  expect([device.clipboard, state().notice]).toEqual([code, "邀请码已复制"]);
  flow.closeCode();
  const { items } = (await call(`mobile/teams/invites?teamId=${teamId}`)).value;
  await flow.recover(items[0].requestId);
  expect(state().invited?.code).toBe(code);
});

test("only a refusal of the pending change itself lets go of it", async () => {
  const { device, accountId, teamId } = await someone();
  startPhone(device);
  const { flow, state, error } = await openTeams();
  const { network } = device;
  const refuseAs = (requestId?: string) => {
    device.network = async (request) => {
      if (!isChange(request)) return network(request);
      const sent = await request.json();
      const refusal = { error: "团队已停用", requestState: "not_applied" };
      return Response.json({ ...refusal, requestId: requestId ?? sent.requestId }, { status: 409 });
    };
  };
  refuseAs("0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11");
  await flow.execute("rename", { teamId, name: "茶铺" });
  expect([error(), state().pending?.operation]).toEqual(["团队已停用", "rename"]);
  refuseAs();
  await flow.resend();
  expect([error(), state().pending, device.storage.has(key(accountId))]).toEqual([
    "团队已停用",
    undefined,
    false,
  ]);
});

test("a request that makes no sense stays until the user puts it aside", async () => {
  const { device, accountId, teamId } = await someone();
  const damaged = JSON.stringify({ requestId: "1", operation: "leave", accountId });
  device.storage.set(key(accountId), damaged);
  startPhone(device);
  const { flow, state, error } = await openTeams();
  expect(error()).toBe("原团队操作回执无法核验，已暂停新提交");
  await flow.execute("rename", { teamId, name: "茶铺" });
  expect([error(), device.storage.get(key(accountId))]).toEqual(["原操作记录尚未读取", damaged]);
  await flow.setAside();
  expect(state()).toMatchObject({ isUnreadable: false, isReady: true });
  expect(await flow.execute("rename", { teamId, name: "茶铺" })).toBe(true);
  expect(device.storage.get(`${key(accountId)}.unreadable`)).toBe(damaged);
});

type Call = Awaited<ReturnType<typeof someone>>["call"];

interface Goal<Operation extends TeamOperation> {
  operation: Operation;
  /** What the user fills in; nothing is left to do without it. */
  fields(teamId: number, call: Call): Promise<TeamChanges[Operation]> | TeamChanges[Operation];
  /** How often it has come true. */
  count(call: Call, teamId: number): Promise<number>;
}

/** Wants one thing changed, taps what the screen offers, and looks whether it has come true. */
async function changingUser<Operation extends TeamOperation>({
  operation,
  fields,
  count,
}: Goal<Operation>): Promise<User> {
  const { token, call, teamId } = await someone();
  const wish = await fields(teamId, call);
  let visits = 0;

  async function visit(isOn: () => boolean) {
    const { flow, state, error } = await openTeams();
    for (let taps = 0; isOn() && taps < 6; taps += 1) {
      const { isReady, pending, sent } = state();
      if (!isReady) await flow.readAgain();
      else if (pending) await (taps % 2 ? flow.check() : sent ? flow.resend() : flow.stop());
      // After a failure people leave the screen and come back to see.
      else if ((await count(call, teamId)) > 0) return error() === "";
      else await flow.execute(operation, wish);
    }
    return false;
  }

  return {
    network: (request) => service.fetch(request),
    async use(device, isOn) {
      device.secrets.set("tarvo.mobile.session.v1", token);
      let isDone = false;
      while (!isDone && isOn() && visits < 9) {
        visits += 1;
        isDone = await visit(isOn).catch(() => false);
      }
    },
    async complaint(device) {
      const times = await count(call, teamId);
      const isPending = [...device.storage.keys()].some((name) => name.includes("team-request"));
      return times === 1 && !isPending
        ? undefined
        : `${operation} came true ${times} times, pending ${isPending}, after ${visits} visits`;
    },
  };
}

const ownTeams = async (call: Call) => (await call("mobile/teams")).value.teams;

const creating: Goal<"create"> = {
  operation: "create",
  fields: () => ({ name: "第二个团队" }),
  count: async (call) => (await ownTeams(call)).length - 1,
};

const inviting: Goal<"invite"> = {
  operation: "invite",
  fields: (teamId) => ({ teamId, ...invitation }),
  count: async (call, teamId) =>
    (await call(`mobile/teams/invites?teamId=${teamId}`)).value.items.length,
};

const joining: Goal<"join"> = {
  operation: "join",
  async fields() {
    const { call, teamId } = await someone();
    const requestId = "9d1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
    const wish = { requestId, operation: "invite", teamId, ...invitation };
    return { code: (await call("mobile/teams", wish)).value.result.code };
  },
  count: async (call) => (await ownTeams(call)).length - 1,
};

test("whatever goes wrong once, a team is created exactly once", async () => {
  expect(await killSweep(() => changingUser(creating))).toEqual([]);
});

test("whatever goes wrong once, one invitation is made", async () => {
  expect(await killSweep(() => changingUser(inviting))).toEqual([]);
});

test("whatever goes wrong once, a code lets its bearer in", async () => {
  expect(await killSweep(() => changingUser(joining))).toEqual([]);
});
