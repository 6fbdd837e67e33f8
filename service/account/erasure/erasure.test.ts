import { randomUUID } from "node:crypto";
import { createCanvas } from "@napi-rs/canvas";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, control, openSession } from "../../testing/signIn";
import { openWorkTeam, orders } from "../../testing/workTeam";

type Service = ReturnType<typeof createService>;

const phone = "13655550123";
const minute = 60_000;
const base = "https://account.tarvo.test/api/account/mobile/account-erasure";

/** Calls as a phone does that holds a receipt, or only a session, or neither. */
const phoneWith =
  (service: Service, token: string, secret = "") =>
  async (path: string, body?: object) => {
    const reply = await service.request(base + path, {
      method: body ? "POST" : "GET",
      headers: { Authorization: `Bearer ${token}`, "X-Tarvo-Erasure-Receipt": secret },
      body: body && JSON.stringify(body),
    });
    return { status: reply.status, value: await reply.json() };
  };

const picture = () => new Uint8Array(createCanvas(2, 2).toBuffer("image/png"));

async function begin() {
  const service = createService({ now: Date.now });
  const token = await openSession(service, phone);
  const open = caller(service, token);
  const { teamId } = (await open("commerce/workspace")).value;
  const { id } = await addFile(service, token, teamId, { name: "图.png", content: picture() });
  const path = `mobile/cloud-library/files/${id}/download?workspaceId=${teamId}`;
  const { url } = (await open(path)).value;
  const call = phoneWith(service, token, "secret");
  const requestId = randomUUID();
  const { snapshot, policyVersion } = (await call("")).value.plan;
  const reviewed = { snapshot, policyVersion };
  const state = async () => (await call(`/requests/${requestId}`)).value.stage;
  expect((await call("", { requestId, ...reviewed })).value.stage).toBe("verify_phone");
  return { service, token, teamId, url, call, requestId, reviewed, state };
}

/** The last steps of a request: the code, and the consent. */
async function confirm(
  service: Service,
  call: ReturnType<typeof phoneWith>,
  requestId: string,
  reviewed: object,
) {
  const path = `/requests/${requestId}`;
  await call(`${path}/send-code`, { requestId: randomUUID() });
  const { code } = await control(service, `codes?phone=${phone}`);
  const { verifiedUntil } = (await call(`${path}/verify-code`, { code })).value;
  const { deletionState } = (await call(`${path}/confirm`, { ...reviewed, consent: true })).value;
  return { verifiedUntil, deletionState };
}

test("a request is open to its secret and its account alone", async () => {
  const { service, token, requestId, reviewed } = await begin();
  const stranger = await openSession(service, "13655550124");
  const status = async (path: string, ...holder: [string, string?]) =>
    (await phoneWith(service, ...holder)(path)).status;
  expect([
    await status(`/receipts/${requestId}`, "", "secret"),
    await status(`/receipts/${requestId}`, token, "other"),
    await status(`/receipts/${requestId}`, token),
    await status(`/requests/${requestId}`, token),
    await status(`/requests/${requestId}`, token, "other"),
    await status(`/requests/${requestId}`, stranger, "secret"),
  ]).toEqual([200, 404, 404, 200, 404, 404]);
  const theirs = phoneWith(service, stranger, "their secret");
  const refusal = { status: 404, value: { error: "注销申请不存在，请重新核对" } };
  expect(await theirs(`/requests/${requestId}/cancel`, {})).toMatchObject(refusal);
  expect(await theirs("", { requestId, ...reviewed })).toMatchObject(refusal);
});

test("what changes after the review ends the request", async () => {
  const { service, token, teamId, call, requestId, reviewed, state } = await begin();
  await addFile(service, token, teamId, { name: "另一张.png", content: picture() });
  expect(await state()).toBe("superseded");
  const late = randomUUID();
  expect((await call("", { requestId: late, ...reviewed })).value.stage).toBe("superseded");
  expect((await call(`/requests/${requestId}/cancel`, {})).value.stage).toBe("superseded");
});

test("a request that was closed before it arrived never begins", async () => {
  const { call, requestId, reviewed, state } = await begin();
  await call(`/requests/${requestId}/cancel`, {});
  expect(await state()).toBe("cancelled");
  const late = randomUUID();
  await call(`/requests/${late}/cancel`, {});
  expect((await call("", { requestId: late, ...reviewed })).value.stage).toBe("cancelled");
});

test("a verification counts for ten minutes, and the data is gone step by step", async () => {
  const { service, token, url, call, requestId, reviewed } = await begin();
  expect((await service.request(url)).status).toBe(200);
  const { verifiedUntil, deletionState } = await confirm(service, call, requestId, reviewed);
  expect(verifiedUntil - Date.now()).toBeLessThanOrEqual(10 * minute);
  expect(deletionState).toBe("objects_pending");
  expect([(await call("")).status, (await service.request(url)).status]).toEqual([401, 404]);

  const receipt = phoneWith(service, token, "secret");
  const seen: string[] = [];
  for (let step = 0; step < 4; step += 1) {
    await control(service, "clock", { advanceMs: minute / 2 });
    seen.push((await receipt(`/receipts/${requestId}`)).value.deletionState);
  }
  expect(seen).toEqual(["local_pending", "providers_pending", "providers_pending", "complete"]);
});

test("work and payments under way come first; what is left of both ends with the account", async () => {
  const { service, token, teamId, call, order, finished } = await openWorkTeam(phone);
  const erasure = phoneWith(service, token, "secret");
  const plan = async () => (await erasure("")).value.plan;
  const blockers = async () => (await plan()).blockers.map(({ kind }: { kind: string }) => kind);
  async function buySeats(): Promise<string> {
    const { products } = (await call(`billing/catalog?teamId=${teamId}`)).catalog;
    const id = "seats-5";
    const { quote, priceFen } = products.find((product: { id: string }) => product.id === id);
    const bought = { productIds: [id], productQuotes: { [id]: quote }, expectedTotal: priceFen };
    const checkout = { requestId: randomUUID(), acceptedRules: true, ...bought };
    return (await call("billing/orders", checkout)).order.id;
  }
  const pay = (id: string, body = {}) => control(service, `orders/${id}/pay`, body);

  await order(orders.film);
  expect(await blockers()).toEqual(["unfinished_work"]);
  const [film] = await finished(1);
  const doubtful = await buySeats();
  await pay(doubtful, { inDoubt: true });
  expect(await blockers()).toEqual(["payment_in_doubt"]);
  await pay(doubtful);
  const unpaid = await buySeats();

  const url = film?.videoUrl ?? "";
  expect((await service.request(url)).status).toBe(200);
  const requestId = randomUUID();
  const { snapshot, policyVersion, eligible } = await plan();
  expect(eligible).toBe(true);
  await erasure("", { requestId, snapshot, policyVersion });
  await confirm(service, erasure, requestId, { snapshot, policyVersion });
  expect((await service.request(url)).status).toBe(404);
  expect(await pay(unpaid)).toMatchObject({ error: "订单已关闭，付款会原路退回" });
});
