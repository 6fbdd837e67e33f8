/*
 * Tests buying against the test service, through the same flow that the page uses. Small helpers
 * open the bills, sign someone in and lose single answers on the network. The first tests each
 * follow one story, and the last lets a simulated user buy while the app is interrupted over and
 * over. Throughout, the stored purchase shows whether the app still considers a request open: it
 * has to be gone once the outcome is known and to stay while it isn't.
 */
import { caller, control, openSession } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { BillingSection } from "./billingFlow";

/**
 * Shared by all the tests, its clock included. Each test signs in its own user and should not
 * count on the hour.
 */
const service = newService();
const small = "points-basic-2000";

/** The bills of an app that has just started. */
async function openBills(initialSection: BillingSection = "算力充值", onChanged = () => {}) {
  const scope = await openApp();
  // Loaded only after the app has been opened, since the import at the top brings just a type.
  const { createBillingFlow } = await import("./billingFlow");
  const flow = createBillingFlow({ ...scope, initialSection, onChanged });
  await flow.open();
  // The function itself and not its result, so that each state() reads the present values.
  const state = flow.store.getState;
  return {
    ...scope,
    flow,
    state,
    error: () => flow.steps.state.getState().error,
    // Does what a user does before buying: picks the product and agrees to the rules. The consent
    // is toggled, so calling this with consent already given would take it back.
    choose(id: string) {
      const product = state().context?.catalog.products.find((one) => one.id === id);
      if (!product) throw new Error(`${id} is not sold`);
      flow.select(product);
      flow.toggleConsent();
    },
  };
}

async function someone(phone?: string) {
  const token = await (phone ? openSession(service, phone) : newSession(service));
  const call = caller(service, token);
  const { accountId, teamId } = (await call("commerce/workspace")).value;
  const points = async () => (await call("commerce/workspace")).value.basicBalance;
  const device = signedInDevice(service, token);
  // Where the app stores a purchase under way, one for each account and team. When pending() is
  // undefined, none is open.
  const key = `tarvo.mobile.checkout.v1:${accountId}:${teamId}`;
  return { call, teamId, points, device, pending: () => device.storage.get(key) };
}

/**
 * The default lets tests pass an order id that may be undefined.
 */
const pay = (id = "") => control(service, `orders/${id}/pay`, {});

/** The next call like this one takes effect, but its answer is lost. Or it never arrives. */
function lose(device: Device, path: RegExp, isHeard: boolean) {
  const { network } = device;
  device.network = async (request) => {
    if (!path.test(request.url)) return network(request);
    // Put back before the request is sent on, so just one matching call is lost and a retry gets
    // through.
    device.network = network;
    // When heard, the service does its work and only the answer is lost. Otherwise the service
    // never learns of the request. To the app both look alike.
    if (isHeard) await network(request);
    throw new Error("lost");
  };
}

test("points are bought, paid late, and given once", async () => {
  const { device, points, pending } = await someone();
  startPhone(device);
  const onChanged = jest.fn();
  const { flow, state, choose, error } = await openBills("算力充值", onChanged);
  choose(small);
  // Two taps at once must leave one order, which the total of 1 shows.
  await Promise.all([flow.purchase(), flow.purchase()]);
  expect([error(), pending()]).toEqual(["", undefined]);
  expect(state()).toMatchObject({ section: "订单", order: { status: "pending" } });
  expect(flow.orders.getState()).toMatchObject({ total: 1, isRead: true });

  // After 31 minutes the order has expired, and the points are still 20,000.
  await control(service, "clock", { advanceMs: 31 * 60_000 });
  await flow.refreshOrder();
  expect([state().order?.status, await points()]).toEqual(["expired", 20_000]);
  // The money arrives late and is reported twice, yet 2,000 points are added once: 20,000 becomes
  // 22,000, and onChanged is called a single time.
  await pay(state().order?.id);
  await pay(state().order?.id);
  await flow.refreshOrder();
  expect(state().order).toMatchObject({ status: "paid", fulfilledAt: expect.any(Number) });
  expect([await points(), onChanged.mock.calls.length]).toEqual([22_000, 1]);
});

