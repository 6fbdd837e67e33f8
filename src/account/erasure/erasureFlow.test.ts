/*
 * Runs the whole erasure, from app start to the last tap, against a service created in the test
 * and simulated phones. A scenario puts a session into a device's secrets, starts the phone, opens
 * the page and calls the flow's steps, while control moves the service's clock, reads codes and
 * causes faults. Starting a phone again and opening the page anew shows what its secrets and
 * storage carry over. The closing test hands a tapping user to killSweep and expects no
 * complaints.
 */
import { createService } from "@service/service";
import { caller, control, openSession } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

type Service = ReturnType<typeof createService>;

/**
 * The name asserted for a kept account, 用户0123, ends in this number's last four digits.
 */
const phone = "13655550123";
const sessionKey = "tarvo.mobile.session.v1";
/**
 * Has to match the key the receipt store writes to: a check that the key is absent would also pass
 * with a misspelt one.
 */
const receiptKey = "tarvo.mobile.account-erasure.v1";
/**
 * As long as the service's pause between two codes, which the 60-second refusal below shows. Tests
 * move the service's clock by it instead of sleeping.
 */
const minute = 60_000;

/**
 * Writes the session straight into the secrets, so no login form is involved, and passes the
 * device's requests directly to the service.
 */
async function signedIn(service: Service, number = phone): Promise<Device> {
  const device = createDevice((request) => service.fetch(request));
  device.secrets.set(sessionKey, await openSession(service, number));
  return device;
}

/**
 * The modules are imported at call time, after the test has called startPhone; static imports
 * would be evaluated before any phone was set up.
 */
async function startApp() {
  const { createShell } = await import("@/app/shell/shell");
  const { start } = await import("@/app/shell/startUp");
  const shell = createShell("merged");
  start(shell);
  // A refresh may be followed by another, so this waits until none is left; one await could return
  // while the state still changes.
  while (shell.refresh) await shell.refresh;
  return shell;
}

/** Starts the app and opens the erasure from the settings, unless a receipt has opened it already. */
async function openApp() {
  const shell = await startApp();
  const { openErasure, submittedErasure, leaveErasure } = await import("@/app/shell/erasure");
  const { createErasureFlow } = await import("./erasureFlow");
  const app = shell.store.getState;
  const { user, erasureAccountId } = app();
  // The erasure that a receipt opened comes before the signed-in user: once the consent is
  // through, the session is gone and only the receipt still names the account.
  const accountId = erasureAccountId ?? user?.id;
  if (accountId === undefined) return { app, flow: undefined };
  if (!erasureAccountId) openErasure(shell, accountId);
  const flow = createErasureFlow(accountId, {
    onSubmitted: () => submittedErasure(shell, accountId),
    onDone: () => leaveErasure(shell),
  });
  await flow.open();
  return { app, flow };
}

async function openPage() {
  const { app, flow } = await openApp();
  if (!flow) throw new Error("nobody is signed in");
  const error = () => flow.steps.state.getState().error;
  return { app, flow, state: flow.store.getState, error };
}

const codeOf = async (service: Service, number = phone) =>
  (await control(service, `codes?phone=${number}`)).code;

/** Opens the page of whoever is signed in, and has the code sent that an erasure begins with. */
async function askForCode() {
  const page = await openPage();
  await page.flow.begin();
  await page.flow.sendCode();
  return page;
}

