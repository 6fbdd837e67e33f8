import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { PptOutlineFlow } from "./pptFlow";

const service = createService({ now: Date.now });
const newDevice = async () => signedInDevice(service, await newSession(service));

async function openTool(device: Device) {
  startPhone(device);
  const member = await openApp();
  const { createPptFlow } = await import("./pptFlow");
  const flow = createPptFlow(member);
  await flow.open();
  const { entries } = await control(service, `ledger?teamId=${member.teamId}`);
  return { flow, member, entries, state: flow.store.getState, error: () => errorOf(flow) };
}

const errorOf = ({ steps }: PptOutlineFlow) => steps.state.getState().error;

async function agree(flow: PptOutlineFlow) {
  flow.setConsent(true);
  await flow.confirm();
}

/** Loses what is sent to an address with this in it, until it is told to stop. */
function lose(device: Device, part: string) {
  const { network } = device;
  device.network = (request) => {
    if (request.url.includes(part)) throw new Error("lost");
    return network(request);
  };
  return () => {
    device.network = network;
  };
}

test("a request that never arrived goes on the next day, at a new price and under its own id", async () => {
  const device = await newDevice();
  const find = lose(device, "ppt-outline/submit");
  const first = await openTool(device);
  await first.flow.send(" 年终述职报告 ");
  await agree(first.flow);
  const requestId = first.state().receipt?.requestId;
  find();
  await jest.advanceTimersByTimeAsync(24 * 3600_000);

  const { flow, state, error, member } = await openTool(device);
  expect(error()).toBe("PPT原请求尚未查到，可用发送键核对原单");
  await flow.send("另一个主题");
  expect([state().isSheetOpen, error()]).toEqual([true, "原请求尚未查到，请核对后继续原请求"]);
  flow.edit("下一个主题");
  await flow.resume();
  expect(state()).toMatchObject({ quote: { topic: "年终述职报告" }, text: "下一个主题" });
  await agree(flow);
  expect(state().chat).toMatchObject([{ requestId, status: "completed" }]);
  const { entries } = await control(service, `ledger?teamId=${member.teamId}`);
  expect(entries.map(({ kind }: { kind: string }) => kind)).toEqual(["reserve", "charge"]);
  expect((await openTool(device)).state()).toMatchObject({ chat: [{ requestId }], ready: true });
});

test("a request that never arrived can be given up once its price has run out", async () => {
  const device = await newDevice();
  const { flow, state, error, member } = await openTool(device);
  await flow.send("年终述职报告");
  const find = lose(device, "ppt-outline/submit");
  await agree(flow);
  find();
  await flow.giveUp();
  expect(error()).toContain("原请求可能仍在途中");
  expect(state().receipt).toBeDefined();
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await flow.giveUp();
  await flow.send("中秋节的由来");
  expect(state()).toMatchObject({ receipt: undefined, quote: { topic: "中秋节的由来" } });
  expect((await control(service, `ledger?teamId=${member.teamId}`)).entries).toEqual([]);
});

test("two windows lose no presentation of each other", async () => {
  const { flow, member } = await openTool(await newDevice());
  const { createPptFlow } = await import("./pptFlow");
  const other = createPptFlow(member);
  await other.open();
  for (const window of [flow, other]) {
    await window.send("年终述职报告");
    await agree(window);
  }
  expect(other.store.getState().chat).toHaveLength(2);
});

test("a price that ran out on its way ends the request without a charge", async () => {
  const device = await newDevice();
  const { flow, state, error } = await openTool(device);
  await flow.send("年终述职报告");
  const { network } = device;
  device.network = async (request) => {
    if (request.url.includes("submit")) await control(service, "clock", { advanceMs: 700_000 });
    return network(request);
  };
  await agree(flow);
  expect(error()).toBe("报价已到期，本次未生成也未扣费，请重新报价。");
  expect(state()).toMatchObject({ receipt: undefined, chat: [{ status: "failed", content: "" }] });
  expect((await openTool(device)).entries).toEqual([]);
});

test("a price that ran out gives way to a new one, with a consent of its own", async () => {
  const { flow, state, error } = await openTool(await newDevice());
  await flow.send("年终述职报告");
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await agree(flow);
  expect(error()).toBe("报价已更新，请重新核对");
  expect(state()).toMatchObject({ consent: false, isSheetOpen: true, receipt: undefined });
  await agree(flow);
  expect(state().chat).toMatchObject([{ status: "completed" }]);
});

test("no price comes for a topic that was changed meanwhile", async () => {
  const { flow, state } = await openTool(await newDevice());
  const asked = flow.send("年终述职报告");
  await jest.advanceTimersByTimeAsync(0);
  flow.edit("年终述职报告和计划");
  await asked;
  expect(state()).toMatchObject({ quote: undefined, text: "年终述职报告和计划" });
});

test("stored records that make no sense are set aside", async () => {
  const device = await newDevice();
  const { member } = await openTool(device);
  const keys = ["ppt-chat.v1", "ppt-receipt.v1"].map(
    (name) => `tarvo.mobile.${name}:${member.accountId}:${member.teamId}`,
  );
  for (const key of keys) device.storage.set(key, "damaged");
  const { flow, state, error } = await openTool(device);
  expect(error()).toContain("无法读取");
  await flow.send("年终述职报告");
  await agree(flow);
  expect(state().chat).toHaveLength(1);
  for (const key of keys) expect(device.storage.get(`${key}.unreadable`)).toBe("damaged");
});

test("the presentation is handed over under its own name, and never when it isn't the one", async () => {
  const device = await newDevice();
  const { flow, state, member } = await openTool(device);
  await flow.send("年终述职报告");
  await agree(flow);
  const [{ requestId } = { requestId: "" }] = state().chat;
  const { createPptDownload } = await import("./pptDownload");
  const download = createPptDownload({ ...member, requestId });
  download.open();
  await download.download();
  expect(download.store.getState()).toMatchObject({ busy: false, error: "" });
  expect(device.handedOver).toEqual(["年终述职报告.pptx"]);

  const { network } = device;
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.includes("/file")) return reply;
    const bytes = new Uint8Array(await reply.arrayBuffer());
    bytes[100] = (bytes[100] ?? 0) ^ 1;
    return new Response(bytes, reply);
  };
  await download.download();
  expect(download.store.getState().error).toBe("PPT下载内容校验失败，未保存文件");
  expect(device.handedOver).toHaveLength(1);
});
