/*
 * Drives the whole shell without a screen, against a service that runs in the same process and a
 * simulated phone. A test switches a device on, acts through the object that openApp returns, and
 * reads the store. What the phone keeps lives on the device, so switching the same device on again
 * plays a restart. Failures are ordered from the service through its control calls, and waiting is
 * done on the state of the store instead of on timers.
 */
import { createService } from "@service/service";
import { caller, control, openSession } from "@service/testing/signIn";
import type { Product } from "@/core/products";
import { killSweep, type User } from "@/core/testing/killSweep";
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

type Service = ReturnType<typeof createService>;

const drawing = { id: 306, title: "AI绘图" };
const richPhone = "13800000001";
/**
 * Has to be the key under which the app itself looks for its session, or signedInDevice would
 * start signed out.
 */
const sessionKey = "tarvo.mobile.session.v1";

/**
 * Requests of the app go straight into the service's fetch function, so no real network is
 * involved.
 */
const newDevice = (service: Service): Device => createDevice((request) => service.fetch(request));

/**
 * Given a device that was used before, this is a restart: the new shell starts with an empty store
 * and finds just what the device has kept. The phone must be started before openApp imports the
 * app's modules.
 */
function switchOn(device: Device, product?: Product) {
  startPhone(device);
  return openApp(product);
}

/** What a test does with the app in place of a screen. */
async function openApp(product: Product = "merged") {
  const { createShell } = await import("./shell");
  const { start, bootstrap } = await import("./startUp");
  const { sync } = await import("./refresh");
  const { askLogin, finishLogin, logout } = await import("./login");
  const { openOriginalWork } = await import("./reopening");
  const { navigate, pullToRefresh, showSettings, switchEdition } = await import("./navigation");
  const { openOrlimFeature } = await import("./routing");
  const { showTeams, changeTeam } = await import("./teams");
  const { pageKey } = await import("./pageKey");
  const { leaveErasure, openErasure, submittedErasure } = await import("./erasure");
  const { sendSmsCode, signInWithSms } = await import("@/core/session/signIn");
  const { request } = await import("@/core/net/accountClient");
  const { changeForeground } = await import("@/platform/testing/foreground");
  const shell = createShell(product);
  // Not awaited, so a test gets hold of the app while the first read is still going on. Several
  // tests act in exactly that gap.
  start(shell);

  const state = shell.store.getState;
  /** Resolves at the very moment, before the app goes on. */
  const until = (isTrue: () => unknown) =>
    new Promise<void>((resolve) => {
      // Subscribing comes first because check calls stop, which must already be assigned when the
      // condition holds at once. The listener runs inside the store's update, so the first moment
      // at which the condition is true is caught, even if it passes again. There is no time limit:
      // a condition that stays false leaves the test hanging until the runner ends it.
      const stop = shell.store.subscribe(check);
      function check() {
        if (!isTrue()) return;
        stop();
        resolve();
      }
      check();
    });

  return {
    state,
    until,
    // Resolves at once if nothing is being refreshed, so whatever causes the refresh has to come
    // before it. After a start this works because the store begins with refreshing set to true.
    refreshed: () => until(() => !state().refreshing),
    checked: () => until(() => !state().checking),
    // Goes the whole way of a user: the code is ordered, read back from the service in place of a
    // text message, and handed in. finishLogin comes last, since it is the step that tells the
    // shell about the session.
    async signIn(service: Service, phone = richPhone) {
      await sendSmsCode(phone);
      const { code } = await control(service, `codes?phone=${phone}`);
      await signInWithSms(phone, code);
      await finishLogin(shell);
    },
    // Leaves the app and returns without a pause. The refresh that follows is not awaited here, so
    // tests add refreshed.
    comeBack() {
      changeForeground(false);
      changeForeground(true);
    },
    request,
    askLogin: (intent: Parameters<typeof askLogin>[1]) => askLogin(shell, intent),
    openWork: (work: Parameters<typeof openOriginalWork>[1]) => openOriginalWork(shell, work),
    key: () => pageKey(state()),
    bootstrap: () => bootstrap(shell),
    sync: () => sync(shell),
    pullToRefresh: () => pullToRefresh(shell),
    logout: () => logout(shell),
    openErasure: (accountId: string) => openErasure(shell, accountId),
    submittedErasure: (accountId: string) => submittedErasure(shell, accountId),
    leaveErasure: () => leaveErasure(shell),
    goBack: async () => (await import("../pages/pages")).goBack(shell),
    switchEdition: () => switchEdition(shell),
    showTeams: () => showTeams(shell),
    changeTeam: (teamId: number) => changeTeam(shell, teamId),
    openSettings: () => showSettings(shell, "设置"),
    navigate: (tab: Parameters<typeof navigate>[1]) => navigate(shell, tab),
    tap: (entry: Parameters<typeof openOrlimFeature>[1]) => openOrlimFeature(shell, entry),
  };
}

