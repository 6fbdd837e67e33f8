import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { request } from "@/core/net/accountClient";
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { createService } from "./service";
import { caller, control, openSession, signIn } from "./testing/signIn";

test("a restarted service knows its sessions, teams, points and time", async () => {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const service = createService({ folder, now: Date.now });
  const token = await openSession(service, "13655550123");
  const before = await caller(service, token)("commerce/workspace");
  await control(service, "clock", { advanceMs: 3_600_000 });
  const { now } = await control(service, "state");

  const next = createService({ folder, now: Date.now });
  expect(before.status).toBe(200);
  expect(await caller(next, token)("commerce/workspace")).toEqual(before);
  expect((await control(next, "state")).now).toBe(now);
  rmSync(folder, { recursive: true });
});

test("unknown operations and unreadable input are refused in words", async () => {
  const call = await signIn(createService({ now: Date.now }));
  expect(await call("nowhere")).toEqual({ status: 404, value: { error: "账号接口不存在" } });
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  expect(await call("desktop-workspaces", { action: "sell", requestId })).toEqual({
    status: 400,
    value: { error: "请选择要切换的团队", requestId },
  });
  const huge = await call("mobile/profile", { name: "名".repeat(2_000_000) });
  expect(huge).toEqual({ status: 413, value: { error: "提交的内容过大，请精简后重试" } });
});

test.each([
  ["nested without an end", `{"teamId":1,"form":${"[".repeat(90_000)}${"]".repeat(90_000)}}`],
  ["a name that is an object", '{"teamId":1,"operation":{"toString":1}}'],
])("an order with %s is refused, not broken off", async (_, body) => {
  const service = createService({ now: Date.now });
  const headers = { Authorization: `Bearer ${await openSession(service, "13655550123")}` };
  const address = "https://account.tarvo.test/api/account/mobile/video/quote";
  const reply = await service.request(address, { method: "POST", headers, body });
  expect(reply.status).toBeLessThan(500);
});

test.each([
  [{ kind: "lost" }, "网络连接中断，请稍后重试", false],
  [{ kind: "reply-lost" }, "网络连接中断，请稍后重试", true],
  [{ kind: "status", status: 502, body: { error: "上游繁忙" } }, "上游繁忙", false],
])("a planned fault reaches the app once: %j", async (fault, message, hasActed) => {
  const service = createService({ now: Date.now });
  connect(createDevice((sent) => service.fetch(sent)));
  await control(service, "faults", { method: "POST", path: "sms/", times: 1, ...fault });
  const phone = "13655550123";
  await expect(request("sms/send", { phone })).rejects.toThrow(message);
  expect((await control(service, `codes?phone=${phone}`)).code !== undefined).toBe(hasActed);
  await caller(service)("sms/send", { phone });
  expect((await control(service, `codes?phone=${phone}`)).code).toBeDefined();
});

test("websites in the same browser can neither erase anything nor sign in", async () => {
  const service = createService({ now: Date.now });
  const address = "http://127.0.0.1:8787";
  const call = await signIn(service);
  const send = (path: string, origin?: string) =>
    service.request(path, { method: "POST", headers: origin ? { Origin: origin } : {} });

  const codes = "/_local/codes?phone=13800000001";
  for (const stranger of ["http://evil.example", "http://127.0.0.1:3000", "null"])
    expect((await send(`${address}/_local/reset`, stranger)).status).toBe(403);
  expect((await service.request(`http://evil.example:8787${codes}`)).status).toBe(403);
  expect((await call("commerce/workspace")).status).toBe(200);

  for (const own of [address, "http://localhost:8787", "http://10.0.2.2:8787", "http://[::1]:8787"])
    expect((await service.request(own + codes, { headers: { Origin: own } })).status).toBe(200);
  expect((await send(`${address}/_local/reset`, address)).status).toBe(200);
  expect((await call("commerce/workspace")).status).toBe(401);
});