test("a price that has run out is not paid, neither before nor after the order was sent", async () => {
  const { device, pending } = await someone();
  startPhone(device);
  const { flow, state, choose, error } = await openBills();
  const products = state().context?.catalog.products ?? [];
  const offer = products.find(({ description }) => description.startsWith("今日特价"));
  choose(offer?.id ?? "");
  // A day later the special offer has another price. The purchase stops before anything is stored,
  // so pending() stays undefined.
  await control(service, "clock", { advanceMs: 24 * 3600_000 });
  await flow.purchase();
  expect([error(), pending()]).toEqual(["商品价格已变化，请重新选择", undefined]);

  const next = state().context?.catalog.products.find((one) => /^今日特价/.test(one.description));
  choose(next?.id ?? "");
  // The order never arrives, but the app can't know that. It therefore keeps the stored purchase,
  // here a string, until the service has answered.
  lose(device, /orders$/, false);
  await flow.purchase();
  expect([error(), typeof pending()]).toEqual(["网络连接中断，请稍后重试", "string"]);
  await control(service, "clock", { advanceMs: 24 * 3600_000 });
  await flow.resend();
  // The service says that nothing came of it, so the user is free to choose again.
  expect([error(), pending()]).toEqual(["商品价格已变化，请重新选择", undefined]);
  await flow.chooseSection("订单");
  expect(flow.orders.getState()).toMatchObject({ rows: [], total: 0 });
});

test("rules that changed since they were shown are to be agreed to again", async () => {
  const { device, pending } = await someone();
  startPhone(device);
  const { flow, state, choose, error } = await openBills();
  choose(small);
  const { network } = device;
  // Set only after the bills were opened, so the user has agreed to the old rules and the purchase
  // meets the new ones.
  device.network = async (request) => {
    const reply = await network(request);
    if (!/catalog/.test(request.url)) return reply;
    const text = (await reply.text()).replace('"rules":[', '"rules":["新的规则",');
    return new Response(text, { headers: reply.headers });
  };
  await flow.purchase();
  // The consent is taken back and nothing is stored. Agreeing once more is enough to buy, without
  // choosing the product again.
  expect([error(), state().consent, pending()]).toEqual(["请阅读并同意购买规则", false, undefined]);
  flow.toggleConsent();
  await flow.purchase();
  expect(state().order?.status).toBe("pending");
});

test.each(["id", "priceFen", "quote"])("nothing is bought without its %s", async (field) => {
  const { device, pending } = await someone();
  startPhone(device);
  const { network } = device;
  const sent: string[] = [];
  device.network = async (request) => {
    // Noted before the request goes out, so even one that fails would be counted.
    sent.push(request.url);
    const reply = await network(request);
    if (!/catalog/.test(request.url)) return reply;
    const value = await reply.json();
    // Every product loses the field, so whichever is shown first will do for the test.
    for (const product of value.catalog.products) product[field] = null;
    return Response.json(value, { headers: { Date: reply.headers.get("Date") ?? "" } });
  };
  const { flow, state, error } = await openBills();
  const [product] = state().context?.catalog.products ?? [];
  if (!product) throw new Error("nothing is shown");
  flow.select(product);
  flow.toggleConsent();
  await flow.purchase();
  // Which message appears is left open. What counts is that there is one, that no purchase is
  // stored and that no order was sent.
  expect([error() === "", pending()]).toEqual([false, undefined]);
  expect(sent.filter((url) => url.endsWith("/orders"))).toEqual([]);
});

test("after a stop the orders are neither hidden nor denied", async () => {
  const { device } = await someone("13800000001");
  startPhone(device);
  const { flow, choose, state } = await openBills();
  choose(small);
  // The order is made, but its answer is lost, so the stop below has to discover that it exists.
  lose(device, /orders$/, true);
  await flow.purchase();
  await flow.chooseSection("算力明细");
  expect(flow.ledger.getState()).toMatchObject({ total: 45, hasMore: true });
  await flow.stop();
  expect(state()).toMatchObject({
    section: "订单",
    order: { status: "pending" },
    notice: "原请求已经生成订单，请在此查询或关闭。",
  });
  // The list has not been read yet, and it says so. An empty list marked as read would tell the
  // user that there are no orders.
  expect(flow.orders.getState()).toMatchObject({ isRead: false, hasMore: false, rows: [] });
  await flow.loadOrders();
  const [first] = flow.orders.getState().rows;
  expect(first?.id).toBe(state().order?.id);
  // One load and two further pages bring all 26 orders, and hasMore then turns false.
  await flow.moreOrders();
  await flow.moreOrders();
  expect(flow.orders.getState()).toMatchObject({ total: 26, hasMore: false });
  expect(flow.orders.getState().rows).toHaveLength(26);
});

test("a stored purchase that makes no sense stops the next one until the user puts it aside", async () => {
  const { device, teamId, call } = await someone();
  const { accountId } = (await call("commerce/workspace")).value;
  // Written before the phone starts, so the app finds it on opening. It is valid JSON but has
  // nothing beyond a team id.
  device.storage.set(`tarvo.mobile.checkout.v1:${accountId}:${teamId}`, '{"teamId":1}');
  startPhone(device);
  const { flow, state, choose, error } = await openBills();
  expect([error(), state().isUnreadable]).toEqual(["本地订单回执无效，请先核对订单列表", true]);
  choose(small);
  // Refused although the product is chosen and agreed to: the unreadable record may stand for an
  // order that was already made.
  await flow.purchase();
  expect(error()).toBe("本地订单回执尚未读取，请重新进入核对");
  // Clears the way without losing the choice, so the same purchase now goes through.
  await flow.setAside();
  await flow.purchase();
  expect([error(), state().order?.status]).toEqual(["", "pending"]);
});

