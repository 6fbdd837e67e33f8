import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { newSession, picture } from "@/library/testing/member";
import { openDatabase } from "../database";
import { createService, type ServiceOptions } from "../service";
import { temporaryFolder } from "../temporaryFolder";
import { shamMusic } from "../testing/shamMusic";
import { caller, control } from "../testing/signIn";
import type { Family } from "./family";

const painter = { draw: async () => Buffer.from(picture()) };

/** Its phones can't close a request, and it is paid from both buckets. */
const shamStory: Family = {
  path: "mobile/tales",
  noun: "故事",
  failsUnpaid: true,
  offers: [],
  recordOf: ({ status, task, quote, points }) => ({
    status,
    points,
    content: status === "completed" ? task.text : "",
    message: task.message,
    ...quote?.record,
  }),
  tools: [
    {
      name: {},
      title: "讲故事",
      readOrder: () => ({
        prices: [
          { points: 1, bucket: "basic" },
          { points: 2.5, bucket: "aigc" },
        ],
        quote: {},
        record: { topic: "月亮" },
        make: async () => ({ text: "从前有座山。" }),
      }),
    },
  ],
};

async function openTeam(options: Partial<ServiceOptions> = {}) {
  const tools = [shamMusic, shamStory];
  const service = createService({ now: Date.now, painter, tools, ...options });
  return memberOf(service, await newSession(service));
}

async function memberOf(service: ReturnType<typeof createService>, token: string) {
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const send = (path: string, fields: object) => call(`mobile/${path}`, { teamId, ...fields });
  return {
    token,
    send,
    get: (path: string) => call(`mobile/${path}?teamId=${teamId}`),
    quote: async (path = "tunes") => (await send(`${path}/quote`, { topic: "夏夜" })).value,
    async paid() {
      const { entries } = await control(service, `ledger?teamId=${teamId}`);
      return entries.map(({ kind, points }: Record<string, unknown>) => `${kind} ${points}`);
    },
  };
}

const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const otherId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c12";

test("what was priced is made and charged once, and told in the words of the quote", async () => {
  const { send, get, quote, paid } = await openTeam();
  const { quoteToken, plan, ...price } = await quote();
  expect(price).toMatchObject({ profileId: 900, points: 6, bucket: "basic" });
  for (let time = 0; time < 2; time += 1) await send("tunes/submit", { requestId, quoteToken });
  await pass(3000);
  await send("tunes/submit", { requestId, quoteToken });
  const { value } = await get(`tunes/requests/${requestId}`);
  expect(value).toMatchObject({
    profileId: 900,
    status: "completed",
    archive: { status: "ready" },
  });
  expect(JSON.stringify(value.plan)).toBe(JSON.stringify(plan));
  expect((await get("tunes/requests")).value.items).toEqual([value]);
  expect(await paid()).toEqual(["reserve 6", "charge 6"]);
});

test("of an order only what its tool reads is kept", async () => {
  const folder = temporaryFolder();
  const { send } = await openTeam({ folder });
  await send("tunes/quote", { topic: "夏夜", ballast: "沉".repeat(1000) });
  const [quote] = openDatabase(join(folder, "service.db")).rows<{ request: string }>(
    "select json_extract(content, '$.request') as request from quotes",
  );
  expect(JSON.parse(quote?.request ?? "")).toEqual({ topic: "夏夜" });
});

test("a request that was closed before it came never runs, also not as another tool's", async () => {
  const { send, quote, paid } = await openTeam();
  const { quoteToken } = await quote();
  const closed = await send(`tunes/requests/${requestId}/cancel`, {});
  expect(closed.value).toMatchObject({ profileId: 900, status: "cancelled", notSubmitted: true });
  expect(await send("tunes/submit", { requestId, quoteToken })).toEqual(closed);
  const tale = await quote("tales");
  const other = { requestId, quoteToken: tale.quoteToken };
  expect((await send("tales/submit", other)).status).toBe(409);
  expect((await send("tales/submit", { requestId: otherId, quoteToken })).status).toBe(409);
  await pass(5000);
  expect(await paid()).toEqual([]);
});