/**
 * Puts a session of the service directly into the phone's storage, so the app starts signed in
 * without passing the form.
 */
async function signedInDevice(service: Service) {
  const device = newDevice(service);
  device.secrets.set(sessionKey, await openSession(service, richPhone));
  return device;
}

const newService = () => createService({ now: Date.now });

test("someone signed out who taps a tool signs in and gets it, also after a restart", async () => {
  const service = newService();
  const device = newDevice(service);
  const app = await switchOn(device);
  await app.refreshed();
  expect(app.state()).toMatchObject({ restored: true, hasSession: false, bannerError: "" });
  app.tap(drawing);
  expect(app.state().loginState).toBe("form");
  await app.signIn(service);
  // The tool tapped while signed out opens by itself after the sign-in, now tied to the team of
  // the account that was just read.
  expect(app.state()).toMatchObject({
    loginState: "closed",
    user: { name: "林小满" },
    openFeature: { kind: "Drawing", teamId: app.state().workspace?.teamId },
  });

  const next = await switchOn(device);
  await next.refreshed();
  expect(next.state().user).toEqual(app.state().user);
  await next.logout();
  expect(next.state()).toMatchObject({ user: undefined, workspace: undefined, bannerError: "" });

  // A third start shows that signing out also removed the session from the phone, and not just
  // from the store.
  const last = await switchOn(device);
  await last.refreshed();
  expect(last.state().hasSession).toBe(false);
});

test("a rejected session leads to the sign-in form and is forgotten", async () => {
  const service = newService();
  const device = await signedInDevice(service);
  const app = await switchOn(device);
  await app.refreshed();
  // The settings are opened first so that the test can see them closed again when the session is
  // refused.
  app.navigate("我的");
  app.openSettings();
  // A 401 is an answer about the session itself, so the app forgets it. A 503, as in the later
  // tests, says nothing about the session and leaves the user signed in.
  const refusal = { path: "session", kind: "status", status: 401, body: { error: "请重新登录" } };
  await control(service, "faults", refusal);
  await app.sync();
  expect(app.state()).toMatchObject({
    loginState: "form",
    user: undefined,
    settingsSection: undefined,
  });
  expect(device.secrets.size).toBe(0);
});

test("a locked phone loses nothing and starts once it is unlocked", async () => {
  const device = await signedInDevice(newService());
  const { secrets } = device;
  // Whatever is asked of the storage comes back as a function that throws, so reading, writing and
  // deleting fail alike. The real entries stay untouched behind the proxy and are put back below.
  device.secrets = new Proxy(secrets, {
    get: () => () => {
      throw new Error("the phone is locked");
    },
  });
  const app = await switchOn(device);
  await app.refreshed();
  expect(app.state()).toMatchObject({
    restored: false,
    restoreError: "无法核对本机恢复记录，请解锁设备后重试。原记录不会被自动清除。",
  });
  device.secrets = secrets;
  // The failed start left restored at false, so the same app can run its start again without a
  // restart.
  await app.bootstrap();
  expect(app.state()).toMatchObject({ restored: true, user: { name: "林小满" } });
});

const accountOf = async (service: Service, token = "") =>
  (await caller(service, token)("session")).value.user.id;

/**
 * Leaves the record of an erasure begun in an earlier run. It has to be written before the device
 * is switched on, because the takeover is decided at the start; the tests vary just the account.
 */
function keepErasure(device: Device, accountId: string) {
  const receipt = {
    version: 1,
    accountId,
    requestId: "3c4d9f1e-8a5b-4c7d-9e2f-1a2b3c4d5e6f",
    secret: "s".repeat(43),
    snapshot: "a".repeat(64),
    policyVersion: "2026-12-01",
    action: "review",
  };
  device.secrets.set("tarvo.mobile.account-erasure.v1", JSON.stringify(receipt));
}

