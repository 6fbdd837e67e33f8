import { randomUUID } from "node:crypto";
import { createService } from "../service";
import { control, signIn } from "../testing/signIn";

const day = 24 * 3600_000;
let people = 0;

/** Someone new, who owns a team. */
async function openShop() {
  const service = createService({ now: Date.now });
  const phone = `1350000${String(++people).padStart(4, "0")}`;
  let call = await signIn(service, phone);
  const { teamId } = (await call("commerce/workspace")).value;
  const bills = async (path: string, body?: object) => {
    const place = body ? path : `${path}${path.includes("?") ? "&" : "?"}teamId=${teamId}`;
    return call(`mobile/billing/${place}`, body && { teamId, ...body });
  };

  async function checkout(productId: string, requestId = randomUUID()) {
    const { products } = (await bills("catalog")).value.catalog;
    const { quote, priceFen } = products.find(({ id }: { id: string }) => id === productId);
    return {
      requestId,
      productIds: [productId],
      productQuotes: { [productId]: quote },
      acceptedRules: true,
      expectedTotal: priceFen,
    };
  }
  const order = async (productId: string) =>
    (await bills("orders", await checkout(productId))).value.order;
  const pay = (id: string, body = {}) => control(service, `orders/${id}/pay`, body);
  async function buy(productId: string) {
    const { id } = await order(productId);
    await pay(id);
    return id;
  }
  const team = async () => (await call("commerce/workspace")).value;
  /** No session lasts for a year. */
  async function pass(days: number) {
    await control(service, "clock", { advanceMs: days * day });
    call = await signIn(service, phone);
  }
  return { service, call, bills, checkout, order, pay, buy, team, pass };
}

test("a plan brings its room and, each month, its points; seats and space stay when it changes", async () => {
  const { buy, team, pass } = await openShop();
  await buy("seats-5");
  await buy("storage-50");
  expect(await team()).toMatchObject({ memberLimit: 10, storageQuotaBytes: 70 * 1024 ** 3 });
  await buy("plan-pro-12");
  expect(await team()).toMatchObject({
    membershipTitle: "专业版（之后为体验版）",
    memberLimit: 25,
    storageQuotaBytes: 130 * 1024 ** 3,
    storeLimit: 40,
    basicBalance: 26_000,
    aigcBalance: 23_000,
  });
  await pass(63);
  expect(await team()).toMatchObject({ basicBalance: 38_000, aigcBalance: 29_000 });
  const { membershipExpiresAt: end } = await team();
  await buy("plan-pro-12");
  const { membershipExpiresAt: later, basicBalance } = await team();
  expect([Math.round((later - end) / day) > 360, basicBalance]).toEqual([true, 38_000]);
});

test("a plan that has no more points to come brings them at once when it is bought again", async () => {
  const { buy, team, pass } = await openShop();
  await buy("plan-pro-12");
  await buy("plan-flagship-12");
  await pass(366);
  const { membershipTitle, basicBalance: before } = await team();
  expect(membershipTitle).toBe("专业版（之后为体验版）");
  await buy("plan-pro-12");
  expect((await team()).basicBalance).toBe(before + 6000);
  await pass(31);
  expect((await team()).basicBalance).toBe(before + 12_000);
});

test("a first plan goes on from the end of the trial, and its points come at once", async () => {
  const { buy, team } = await openShop();
  const { membershipTitle, membershipExpiresAt: end } = await team();
  expect(membershipTitle).toBe("体验版");
  for (let time = 0; time < 2; time += 1) await buy("plan-basic-30");
  expect(await team()).toMatchObject({
    membershipTitle: "基础版",
    membershipExpiresAt: end + 60 * day,
    basicBalance: 26_000,
  });
});

test("a lesser plan that is paid after a better one neither shortens nor prolongs it", async () => {
  const { order, pay, buy, team } = await openShop();
  const lesser = await order("plan-basic-30");
  await buy("plan-flagship-12");
  const { membershipExpiresAt: end } = await team();
  await pay(lesser.id);
  expect(await team()).toMatchObject({
    membershipTitle: "旗舰版（之后为基础版）",
    membershipExpiresAt: end,
    memberLimit: 60,
    basicBalance: 43_000,
  });
});

test("a gift costs nothing, is there at once, and can be had once, whatever teams one has", async () => {
  const { call, order, team, bills, checkout } = await openShop();
  expect(await order("points-gift")).toMatchObject({ status: "paid", amountFen: 0 });
  expect(await team()).toMatchObject({ basicBalance: 20_500 });
  const again = await bills("orders", await checkout("points-gift"));
  expect([again.status, again.value.error]).toEqual([409, "你已经领取过。"]);
  await call("mobile/teams", { requestId: randomUUID(), operation: "create", name: "第二家店" });
  const { id: teamId } = (await call("mobile/teams")).value.teams.at(-1);
  const inOther = { ...(await checkout("points-gift")), teamId };
  const { quote } = (
    await call(`mobile/billing/catalog?teamId=${teamId}`)
  ).value.catalog.products.find(({ id }: { id: string }) => id === "points-gift");
  const other = { ...inOther, productQuotes: { "points-gift": quote } };
  expect((await call("mobile/billing/orders", other)).value.error).toBe("你已经领取过。");
});

test("a request makes one order or none, however often and however late it comes", async () => {
  const { bills, checkout, order } = await openShop();
  const first = await checkout("seats-5");
  const made = (await bills("orders", first)).value.order;
  expect((await bills("orders", first)).value.order).toEqual(made);
  const other = await checkout("seats-20", first.requestId);
  expect((await bills("orders", other)).status).toBe(409);
  expect((await bills(`requests/${first.requestId}`)).value).toMatchObject({
    cancelled: false,
    order: made,
  });

  const stopped = await checkout("seats-5");
  await bills(`requests/${stopped.requestId}/cancel`, {});
  expect((await bills("orders", stopped)).value).toMatchObject({
    requestState: "cancelled",
    requestId: stopped.requestId,
  });

  const cheap = await checkout("seats-5");
  const refused = await bills("orders", { ...cheap, expectedTotal: 1 });
  expect(refused.value).toMatchObject({ requestState: "not_applied" });
  expect((await bills("orders", cheap)).value.requestState).toBe("cancelled");
  expect((await bills("orders?page=1&size=10")).value.total).toBe(1);
  expect((await order("seats-5")).id).not.toBe(made.id);
});

test("an order waits for its code, for its payment, and for the word that it was paid", async () => {
  const { service, bills, order, pay, team } = await openShop();
  await control(service, "faults", { path: "payments/code", times: 1, kind: "status" });
  const { id, status } = await order("points-basic-2000");
  const ask = async (action = "refresh") => bills(`orders/${id}/${action}`, {});
  expect([status, (await ask()).value.order.status]).toEqual(["creating", "pending"]);
  await pay(id, { inDoubt: true });
  expect((await ask()).value.order.status).toBe("uncertain");
  expect((await ask("close")).value.error).toBe("付款结果正在确认，暂时不能关闭，请稍后查询");
  await pay(id);
  expect((await ask("close")).value.order).toMatchObject({ status: "paid" });
  expect((await team()).basicBalance).toBe(22_000);

  const closed = await order("points-basic-2000");
  expect((await bills(`orders/${closed.id}/close`, {})).value.order.status).toBe("closed");
  expect((await pay(closed.id)).error).toBe("订单已关闭，付款会原路退回");
});