test("who only looks around sees their own points, and buys nothing", async () => {
  const { device, call } = await someone("13900000103");
  // Switched before the app starts, so it opens in a team that this user didn't create.
  await call("desktop-workspaces", { action: "switch", teamId: 1 });
  startPhone(device);
  const { flow, state, choose, error } = await openBills("算力明细");
  expect([state().isOwnLedger, flow.ledger.getState().rows]).toEqual([true, []]);
  choose(small);
  await flow.purchase();
  expect(error()).toBe("请由主团队创建者购买");
});

/** Wants 2000 points once, and taps what the page offers until they are paid. */
async function buyer(giveUp = false): Promise<User> {
  const { device, points, teamId, call } = await someone();
  // What the user has learned from the page, not what the service knows. It outlives single
  // visits, as a person's memory outlives a restart of the app.
  let seen: "nothing" | "ordered" | "paid" | "stopped" = "nothing";
  // Counted over all visits. The limit of 40 ends a run in which the user never gets anywhere.
  let taps = 0;

  // One stay on the page: at each turn the user takes the step that the current state offers,
  // until the phone goes off or the matter is settled.
  async function visit(isOn: () => boolean) {
    // Whoever has seen an order comes back to the list of orders and not to the shop.
    const { flow, state, choose } = await openBills(seen === "ordered" ? "订单" : "算力充值");
    while (isOn() && seen !== "paid" && seen !== "stopped" && taps < 40) {
      taps += 1;
      const { order, pending, isReady, context } = state();
      if (!isReady || !context) await flow.readAgain();
      else if (pending && giveUp) {
        // A stop may bring to light an order that was made after all. Then the user hasn't stopped
        // anything and goes on to pay it.
        if ((await flow.stop()) && !state().order) seen = "stopped";
      } else if (pending) {
        const isHeard = await flow.lookup();
        // Sent again only when the lookup was answered and the request is still open. A lookup
        // that failed says nothing about the order.
        if (isHeard && state().pending) await flow.resend();
      } else if (order?.status === "paid") seen = "paid";
      else if (order) {
        // Noted before paying, so that a user who is interrupted here looks for the order on the
        // next visit.
        seen = "ordered";
        await pay(order.id);
        await flow.refreshOrder();
      } else {
        // Whoever sees an order in the list doesn't make another one.
        await flow.chooseSection("订单");
        const [known] = flow.orders.getState().rows;
        // An empty list allows a new purchase only if it was really read. After a failed reading
        // there are no rows either, and buying then could make a second order.
        if (known) await flow.openOrder(known);
        else if (flow.orders.getState().isRead) {
          await flow.chooseSection("算力充值");
          // The product can't be chosen without the context, so the next turn reads it again.
          if (!state().context) continue;
          choose(small);
          await flow.purchase();
        }
      }
    }
    flow.close();
  }

  return {
    network: device.network,
    async use(phone, isOn) {
      // Each phone gets this user's secrets, so that the app opens with the same sign-in.
      phone.secrets = device.secrets;
      // A visit that throws counts as a tap as well, so an app that keeps failing to open can't
      // hold the loop forever.
      while (isOn() && seen !== "paid" && seen !== "stopped" && taps < 40)
        await visit(isOn).catch(() => {
          taps += 1;
        });
    },
    // Asks the service directly and compares its answer with what the user believes. Only two ends
    // are right: paid, with one order and 22,000 points, or stopped, with no order and 20,000. A
    // user who still sees "nothing" or "ordered" is a complaint too.
    async complaint() {
      const orders = `mobile/billing/orders?teamId=${teamId}&page=1&size=10`;
      const { total } = (await call(orders)).value;
      const isRight =
        seen === "paid"
          ? total === 1 && (await points()) === 22_000
          : seen === "stopped" && total === 0 && (await points()) === 20_000;
      return isRight ? undefined : `${total} orders, and the user saw "${seen}"`;
    },
    // A second kind of user, who stops an open request instead of looking it up. That one has no
    // further alternative, so the chain ends there.
    otherwise: () => (giveUp ? undefined : buyer(true)),
  };
}

test("a purchase is made once, or the user knows that it was not", async () => {
  expect(await killSweep(() => buyer())).toEqual([]);
});
