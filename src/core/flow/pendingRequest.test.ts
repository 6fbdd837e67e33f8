import * as v from "valibot";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const key = "tarvo.mobile.work-share.v1:a1:12";
const words = { other: "请先核对原操作", changed: "原操作已变化" };
const spring = { requestId: "1", name: "春" };
const summer = { requestId: "2", name: "夏" };

async function start() {
  const device = createDevice(() => new Response("{}"));
  startPhone(device);
  const { createPendingRequest } = await import("./pendingRequest");
  const { storedRecord } = await import("../storage/storedRecord");
  const { RequestError, AccountConnectionError } = await import("../net/accountClient");
  const { reader } = await import("../records");
  const readIntent = reader(v.object({ requestId: v.string(), name: v.string() }), "无法核验");
  const record = storedRecord(key, readIntent, { name: "操作", unsaved: "尚未保存" });
  const show = jest.fn();
  const pending = createPendingRequest(record, words, show);
  return { device, pending, show, RequestError, AccountConnectionError };
}

test("a request is stored before it is sent, and bars others until its end is known", async () => {
  const { device, pending, show, AccountConnectionError } = await start();
  const lost = pending.send(spring, async (intent) => {
    expect([device.storage.get(key), show.mock.calls]).toEqual([JSON.stringify(intent), []]);
    throw new AccountConnectionError("断线");
  });
  await expect(lost).rejects.toThrow("断线");
  expect(show).toHaveBeenLastCalledWith(spring);
  const send = jest.fn(async () => "done");
  await expect(pending.send(summer, send)).rejects.toThrow(words.other);
  await expect(pending.note(summer, (stored) => stored)).rejects.toThrow(words.changed);
  await expect(pending.finish(summer)).rejects.toThrow(words.changed);
  expect(send).not.toHaveBeenCalled();
  expect(await pending.send(spring, send)).toBe("done");
  await pending.finish(spring);
  expect([show.mock.lastCall, device.storage.has(key)]).toEqual([[undefined], false]);
});

test.each([
  ["not_applied", false],
  ["cancelled", false],
  ["confirmed", true],
  [undefined, true],
] as const)("after a refusal that says %s the request is pending: %s", async (state, isPending) => {
  const { device, pending, RequestError } = await start();
  const refused = pending.send(spring, async () => {
    throw new RequestError("不行", 409, "1", state);
  });
  await expect(refused).rejects.toThrow("不行");
  expect(device.storage.has(key)).toBe(isPending);
});

test("nothing is sent that could not be stored", async () => {
  const { device, pending } = await start();
  device.storage.set = () => {
    throw new Error("database or disk is full");
  };
  const send = jest.fn();
  const failed = pending.send(spring, send);
  await expect(failed).rejects.toThrow("本机暂时无法保存记录，请检查剩余空间后重试");
  expect(send).not.toHaveBeenCalled();
});