test("erases an account for good, here and on another phone, and frees its number", async () => {
  const service = createService({ now: Date.now });
  // Belongs to the same account but stays unused until the erasure is over, to show that a session
  // left on another phone no longer signs in.
  const other = await signedIn(service);
  await control(service, "clock", { advanceMs: minute });
  const device = await signedIn(service);
  startPhone(device);
  const { app, flow, state, error } = await openPage();
  const accountId = app().erasureAccountId;
  // The key contains the account's id, so the draft shows whether the clean-up reaches storage as
  // well as secrets.
  device.storage.set(`tarvo.mobile.video-form.v1:${accountId}:1`, "draft");
  expect(state().options?.plan).toMatchObject({ eligible: true, ownedTeamCount: 1 });
  await flow.begin();
  await flow.sendCode();
  flow.setCode(await codeOf(service));
  await flow.verify();
  // Must follow verify: acceptState resets the consent at each new stage, so a tick set earlier
  // would be lost before confirm reads it.
  flow.toggleConsent();
  await flow.confirm();
  expect([state().result?.stage, error()]).toEqual(["submitted", ""]);
  expect([...device.storage.keys()].filter((key) => key.includes("video-form"))).toEqual([]);
  expect(device.secrets.has(sessionKey)).toBe(false);
  // The receipt outlives the session: finish refuses to drop it until the service's result may be
  // forgotten.
  await flow.finish();
  expect(error()).toBe("处理结果尚未结束，请保留原回执");

  // With two minutes gone at the service, query reads a newer result, after which finish removes
  // the receipt, the last secret on the phone.
  await control(service, "clock", { advanceMs: 2 * minute });
  await flow.query();
  await flow.finish();
  expect([app().loginState, app().erasureAccountId]).toEqual(["form", undefined]);
  expect(device.secrets.size).toBe(0);

  startPhone(other);
  expect((await openApp()).app()).toMatchObject({ user: undefined, loginState: "form" });
  const anew = caller(service, await openSession(service, phone));
  expect((await anew("session")).value.user.id).not.toBe(accountId);
});

test.each([
  ["the same number", phone],
  ["another number", "13655550199"],
])("whoever signs in anew with %s has the app, and can erase that account too", async (_, next) => {
  const service = createService({ now: Date.now });
  const device = await signedIn(service);
  startPhone(device);
  const first = await askForCode();
  first.flow.setCode(await codeOf(service));
  await first.flow.verify();
  first.flow.toggleConsent();
  await first.flow.confirm();
  expect(first.state().result?.stage).toBe("submitted");

  await control(service, "clock", { advanceMs: minute });
  // The first flow was never finished, so the earlier account's receipt is still stored when this
  // session joins it.
  device.secrets.set(sessionKey, await openSession(service, next));
  const { network } = device;
  // Offline, the start can't ask how the earlier request ended, and still must not lead the new
  // user into that erasure.
  device.network = () => Promise.reject(new TypeError("offline"));
  startPhone(device);
  const offline = (await startApp()).store.getState();
  expect(offline).toMatchObject({ restored: true, hasSession: true });
  expect(offline.erasureAccountId).toBeUndefined();

  device.network = network;
  startPhone(device);
  const { app, flow, state, error } = await openPage();
  // Goes through makeWay, which clears an earlier account's receipt away before a new one is
  // created.
  await flow.begin();
  expect([error(), state().request?.stage]).toEqual(["", "verify_phone"]);
  expect(state().receipt?.accountId).toBe(app().erasureAccountId);
});

test("a team that others work in, or that is paying, comes first", async () => {
  const service = createService({ now: Date.now });
  startPhone(await signedIn(service, "13800000001"));
  const { flow, state, error } = await openPage();
  const blockers = state().options?.plan.blockers;
  expect(blockers).toMatchObject([{ kind: "shared_team" }, { kind: "payment_in_doubt" }]);
  // The plan is checked before a receipt is created, so this refusal leaves none behind.
  await flow.begin();
  expect([error(), state().receipt]).toEqual(["请先处理账号中未完成的业务或原注销申请", undefined]);
});

test("a request that the service refuses leaves nothing to come back to", async () => {
  const service = createService({ now: Date.now });
  const device = await signedIn(service);
  startPhone(device);
  const { flow, state, error } = await openPage();
  const { network } = device;
  const refusal = { error: "已有另一项注销申请，请先核对或关闭", requestState: "not_applied" };
  // Only POST requests are refused, and only after the page has opened; all others still reach the
  // service.
  device.network = (request) =>
    request.method === "POST" ? Response.json(refusal, { status: 409 }) : network(request);
  await flow.begin();
  // Looks into the secrets too, since the flow's state could be empty while a stored receipt
  // brought the request back at the next start.
  expect([error(), state().receipt, device.secrets.has(receiptKey)]).toEqual([
    refusal.error,
    undefined,
    false,
  ]);
});