test("an erasure that was begun takes over a start, but no return to the app", async () => {
  const service = newService();
  const device = await signedInDevice(service);
  const accountId = await accountOf(service, device.secrets.get(sessionKey));
  keepErasure(device, accountId);
  const app = await switchOn(device);
  await app.refreshed();
  // The session is known and the storage is read, yet the page belongs to the erasure. Coming back
  // to the app and an explicit sync must both leave that as it is and bring up no sign-in form.
  const takenOver = { erasureAccountId: accountId, restored: true, hasSession: true };
  expect(app.state()).toMatchObject(takenOver);
  app.comeBack();
  await app.sync();
  expect(app.state()).toMatchObject({ ...takenOver, loginState: "closed" });
  await app.leaveErasure();
  expect(app.state()).toMatchObject({ selectedTab: "我的", user: { name: "林小满" } });

  // Once the erasure has been left, a further return to the app must not bring it back over the
  // tool that is open.
  app.tap(drawing);
  await app.checked();
  app.comeBack();
  await app.refreshed();
  expect(app.state().openFeature).toMatchObject({ kind: "Drawing" });
});

test("the page of an erasure stays when its account is gone", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  const accountId = app.state().user?.id ?? "";
  app.openErasure(accountId);
  // Taken while the account still exists and compared once it is gone. An equal key is how these
  // tests tell that a page was kept and not replaced by a new one.
  const key = app.key();
  await app.submittedErasure(accountId);
  expect(app.state()).toMatchObject({ hasSession: false, user: undefined });
  expect(app.key()).toBe(key);
});

test("someone else's erasure keeps nobody from the app", async () => {
  const service = newService();
  const device = await signedInDevice(service);
  // The record belongs to a different account from the one signed in on this phone, so the start
  // ignores it.
  keepErasure(device, await accountOf(service, await openSession(service, "13700000001")));
  const app = await switchOn(device);
  await app.refreshed();
  expect(app.state().user).toMatchObject({ name: "林小满" });
  expect(app.state().erasureAccountId).toBeUndefined();

  // With the session gone nobody contradicts the record, and the erasure takes over again. This
  // also shows that the first start did not delete it. Signing in as a third account then ends the
  // takeover.
  device.secrets.delete(sessionKey);
  const next = await switchOn(device);
  await next.refreshed();
  expect(next.state().erasureAccountId).toBeDefined();
  await next.signIn(service, "13700000002");
  expect(next.state().user).toMatchObject({ name: "用户0002" });
  expect(next.state().erasureAccountId).toBeUndefined();
});

test("a page stays as it is while the account is read, and waits for it", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  // At this moment the phone's storage is read but the account is not, so there is a session
  // without a user.
  await app.until(() => app.state().restored);
  app.navigate("同款");
  const key = app.key();
  const navigation = { category: 63, page: 1, query: "", applied: null, searchPage: 1 };
  // Asks for a favourite in that gap. Since a session exists, no form appears; the wish waits and
  // is carried out once the user is known, which shows as favoriteOnOpen 5 on an otherwise
  // unchanged page.
  app.askLogin({ favoriteId: 5, navigation: { ...navigation, searchOpen: false, detailId: 5 } });
  expect([app.state().loginState, app.state().user]).toEqual(["closed", undefined]);
  await app.until(() => app.state().user);
  expect(app.key()).toBe(key);
  expect(Object.values(app.state().templateNavigation)).toMatchObject([{ favoriteOnOpen: 5 }]);
});

test("the list of all tools opens over the home page, which stays as it is", async () => {
  const app = await switchOn(newDevice(newService()));
  const home = app.key();
  app.navigate("全部");
  expect(app.key()).toBe(home);
});

test("who signs out is signed out at once, whatever the service says", async () => {
  const service = newService();
  const device = await signedInDevice(service);
  const app = await switchOn(device);
  await app.refreshed();
  const { network } = device;
  // Stays at -1 if no request goes out, so the 0 expected below proves two things: a request was
  // sent, and the phone's storage was already empty by then.
  let secretsThen = -1;
  device.network = (request) => {
    secretsThen = device.secrets.size;
    // The sign-out request fails while other requests pass. The user is signed out on the phone
    // all the same, and the banner says that the service has not confirmed it.
    return new URL(request.url).pathname.endsWith("logout")
      ? Response.json({}, { status: 503 })
      : network(request);
  };
  await app.logout();
  expect(secretsThen).toBe(0);
  expect(app.state()).toMatchObject({
    hasSession: false,
    bannerError: "本机已退出，服务端退出请求未确认",
  });
});

test("a list of teams that comes late covers nothing", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  app.navigate("我的");
  // The promise is kept and not awaited, so the settings open while the list is still on its way.
  // When it arrives it has to be dropped.
  const teams = app.showTeams();
  app.openSettings();
  await teams;
  expect(app.state()).toMatchObject({ teamList: undefined, settingsSection: "设置" });
});