test("a quote that ran out is refused, or has failed where a phone could not go on", async () => {
  const { send, get, quote, paid } = await openTeam();
  const [tune, tale] = [await quote(), await quote("tales")];
  await pass(11 * 60_000);
  const refused = await send("tunes/submit", { requestId, quoteToken: tune.quoteToken });
  expect(refused).toMatchObject({ status: 409, value: { requestState: "not_applied" } });
  expect((await get(`tunes/requests/${requestId}`)).status).toBe(404);
  const failed = await send("tales/submit", { requestId, quoteToken: tale.quoteToken });
  const value = { status: "failed", content: "", message: "报价已到期，请重新报价", topic: "月亮" };
  expect(failed).toMatchObject({ status: 200, value });
  expect(await get(`tales/requests/${requestId}`)).toEqual(failed);
  expect(await paid()).toEqual([]);
});

test("who may not create any more is told that nothing came of a new order, and of no other", async () => {
  const folder = temporaryFolder();
  const { send, quote } = await openTeam({ folder });
  const [first, second] = [await quote(), await quote()];
  await send("tunes/submit", { requestId, quoteToken: first.quoteToken });
  openDatabase(join(folder, "service.db")).run(
    `update members set rights = json_set(rights, '$.roleId', 4, '$.creator_auth', 0)`,
  );
  const known = await send("tunes/submit", { requestId, quoteToken: first.quoteToken });
  expect([known.status, known.value.requestState]).toEqual([403, undefined]);
  const fresh = await send("tunes/submit", { requestId: otherId, quoteToken: second.quoteToken });
  expect([fresh.status, fresh.value.requestState]).toEqual([403, "not_applied"]);
});

test("a text stays with its task, and both buckets pay for it", async () => {
  const { send, get, paid } = await openTeam();
  // The phone names its request with the order, and later the quote alone.
  const { quoteToken } = (await send("tales/quote", { requestId })).value;
  const points = { reserved: 3.5, charged: 0, returned: 0 };
  expect((await send("tales/submit", { quoteToken })).value).toMatchObject({ points, content: "" });
  await pass(1500);
  const { value } = await get(`tales/requests/${requestId}`);
  expect(value).toMatchObject({ content: "从前有座山。", points: { charged: 3.5 } });
  expect(await paid()).toEqual(["reserve 1", "reserve 2.5", "charge 1", "charge 2.5"]);
});

test("others are served while something is being made, and a restart goes on with it", async () => {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const busy = await openTeam({ folder, painter: { draw: () => new Promise(() => {}) } });
  const { quoteToken } = await busy.quote();
  await busy.send("tunes/submit", { requestId, quoteToken });
  expect((await busy.get(`tunes/requests/${requestId}`)).value.status).toBe("processing");
  expect((await busy.quote()).points).toBe(6);

  const service = createService({ folder, now: Date.now, painter, tools: [shamMusic] });
  const next = await memberOf(service, busy.token);
  await pass(5000);
  const { value } = await next.get(`tunes/requests/${requestId}`);
  expect(value).toMatchObject({ status: "completed", archive: { status: "ready" } });
  expect(await next.paid()).toEqual(["reserve 6", "charge 6"]);
  rmSync(folder, { recursive: true });
});

test.each([
  ["tunes", {}, 400, "请输入歌曲主题"],
  ["tunes", { topic: { text: 1 } }, 400, "请输入歌曲主题"],
  ["tunes", { topic: "夏夜", profileId: 901 }, 404, "此功能暂未开放"],
  [
    "image",
    { profileId: 308, model: "tarvo-image-3", sourceId: 1, sex: 1, strengthId: 99 },
    400,
    "原增肌性别或强度尚未核验",
  ],
])("an order that can't be read says why: %s %j", async (path, order, status, error) => {
  const { send } = await openTeam();
  expect(await send(`${path}/quote`, order)).toEqual({ status, value: { error } });
});
