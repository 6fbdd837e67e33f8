import { randomUUID } from "node:crypto";
import { workShareResult } from "@/works/shares/workShareRecords";
import { signIn } from "../testing/signIn";
import { openWorkTeam, pass } from "../testing/workTeam";

const day = 24 * 3600_000;
const form = { "Content-Type": "application/x-www-form-urlencoded" };

async function openShare(change: object = {}) {
  const team = await openWorkTeam();
  const { accountId, teamId, call, service } = team;
  const film = await team.savedFilm();
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  const wish = {
    requestId,
    workIds: [film.id],
    name: "新品预告",
    allowDownload: false,
    validDays: 7,
    pin: "",
    shareConsent: true,
    ...change,
  };
  const ask = async (path: string, body?: object) => {
    const reply = await call(`work-shares${path}`, body);
    return reply.error ? reply : workShareResult(reply, accountId, teamId);
  };
  const share = await ask("", wish);
  /** What a browser sees of the link that knows nothing of the app. */
  const visit = (path = "", options?: RequestInit) => {
    const [place, query] = share.publicPath.split("?");
    return service.request(`https://www.tarvo.test${place}${path}?${query}`, options);
  };
  const enter = (pin: string) => visit("", { method: "POST", headers: form, body: `pin=${pin}` });
  return { ...team, film, wish, requestId, ask, share, visit, enter };
}

test("a link shows the film to anyone, until it ends or is withdrawn", async () => {
  const { film, wish, share, ask, visit } = await openShare();
  expect(share).toMatchObject({ version: 1, videoCount: 1, expired: false, hasPassword: false });
  expect(await ask("", wish)).toEqual(share);
  expect(await (await visit()).text()).toContain("新品预告");
  const played = await visit(`/${film.fileId}`, { headers: { Range: "bytes=0-9" } });
  expect([played.status, played.headers.get("Content-Type")]).toEqual([206, "video/mp4"]);
  expect((await visit(`/${film.fileId}`.replace(/\d+/, "1"))).status).toBe(404);

  await pass(8 * day);
  expect([(await visit()).status, (await visit(`/${film.fileId}`)).status]).toEqual([410, 403]);
  const { name, allowDownload } = share;
  const settings = { name, allowDownload, pinAction: "keep", validDays: 0, expectedVersion: 1 };
  expect(await ask(`/${share.id}/update`, settings)).toMatchObject({ version: 2, expired: false });
  expect((await visit()).status).toBe(200);
  const other = { ...settings, name: "别名" };
  expect((await ask(`/${share.id}/update`, other)).error).toMatch("已在其他设备更改");

  const revoked = { state: "revoked", id: share.id, version: 3 };
  expect(await ask(`/${share.id}/revoke`, { expectedVersion: 2 })).toEqual(revoked);
  expect(await ask(`/${share.id}/revoke`, { expectedVersion: 2 })).toEqual(revoked);
  expect([(await visit()).status, (await visit(`/${film.fileId}`)).status]).toEqual([404, 403]);
});

test("each file behind a PIN asks for it, and guessing soon takes long", async () => {
  const { film, visit, enter } = await openShare({ pin: "4821" });
  expect(await (await visit()).text()).toContain("输入访问密码");
  expect((await visit(`/${film.fileId}`)).status).toBe(403);
  const entered = await enter("4821");
  const Cookie = entered.headers.get("Set-Cookie")?.split(";")[0] ?? "";
  expect((await visit(`/${film.fileId}`, { headers: { Cookie } })).status).toBe(200);
  const guesses = await Promise.all(["0000", "0001", "0002", "0003", "0004"].map(enter));
  expect(guesses.map(({ status }) => status)).toEqual([403, 403, 403, 403, 403]);
  expect((await enter("4821")).status).toBe(429);
  await pass(31_000);
  expect((await enter("4821")).status).toBe(303);
});

test("a wish that was stopped makes no link, also when it comes late", async () => {
  const { teamId, ask, wish, requestId, visit } = await openShare();
  const stop = { revokeExisting: true };
  expect((await ask(`/requests/${requestId}/cancel`, stop)).state).toBe("revoked");
  expect((await visit()).status).toBe(404);
  const late = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c12";
  expect((await ask(`/requests/${late}?teamId=${teamId}`)).state).toBe("not_found");
  expect((await ask(`/requests/${late}/cancel`, stop)).state).toBe("cancelled");
  expect((await ask("", { ...wish, requestId: late })).state).toBe("cancelled");
});

test("whoever may share no more still learns what became of earlier wishes", async () => {
  const { service, call, teamId, wish } = await openShare();
  const guest = await signIn(service, "13655550123");
  const { accountId: uid } = (await guest("commerce/workspace")).value;
  const rights = { roleId: 3, download_material: 1, publish_video: 1, page_access_permission: [1] };
  const change = (operation: string, fields: object) =>
    call("teams", { requestId: randomUUID(), operation, ...rights, ...fields });
  const invitation = { account: "", creator_auth: 1, scope: "none", projectIds: [] };
  const { code } = (await change("invite", invitation)).result;
  await guest("mobile/teams", { requestId: randomUUID(), operation: "join", code });

  const send = (fields: object, path = "") =>
    guest(`mobile/work-shares${path}`, { teamId, ...fields });
  const share = () => send({ ...wish, requestId: randomUUID() });
  const [first, second] = [(await share()).value, (await share()).value];
  const settings = { name: "新名", allowDownload: true, validDays: 1, expectedVersion: 1 };
  const repeated = [
    () => send({ ...settings, pinAction: "set", pin: "4821" }, `/${first.id}/update`),
    () => send({ expectedVersion: 1 }, `/${second.id}/revoke`),
  ];
  const replies = await Promise.all(repeated.map((ask) => ask()));
  expect(replies.map(({ value }) => value.version)).toEqual([2, 2]);

  await change("memberUpdate", { uid, remark: "", creator_auth: 0 });
  expect(await Promise.all(repeated.map((ask) => ask()))).toEqual(replies);
  const refused = { status: 403, value: { requestState: "not_applied" } };
  const withOtherPin = { ...settings, pinAction: "set", pin: "4822" };
  expect(await send(withOtherPin, `/${first.id}/update`)).toMatchObject(refused);
  expect(await share()).toMatchObject(refused);

  // Who may not download can't let the whole world do it.
  await change("memberUpdate", { uid, remark: "", creator_auth: 1, download_material: 0 });
  const open = { ...wish, requestId: randomUUID(), allowDownload: true };
  expect(await send(open)).toMatchObject(refused);
  expect((await share()).status).toBe(200);
});
