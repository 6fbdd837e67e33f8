import { caller, openSession } from "@service/testing/signIn";
import { openWorkTeam, orders, pass } from "@service/testing/workTeam";
import { killSweep, type User } from "@/core/testing/killSweep";
import { openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";
import { readWorkPage, type WorkRecord } from "../workRecords";

const journalKey = "tarvo.mobile.work-share.v1";

/** Opens the screen for a work on the phone that was started last. */
async function openScreen(work?: WorkRecord) {
  const { accountId, teamId } = await openApp();
  const { createWorkShareFlow } = await import("./workShareFlow");
  const flow = createWorkShareFlow({ accountId, teamId, work });
  const opening = flow.open();
  const error = () => flow.steps.state.getState().error;
  return { flow, opening, state: flow.store.getState, error };
}

async function openTeam() {
  const team = await openWorkTeam();
  const device = signedInDevice(team.service, team.token);
  startPhone(device);
  const journal = () => [...device.storage].find(([key]) => key.startsWith(journalKey));
  return { ...team, device, journal, film: await team.savedFilm() };
}

test("a link is made, copied, changed and withdrawn", async () => {
  const { device, film, journal, service } = await openTeam();
  const { flow, opening, state } = await openScreen(film);
  await opening;
  flow.edit({ consent: true, hasPassword: true, pin: "4821" });
  await flow.create();
  expect(state()).toMatchObject({ view: "detail", share: { state: "created", hasPassword: true } });
  expect([journal(), JSON.stringify([...device.storage])]).toEqual([
    undefined,
    expect.not.stringContaining("4821"),
  ]);
  await flow.copy();
  const link = device.clipboard;
  expect(link).toMatch(/^https:\/\/www\.tarvo\.test\/shareVideo\?link_code=[0-9a-f]{48}$/);
  flow.startEditing();
  flow.edit({ name: "夏季新品", pinAction: "remove" });
  await flow.saveSettings();
  expect(state().share).toMatchObject({ name: "夏季新品", hasPassword: false, version: 2 });
  expect((await service.request(link)).status).toBe(200);
  await flow.revoke();
  expect([state().share?.state, (await service.request(link)).status]).toEqual(["revoked", 404]);
});

test("a film that is not the team's yet is saved first", async () => {
  const { order, finished, service, token, works } = await openWorkTeam();
  await order(orders.film);
  const [film] = await finished(1);
  startPhone(signedInDevice(service, token));
  const { flow, opening, state } = await openScreen(film);
  await opening;
  await flow.saveFilm();
  await pass(2000);
  await flow.saveFilm();
  expect([state().isSaved, (await works()).items[0]?.fileId]).toEqual([true, expect.any(Number)]);
});

test("a colleague's film is saved and shared too, without telling what was wished for", async () => {
  const maker = await openWorkTeam("13900000101");
  await maker.order(orders.film);
  await maker.finished(1);
  const { service, teamId } = maker;
  const token = await openSession(service, "13800000001");
  startPhone(signedInDevice(service, token));
  const { accountId } = await openApp();
  const call = caller(service, token);
  const { value } = await call(`mobile/works?teamId=${teamId}&page=1&size=20`);
  const [film] = readWorkPage(value, accountId, teamId, 1, 20).items;
  const { flow, opening, state } = await openScreen(film);
  await opening;
  await flow.saveFilm();
  await pass(2000);
  await flow.saveFilm();
  flow.edit({ consent: true });
  await flow.create();
  expect(state()).toMatchObject({ isSaved: true, share: { state: "created", videoCount: 1 } });
  const task = await call(`mobile/video/tasks/${film?.id}?teamId=${teamId}`);
  expect(JSON.stringify(task)).not.toContain(orders.film.prompt);
  const guest = caller(service, await openSession(service, "13900000104"));
  const saving = await guest(`mobile/video/tasks/${film?.id}/archive`, { teamId });
  expect(saving.status).toBe(403);
});

test("a wish that can't be read is set aside, and the next link can be made", async () => {
  const { device, film, accountId, teamId } = await openTeam();
  device.storage.set(`${journalKey}:${accountId}:${teamId}`, '{"version":2}');
  const { flow, opening, state } = await openScreen(film);
  await opening;
  expect([state().notice, state().view]).toEqual([
    "原分享操作记录无法读取，已另存并重新开始",
    "form",
  ]);
  flow.edit({ consent: true });
  await flow.create();
  expect(state().share?.state).toBe("created");
});

test("a refused wish leaves the form as it was, free for another one", async () => {
  const { film, trash, journal } = await openTeam();
  const { flow, opening, state, error } = await openScreen(film);
  await opening;
  await trash(film.fileId);
  flow.edit({ consent: true });
  await flow.create();
  expect([error(), state().view, journal()]).toEqual([
    "所选成片尚未保存到团队素材或已被删除",
    "form",
    undefined,
  ]);
});

test("names of works become names of links", async () => {
  const { shareName } = await import("./shareForm");
  expect(shareName(` 新品\n\t预告${"😀".repeat(200)}`)).toBe(`新品 预告${"😀".repeat(95)}`);
});

type Team = Awaited<ReturnType<typeof openWorkTeam>>;

/** Wants one link, renames it, and withdraws it; taps what the page offers. */
function sharingUser({ service, token, call, teamId }: Team, film: WorkRecord): User {
  const links = new Set<string>();
  let mostLive = 0;
  let seen: "nothing" | "created" | "renamed" | "withdrawn" = "nothing";
  let taps = 0;

  async function visit(isOn: () => boolean) {
    const { flow, opening, state } = await openScreen(seen === "nothing" ? film : undefined);
    // People see the page at once, not when its last step has ended.
    flow.store.subscribe(({ share }) => {
      if (!isOn()) return;
      if (share?.state === "created") {
        links.add(share.publicPath);
        if (seen === "nothing") seen = "created";
        if (share.name === "新名字") seen = "renamed";
      }
      if (share?.state === "revoked" && seen === "renamed") seen = "withdrawn";
    });
    await opening;
    while (isOn() && seen !== "withdrawn" && taps < 60) {
      taps += 1;
      const { total } = await call(`work-shares?teamId=${teamId}&page=1`);
      mostLive = Math.max(mostLive, total);
      const { view, share, pending, isEditing, isInDoubt, isReady } = state();
      if (!isReady) return;
      if (pending) {
        await flow.check();
        if (state().share?.state === "not_found") await flow.stop();
      } else if (view === "form") {
        flow.edit({ consent: true });
        await flow.create();
      } else if (view === "history") {
        const [first] = flow.list.getState().rows;
        if (first) await flow.view(first);
        else if (await flow.loadList()) {
          // What they wanted to withdraw is not there any more.
          if (flow.list.getState().rows.length === 0) seen = "withdrawn";
        }
      } else if (share?.state === "cancelled") flow.startAnew();
      else if (share?.state !== "created") await flow.loadList();
      else if (seen === "renamed") await flow.revoke();
      else if (isInDoubt) await flow.checkSettings();
      else if (!isEditing) flow.startEditing();
      else {
        flow.edit({ name: "新名字" });
        await flow.saveSettings();
      }
    }
    flow.close();
  }

  return {
    network: (request) => service.fetch(request),
    async use(device, isOn) {
      device.secrets.set("tarvo.mobile.session.v1", token);
      while (isOn() && seen !== "withdrawn" && taps < 60) {
        taps += 1;
        await visit(isOn).catch(() => {});
      }
    },
    async complaint() {
      const replies = await Promise.all(
        [...links].map((path) => service.request(`https://www.tarvo.test${path}`)),
      );
      const live = replies.filter(({ status }) => status !== 404).length;
      return seen === "withdrawn" && live === 0 && mostLive === 1
        ? undefined
        : `"${seen}", ${live} links open, ${mostLive} at once`;
    },
  };
}

test("whatever goes wrong, there is one link, and none after it was withdrawn", async () => {
  const team = await openWorkTeam();
  const film = await team.savedFilm();
  expect(await killSweep(() => sharingUser(team, film))).toEqual([]);
});