test("a damaged receipt lets the app start, and is told of once", async () => {
  const device = await signedIn(createService({ now: Date.now }));
  // Not valid JSON, so parsing fails; the text must move to the .unreadable key instead of being
  // lost.
  device.secrets.set(receiptKey, "{");
  startPhone(device);
  const { store } = await startApp();
  expect(store.getState()).toMatchObject({
    restored: true,
    bannerError: "原注销回执无法读取，已另存并重新开始",
  });
  expect(device.secrets.get(`${receiptKey}.unreadable`)).toBe("{");
});

test("another phone can't go on with a request, but close it", async () => {
  const service = createService({ now: Date.now });
  const first = await signedIn(service);
  await control(service, "clock", { advanceMs: minute });
  const second = await signedIn(service);
  startPhone(first);
  await (await openPage()).flow.begin();

  startPhone(second);
  const page = await openPage();
  expect(page.state().options?.activeRequest).toMatchObject({ sessionMatches: false });
  // Needs no receipt on this phone: the request's id comes from the options, which are read again
  // afterwards.
  await page.flow.cancelElsewhere();
  expect([page.state().options?.activeRequest, page.error()]).toEqual([undefined, ""]);

  startPhone(first);
  const { app, flow, state } = await openPage();
  // The first phone learns of the closing from the service, by the receipt it kept.
  expect(state().result?.stage).toBe("cancelled");
  await flow.finish();
  expect(app()).toMatchObject({ selectedTab: "我的", user: { name: "用户0123" } });
});

test("a lost answer to the last consent shows the end when the user thinks better of it", async () => {
  const service = createService({ now: Date.now });
  startPhone(await signedIn(service));
  const { flow, state, error } = await openPage();
  await flow.begin();
  await flow.sendCode();
  flow.setCode(await codeOf(service));
  await flow.verify();
  flow.toggleConsent();
  await control(service, "faults", { path: "mobile/account-erasure", kind: "reply-lost" });
  await flow.confirm();
  expect(error()).toBe("连接结果尚未确认，请使用原注销回执核对");
  // Closing can't undo a consent that got through. If the service answers 401 because the session
  // ended with the account, withLogin reads the result by the receipt and drops the error once
  // that result is final, so no login is asked for.
  await flow.cancel();
  expect([state().result?.stage, state().needsLogin, error()]).toEqual(["submitted", false, ""]);
});

test("a code that was asked for too soon is sent a minute later", async () => {
  const service = createService({ now: Date.now });
  const device = await signedIn(service);
  startPhone(device);
  const first = await askForCode();
  await first.flow.cancel();
  await first.flow.finish();

  startPhone(device);
  const { flow, state, error } = await openPage();
  await flow.begin();
  await flow.sendCode();
  // The refused send keeps its id in the receipt, so the next sendCode repeats that id instead of
  // drawing a new one.
  const id = state().receipt?.sendRequestId;
  expect([typeof id, error()]).toEqual(["string", "验证码发送过于频繁，请 60 秒后再试"]);
  // Sixty seconds, less two for the time the test itself takes.
  expect(flow.steps.sending.getState().pausedUntil).toBeGreaterThan(Date.now() + 58_000);
  await control(service, "clock", { advanceMs: minute });
  await flow.sendCode();
  expect([state().request?.send?.requestId, state().receipt?.sendRequestId]).toEqual([
    id,
    undefined,
  ]);
});

const shared = createService({ now: Date.now });
let people = 0;

