/*
 * Drives the account client and the session over a simulated network and checks what a reply, a
 * timeout or a late answer does to the caller and to the stored sign-in. A token is put into the
 * device's secrets before the phone boots and the session is restored, so the tests begin signed
 * in. The network function passed to start decides the reply, and tests about order hold one back
 * until they let it go. Memory and secrets are checked separately, since one can change without
 * the other.
 */
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const token = "t".repeat(43);

async function start(network: Device["network"]) {
  const device = createDevice(network);
  device.secrets.set("tarvo.mobile.session.v1", token);
  startPhone(device);
  const session = await import("../session/session");
  await session.restoreSession();
  return {
    device,
    ...session,
    ...(await import("./accountClient")),
    ...(await import("../session/signIn")),
  };
}

const json = (value: unknown, status = 200) => Response.json(value, { status });

test("sends JSON with the token and gives the reply with the service's time", async () => {
  let sent: Request | undefined;
  const { request, serviceNow } = await start((request) => {
    sent = request;
    const headers = { Date: "Tue, 22 Dec 2026 08:00:00 GMT", "x-tarvo-environment": "test" };
    return Response.json({ ok: 1 }, { headers });
  });
  const serverTime = Date.parse("2026-12-22T08:00:00Z");
  const reply = await request("mobile/profile?x=1", { a: 1 });
  expect(reply).toEqual({ value: { ok: 1 }, serverTime, environment: "test" });
  expect(serviceNow()).toBe(serverTime);
  expect([sent?.url, sent?.headers.get("Authorization"), await sent?.text()]).toEqual([
    "https://account.tarvo.test/api/account/mobile/profile?x=1",
    `Bearer ${token}`,
    '{"a":1}',
  ]);
});

// An error without text falls back to the HTTP status, and pending isn't passed on as a request
// state. The same 404 text is reworded for a mobile/ path but kept for commerce/x. An empty body
// with status 200 fails while it is parsed.
test.each([
  [
    "mobile/x",
    json({ error: "余额不足", requestId: "r1", requestState: "not_applied" }, 402),
    {
      message: "余额不足",
      status: 402,
      requestId: "r1",
      requestState: "not_applied",
    },
  ],
  [
    "x",
    json({ error: "", requestState: "pending" }, 500),
    {
      message: "服务未返回可用结果（HTTP 500）",
      status: 500,
      requestState: undefined,
    },
  ],
  ["x", new Response("<html>", { status: 502 }), { message: "服务未返回可用结果（HTTP 502）" }],
  [
    "mobile/x",
    json({ error: "账号接口不存在" }, 404),
    {
      message: "此功能的手机版服务尚未部署到服务器，暂时无法使用。",
    },
  ],
  ["commerce/x", json({ error: "账号接口不存在" }, 404), { message: "账号接口不存在" }],
  ["x", new Response(""), { name: "SyntaxError" }],
])("%s: a reply that is no success becomes its own kind of error", async (path, reply, error) => {
  const { request } = await start(() => reply);
  await expect(request(path)).rejects.toMatchObject(error);
});

// Only the first row gets the long wait of 45 seconds: an empty body object or one more query
// field brings the same path down to 15.
test.each([
  ["mobile/video/tasks/0a1b2c3d-0000-4000-8000-000000000000?teamId=7", undefined, 45_000],
  ["mobile/video/tasks/0a1b2c3d-0000-4000-8000-000000000000?teamId=7", {}, 15_000],
  ["mobile/video/tasks/0a1b2c3d-0000-4000-8000-000000000000?teamId=7&x=1", undefined, 15_000],
])("%s with body %s waits %s ms", async (path, body, deadline) => {
  const { request, AccountConnectionError } = await start(() => new Promise(() => {}));
  const failed = jest.fn();
  request(path, body).catch(failed);
  await jest.advanceTimersByTimeAsync(deadline - 1);
  expect(failed).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1);
  expect(failed).toHaveBeenCalledWith(new AccountConnectionError("连接超时，请重试"));
});

test("a rejected token ends the session it belonged to, and no newer one", async () => {
  const { session, request, onSessionExpired, device } = await start(() => json({}, 401));
  const heard = jest.fn();
  onSessionExpired(heard);
  await expect(request("sms/verify", {})).rejects.toMatchObject({ status: 401 });
  // A 401 to the check of an SMS code says nothing about the token, so the session stays; the next
  // one, to the session path, ends it.
  expect(session.token).toBe(token);
  await expect(request("session")).rejects.toMatchObject({ status: 401 });
  expect([session.token, device.secrets.size, heard.mock.calls.length]).toEqual(["", 0, 1]);
});

