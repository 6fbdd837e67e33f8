import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { WritingFlow } from "./writingFlow";

const service = createService({ now: Date.now });

async function openTool(device: Device) {
  startPhone(device);
  const member = await openApp();
  const { createWritingFlow, isPending } = await import("./writingFlow");
  const flow = createWritingFlow({ ...member, profileId: 140 });
  await flow.open();
  // The models are read beside.
  await jest.advanceTimersByTimeAsync(0);
  const isFree = () => !isPending(flow.store.getState());
  return { flow, member, isFree, error: () => flow.steps.state.getState().error };
}

async function order(flow: WritingFlow, topic = "空气炸锅，不用放油，清洗方便") {
  flow.edit(topic);
  await flow.getQuote();
  flow.setConsent(true);
  await flow.confirm();
}

const newDevice = async () => signedInDevice(service, await newSession(service));

/** Lets nothing through whose address has this in it, until it is told to. */
function block(device: Device, part: string, answer?: () => Response) {
  const { network } = device;
  device.network = (request) => {
    if (!request.url.includes(part)) return network(request);
    if (answer) return answer();
    throw new Error("lost");
  };
  return () => {
    device.network = network;
  };
}

test("who comes back the next day to a request that never arrived can go on", async () => {
  const device = await newDevice();
  const unblock = block(device, "writing/submit");
  const { flow, isFree } = await openTool(device);
  await order(flow);
  expect(isFree()).toBe(false);
  unblock();
  await jest.advanceTimersByTimeAsync(24 * 3600_000);
  const next = await openTool(device);
  expect([next.isFree(), next.error()]).toEqual([false, "尚未查到当前团队的原文案请求"]);
  await next.flow.sendAgain();
  const { result } = next.flow.store.getState();
  expect(result).toMatchObject({ status: "failed", message: expect.stringContaining("未扣费") });
  expect(next.isFree()).toBe(true);
  const { entries } = await control(service, `ledger?teamId=${next.member.teamId}`);
  expect(entries).toEqual([]);
  await order(next.flow);
  expect(next.flow.store.getState().result?.content).toContain("不用放油");
});

test("a text that is on its way in another window isn't overwritten", async () => {
  const device = await newDevice();
  const { flow, member } = await openTool(device);
  const { createWritingFlow } = await import("./writingFlow");
  const openWindow = async () => {
    const other = createWritingFlow({ ...member, profileId: 140 });
    await other.open();
    await jest.advanceTimersByTimeAsync(0);
    return other;
  };
  const other = await openWindow();
  block(device, "writing/submit");
  await order(flow);
  await order(other, "台灯，不用打孔，29.9元");
  expect(other.steps.state.getState().error).toBe(
    "另一窗口有更新的记录，请离开此工具后重新进入核对",
  );
  const { receipt } = flow.store.getState();
  expect((await openWindow()).store.getState().receipt).toEqual(receipt);
});

test("a quote that the service no longer knows ends the request too", async () => {
  const device = await newDevice();
  const unblock = block(device, "writing/submit", () =>
    Response.json({ error: "报价无法核验", requestState: "not_applied" }, { status: 409 }),
  );
  const { flow, isFree } = await openTool(device);
  await order(flow);
  expect(flow.store.getState().result).toMatchObject({ status: "failed", message: "报价无法核验" });
  expect(isFree()).toBe(true);
  unblock();
  const next = await openTool(device);
  expect([next.isFree(), next.error()]).toEqual([true, ""]);
  await order(next.flow);
  expect(next.flow.store.getState().result?.status).toBe("completed");
});

test("a request that was refused without a word of its state can be given up", async () => {
  const device = await newDevice();
  const unblock = block(device, "writing/submit", () =>
    Response.json({ error: "算力不足" }, { status: 402 }),
  );
  const { flow, isFree, error } = await openTool(device);
  await order(flow);
  await flow.giveUp();
  expect([isFree(), error()]).toEqual([false, expect.stringContaining("原请求可能仍在途中")]);
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await flow.giveUp();
  expect([isFree(), error()]).toEqual([true, ""]);
  unblock();
  await order(flow);
  expect(flow.store.getState().result?.status).toBe("completed");
});

test("a price that ran out gives way to a new one, with a consent of its own", async () => {
  const { flow, error } = await openTool(await newDevice());
  flow.edit("空气炸锅，不用放油，清洗方便");
  await flow.getQuote();
  flow.setConsent(true);
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await flow.confirm();
  expect(error()).toBe("报价已更新，请重新核对");
  expect(flow.store.getState()).toMatchObject({ consent: false, receipt: undefined });
  flow.setConsent(true);
  await flow.confirm();
  expect(flow.store.getState().result?.status).toBe("completed");
});

test("a finished text is one script, and never closes the input again", async () => {
  const device = await newDevice();
  const { flow, member } = await openTool(device);
  const key = `tarvo.mobile.drafts.v2:${member.accountId}:${member.teamId}`;
  device.storage.set(key, "damaged");
  await order(flow);
  const scripts = device.storage.get(key);
  expect(JSON.parse(scripts ?? "")).toMatchObject([
    { title: "小红书文案创作", body: flow.store.getState().result?.content },
  ]);
  block(device, "mobile/writing");
  const next = await openTool(device);
  expect([next.isFree(), next.flow.store.getState().topic]).toEqual([
    true,
    "空气炸锅，不用放油，清洗方便",
  ]);
  expect(device.storage.get(key)).toBe(scripts);
});

test("a receipt that makes no sense is set aside, and the next text can be ordered", async () => {
  const device = await newDevice();
  const { member } = await openTool(device);
  const key = `tarvo.mobile.writing-receipt.v1:${member.accountId}:${member.teamId}:140`;
  device.storage.set(key, "damaged");
  const { flow, error } = await openTool(device);
  expect(error()).toBe("原文字回执无法读取，已另存并重新开始");
  await order(flow);
  expect(flow.store.getState().result?.status).toBe("completed");
  expect(device.storage.get(`${key}.unreadable`)).toBe("damaged");
});

test("a withdrawn model and a list that was out of reach don't close the tool", async () => {
  const device = await newDevice();
  const { member } = await openTool(device);
  const key = `tarvo.mobile.writing-form.v1:${member.accountId}:${member.teamId}:140`;
  device.storage.set(
    key,
    JSON.stringify({ profileId: 140, topic: "台灯，不用打孔，29.9元", model: "deepseek-v4-pro" }),
  );
  const unblock = block(device, "writing/models");
  const { flow, error } = await openTool(device);
  await flow.getQuote();
  expect(error()).toBe("文字创作服务暂未接通，当前内容已保留。");
  unblock();
  const { teamId } = member;
  const items = [{ id: "qwen-plus", name: "标准创作" }];
  block(device, "writing/models", () => Response.json({ teamId, profileId: 140, items }));
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({
    model: "qwen-plus",
    topic: "台灯，不用打孔，29.9元",
  });
});

test.each([
  [150, "原版故事成片的后续配置与生成流程仍在接入，本次未提交生成或扣费。"],
  [2, "文字创作服务暂未接通，当前内容已保留。"],
  [147, "请输入1000字以内的内容"],
])("tool %i says why it writes nothing", async (profileId, message) => {
  const device = await newDevice();
  const { member } = await openTool(device);
  const { createWritingFlow } = await import("./writingFlow");
  const flow = createWritingFlow({ ...member, profileId });
  await flow.open();
  await jest.advanceTimersByTimeAsync(10);
  await flow.getQuote();
  expect(flow.steps.state.getState().error).toBe(message);
});