test("work in the making opens in its tool, with the template that it was ordered with", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  const { user, workspace } = app.state();
  const { orlimTemplates } = await import("@/templates/orlimTemplateCatalog");
  const templateId = orlimTemplates.find(({ insId }) => insId === 307)?.id;
  const work = { accountId: user?.id, teamId: Number(workspace?.teamId), requestId: "r1" };
  await app.openWork({ ...work, profileId: 307, templateId });
  await app.checked();
  expect(app.state().openFeature).toMatchObject({
    kind: "Tool",
    profileId: 307,
    initialTemplate: { id: templateId },
  });
  // Without a profile and a template the same work leads to the voice clone page. With a team
  // other than the current one, as with 999 below, it is refused with a notice.
  await app.openWork(work);
  await app.checked();
  expect(app.state().openFeature).toMatchObject({ kind: "VoiceClone" });
  await app.openWork({ ...work, teamId: 999, profileId: 307 });
  await app.checked();
  expect(app.state().notice).toBe("当前团队已变化，请重新打开任务消息");
});

test("taps right after the start neither lose the user nor ask for a sign-in", async () => {
  const device = await signedInDevice(newService());
  const app = await switchOn(device);
  await app.until(() => app.state().restored);
  expect(app.state().user).toBeUndefined();
  app.navigate("消息");
  app.tap(drawing);
  // The tap waits for the running read of the account, shown by checking, and does not take the
  // missing user for someone signed out.
  expect(app.state()).toMatchObject({ checking: "AIGC", loginState: "closed" });
  await app.checked();
  expect(app.state()).toMatchObject({
    refreshing: false,
    user: { name: "林小满" },
    openFeature: { kind: "Drawing" },
  });
});

test("without a connection such a tap tells why, and the next one tries again", async () => {
  const service = newService();
  const device = await signedInDevice(service);
  // One such fault fails one request: it is spent on the first attempt, so the second tap gets
  // through.
  await control(service, "faults", { path: "session", kind: "status", status: 503 });
  const app = await switchOn(device);
  await app.until(() => app.state().restored);
  app.tap(drawing);
  await app.checked();
  expect(app.state()).toMatchObject({ notice: "服务繁忙，请稍后重试", loginState: "closed" });
  app.tap(drawing);
  await app.checked();
  expect(app.state().openFeature).toBeDefined();
});

test("a lost connection on the way back into the app takes nothing away that is open", async () => {
  const service = newService();
  const app = await switchOn(await signedInDevice(service));
  await app.refreshed();
  app.tap(drawing);
  await app.checked();
  const { openFeature } = app.state();
  const key = app.key();

  // Just the read of the workspace fails. The workspace becomes unknown, but the scope outlasts
  // it, so the open feature and the page key have to stay the same.
  await control(service, "faults", { path: "commerce/workspace", kind: "status", status: 503 });
  app.comeBack();
  await app.refreshed();
  expect(app.state()).toMatchObject({ workspace: undefined, bannerError: "服务繁忙，请稍后重试" });
  expect([app.state().openFeature, app.key()]).toEqual([openFeature, key]);

  app.comeBack();
  await app.refreshed();
  expect(app.state()).toMatchObject({ workspace: expect.anything(), bannerError: "" });
  expect([app.state().openFeature, app.key()]).toEqual([openFeature, key]);
});

test("a team that was changed elsewhere closes what is open", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  app.navigate("我的");
  await app.showTeams();
  const { teamList = [], workspace } = app.state();
  const other = teamList.find(({ id }) => id !== workspace?.teamId)?.id ?? 0;
  app.tap(drawing);
  await app.checked();
  // Changes the team at the service without telling the shell, as another device would. The app
  // learns of it on its return and closes the tool, which belonged to the former team.
  await app.request("desktop-workspaces", { action: "switch", teamId: other });
  app.comeBack();
  await app.refreshed();
  expect(app.state()).toMatchObject({ openFeature: undefined, workspace: { teamId: other } });
});

test("whoever goes back to the account page finds there what has changed meanwhile", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  app.navigate("我的");
  await app.refreshed();
  app.openSettings();
  const other = app.state().workspace?.teamId === 2 ? 1 : 2;
  await app.request("desktop-workspaces", { action: "switch", teamId: other });
  // Set up before going back, so the change cannot be missed. The test passes by this promise
  // being fulfilled; the new team has to arrive without any refresh being asked for here.
  const isSeen = app.until(() => app.state().workspace?.teamId === other);
  await app.goBack();
  await isSeen;
});