test("a rejected token ends no session that another window has begun since", async () => {
  const { session, request, device } = await start(() => json({}, 401));
  const key = "tarvo.mobile.session.v1";
  // Written past this window's session, which still holds the old token; the rejection may clear
  // its own memory but not the newer secret.
  device.secrets.set(key, "u".repeat(43));
  await expect(request("session")).rejects.toMatchObject({ status: 401 });
  expect([session.token, device.secrets.get(key)]).toEqual(["", "u".repeat(43)]);
});

test("no reply of one session is used under another", async () => {
  let answer = (_reply: Response) => {};
  const waiting = new Promise<Response>((resolve) => {
    answer = resolve;
  });
  const { session, request, requestForAccount, clearSession } = await start(() => waiting);
  const pending = request("session");
  // Lets the request go out under the old session before that is cleared.
  await jest.advanceTimersByTimeAsync(0);
  await clearSession();
  answer(json({ user: { id: "a1" } }));
  // The network answers with 200, so this 409 comes from the client itself, which sees that the
  // session has changed.
  await expect(pending).rejects.toMatchObject({ status: 409 });
  expect(session.accountId).toBe("");
  await expect(requestForAccount("a1", "x")).rejects.toThrow("登录归属已变化");
});

test("of two sign-ins only the newer one is taken over", async () => {
  const answers = ["u".repeat(43), "w".repeat(43)];
  let answerFirst = () => {};
  const first = new Promise<void>((resolve) => {
    answerFirst = resolve;
  });
  const { session, signInWithSms, device } = await start(async () => {
    const reply = json({ token: answers.shift(), user: { id: "a1", name: "小满" } });
    // One token is left after the first request has taken its own, so that reply waits with u
    // while the second returns at once with w.
    if (answers.length === 1) await first;
    return reply;
  });
  const older = signInWithSms("13800000001", "123456");
  const newer = signInWithSms(" 13800000001 ", "123456");
  expect(await newer).toMatchObject({ id: "a1", name: "小满" });
  answerFirst();
  await expect(older).rejects.toThrow("无法安全保存登录状态");
  expect([session.token[0], [...device.secrets.values()][0]?.[0]]).toEqual(["w", "w"]);
});

test("a token that can't be stored leaves the session as it was", async () => {
  const { session, signInWithSms, device } = await start(() =>
    json({ token: "u".repeat(43), user: { id: "a1" } }),
  );
  device.mishap = { at: device.calls.length + 2, kind: "lost" };
  await expect(signInWithSms("13800000001", "123456")).rejects.toThrow("无法安全保存登录状态");
  expect([session.token, [...device.secrets.values()]]).toEqual([token, [token]]);
});

test("signing out without a network signs the phone out and tells", async () => {
  const { session, signOut, device } = await start(() => {
    throw new Error("offline");
  });
  await expect(signOut()).rejects.toThrow("网络连接中断，请稍后重试");
  // The phone forgets the token even though the service couldn't be told; the error only reports
  // that.
  expect([session.token, device.secrets.size]).toEqual(["", 0]);
});

// The wait is at least 60 seconds: 30 is raised to 60 and 90 stays. The ok field has to be true
// itself, not 1, and a devCode field is refused even when it is null.
test.each([
  [{ ok: true, retryAfterSeconds: 30 }, 60],
  [{ ok: true, retryAfterSeconds: 90 }, 90],
  [{ ok: true }, 60],
  [{ ok: 1 }, "验证码发送未确认，请稍后重试"],
  [{ ok: true, devCode: null }, "正式短信接口未确认真实发送，请稍后重试"],
])("a code was sent when the service says %j", async (reply, outcome) => {
  const { sendSmsCode } = await start(() => json(reply));
  const sent = sendSmsCode("13800000001").catch(({ message }: Error) => message);
  expect(await sent).toBe(outcome);
});

// Only a reply that names another account, a2, keeps the token; the erased a1, no user at all and
// a 401 clear it.
test.each([
  ["the account is gone", json({ user: null }), ""],
  ["it is still the erased one", json({ user: { id: "a1" } }), ""],
  ["another account owns the token", json({ user: { id: "a2" } }), token],
  ["the token is rejected", json({}, 401), ""],
])("after an erasure, when %s", async (_, reply, left) => {
  const { session, clearSessionForErasure } = await start(() => reply);
  await clearSessionForErasure("a1");
  expect(session.token).toBe(left);
});