/** Wants the account gone, or thinks better of it at the last moment; taps what the page offers. */
async function leavingUser(isSure: boolean): Promise<User> {
  people += 1;
  // The first user gets 13655550001, the next 13655550002. A number of their own keeps users of
  // the shared service from meeting each other's accounts.
  const number = `1365555${String(people).padStart(4, "0")}`;
  const token = await openSession(shared, number);
  const { id } = (await caller(shared, token)("session")).value.user;
  const draftKey = `tarvo.mobile.video-form.v1:${id}:1`;
  let isStarted = false;
  let isDone = false;
  let last = "";
  let taps = 0;

  async function visit(isOn: () => boolean) {
    const { app, flow } = await openApp();
    if (!flow) {
      // Without a flow there is neither a user nor a receipt. That is the end only if the app has
      // restored its state and found no session; otherwise the next visit looks again.
      isDone = app().restored && !app().hasSession;
      return;
    }
    const state = flow.store.getState;
    // Both loops count against the same 60 taps, so a flow that gets stuck ends and shows up as a
    // complaint.
    while (isOn() && !isDone && taps < 60) {
      taps += 1;
      const { options, receipt, request, result, isUnknown } = state();
      const { error } = flow.steps.state.getState();
      last = `${receipt?.action} ${request?.stage} ${result?.stage} ${error}`;
      // What can be done about a code or a deletion that is underway is to wait.
      await control(shared, "clock", { advanceMs: minute });
      if (!app().erasureAccountId) {
        isDone = true;
      } else if (result && result.stage !== "verify_phone" && result.stage !== "confirm") {
        if (!(await flow.finish())) await flow.query();
        isDone = !app().erasureAccountId;
      } else if (receipt && receipt.action !== "review") {
        // The consent or closing was already sent, so the outcome is asked for first. It is sent
        // again only if the query fails or the result still stands at confirm.
        if (!(await flow.query()) || state().result?.stage === "confirm") {
          if (receipt.action === "cancel") await flow.cancel();
          else if (state().request?.stage === "confirm") await consent();
        }
      } else if (!request && (options || receipt) && (!receipt || isUnknown)) {
        // A held receipt is registered again only when the service has never heard of it;
        // otherwise its request is queried.
        await flow.begin();
      } else if (request?.stage === "verify_phone") {
        // A failed send leaves no new code to type.
        if (!(await flow.sendCode())) continue;
        flow.setCode(await codeOf(shared, number));
        await flow.verify();
      } else if (request?.stage === "confirm") {
        await (isSure ? consent() : flow.cancel());
      } else {
        await flow.query();
      }
    }
    flow.close();

    function consent() {
      // Toggling a consent that is already set would withdraw it.
      if (!state().consent) flow?.toggleConsent();
      return flow?.confirm();
    }
  }

  return {
    network: (request) => shared.fetch(request),
    async use(device, isOn) {
      // Only the first use fills the device. Doing it again after a restart would put back what
      // the erasure had removed.
      if (!isStarted) {
        device.secrets.set(sessionKey, token);
        device.storage.set(draftKey, "draft");
      }
      isStarted = true;
      while (isOn() && !isDone && taps < 60) {
        taps += 1;
        // A visit may break off at any point; the next one reads receipt and service afresh.
        await visit(isOn).catch(() => {});
      }
    },
    async complaint(device) {
      // Judged after an undisturbed start, so only what the phone and the service kept counts.
      device.mishap = undefined;
      startPhone(device);
      const { app } = await openApp();
      const isGone = (await caller(shared, token)("session")).status === 401;
      const isEnded = isDone && !device.secrets.has(receiptKey);
      const isSignedIn = app().user !== undefined;
      const traces = [
        isGone,
        !isSignedIn,
        !device.secrets.has(sessionKey),
        !device.storage.has(draftKey),
      ];
      // All four must agree with the wish: all true for a user who is gone, all false for one who
      // stays. A mix such as true, true, false, true is wrong for both.
      const isRight = traces.every((trace) => trace === isSure);
      return isEnded && isRight ? undefined : `${traces}, the user saw "${last}"`;
    },
  };
}

test.each([
  ["wants to go is gone", true],
  ["thinks better of it stays", false],
])("whatever goes wrong, who %s", async (_, isSure) => {
  // Each call of the factory makes a new user with an account of their own.
  expect(await killSweep(() => leavingUser(isSure))).toEqual([]);
});