test("a change of team is believed only when the service reports the new one", async () => {
  const service = newService();
  const app = await switchOn(await signedInDevice(service));
  await app.refreshed();
  const before = app.state().workspace?.teamId;
  app.navigate("我的");
  await app.showTeams();
  const other = app.state().teamList?.find(({ id }) => id !== before)?.id ?? 0;
  // The first change of team is refused, so the old team must stay, and switchingTeam must be
  // released or the list would remain busy. The second attempt meets no fault.
  await control(service, "faults", { path: "desktop-workspaces", kind: "status", status: 503 });
  await app.changeTeam(other);
  expect(app.state()).toMatchObject({
    workspace: { teamId: before },
    bannerError: "服务繁忙，请稍后重试",
    switchingTeam: false,
  });
  await app.changeTeam(other);
  expect(app.state()).toMatchObject({ workspace: { teamId: other }, bannerError: "" });
});

test("of two tools tapped one after the other the second opens", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  // Neither tap is awaited, so the second overtakes the first while it is still being checked.
  // Going back then closes the one open feature and gives true, and gives false when nothing is
  // left to close.
  app.tap(drawing);
  app.tap({ id: 339, title: "小说成片" });
  await app.checked();
  expect(app.state().openFeature).toMatchObject({ kind: "Novel", root: 339 });
  expect(await app.goBack()).toBe(true);
  expect([app.state().openFeature, await app.goBack()]).toEqual([undefined, false]);
});

test("a tool that was asked for gives way to a pull to refresh, and nothing waits for it", async () => {
  const app = await switchOn(await signedInDevice(newService()));
  await app.refreshed();
  // The refresh makes the tap outdated, and an outdated run does not clear its own checking mark.
  // The mark is therefore checked as well, since it would otherwise stay for good.
  app.tap(drawing);
  app.pullToRefresh();
  await app.refreshed();
  expect(app.state()).toMatchObject({ checking: undefined, openFeature: undefined });
});

test("the merged app remembers the edition, the others have only their own", async () => {
  const device = newDevice(newService());
  const app = await switchOn(device);
  await app.switchEdition();
  expect(app.state().commerceEdition).toBe(true);
  const next = await switchOn(device);
  // The stored choice is read after the start, so it has to be waited for.
  await next.until(() => next.state().commerceEdition);

  // The device still holds the commerce choice made above. The orlim app must start and stay
  // without it, although it finds the same storage and is asked to switch.
  for (const [product, isCommerce] of [
    ["orlim", false],
    ["lumo", true],
  ] as const) {
    const single = await switchOn(device, product);
    await single.switchEdition();
    await single.refreshed();
    expect(single.state().commerceEdition).toBe(isCommerce);
  }
});

/** Wants to be signed in, and to stay so. */
function newcomer(): User {
  // Service and count are kept outside use, so they survive a phone that is switched off halfway,
  // and each newcomer gets a service of its own.
  const service = newService();
  let tries = 0;
  return {
    network: (request) => service.fetch(request),
    async use(_, isOn) {
      const app = await openApp();
      await app.refreshed();
      // Stops when the phone goes off, when the user is there, or after nine tries, so that a
      // lasting fault ends in a complaint and not in an endless loop.
      while (isOn() && !app.state().user && tries < 9) {
        tries += 1;
        // Each try picks up where the last one stopped: storage that was not read is read again, a
        // known session is synced, and without one the sign-in is repeated. A sign-in that fails
        // moves the service's clock on by a minute before the next try.
        if (!app.state().restored) await app.bootstrap();
        else if (app.state().hasSession) await app.sync();
        else
          await app.signIn(service).catch(() => control(service, "clock", { advanceMs: 60_000 }));
      }
    },
    async complaint(device) {
      // The verdict is given without further trouble: after one more start, the user has to be
      // there from what the phone has kept, without signing in again.
      device.mishap = undefined;
      const app = await switchOn(device);
      await app.refreshed();
      const { user, bannerError } = app.state();
      return user ? undefined : `signed out after ${tries} tries: ${bannerError}`;
    },
  };
}

test("whatever goes wrong once, who signs in ends up signed in", async () => {
  // The sweep is given the function and not a finished user, so it can make a fresh newcomer for
  // each run. An empty list means that no run ended in a complaint.
  expect(await killSweep(newcomer)).toEqual([]);
});
