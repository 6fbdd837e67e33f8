/*
 * Runs a team's billing page: it reads the catalog, orders and points ledger, and takes a chosen
 * product through consent to an order. One store holds the page state and the pending purchase;
 * the two paged lists keep stores of their own. Actions that reach the service go through run,
 * while a purchase passes from purchase to submit, the journal and showOutcome. open has to come
 * first, because purchases and follow-up reads stop while isOpen is false.
 */
import { createStore } from "zustand/vanilla";
import type { BillingSection as LinkedSection } from "@/account/AccountCard";
import { errorText } from "@/core/errorText";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { demand, sameJson } from "@/core/records";
import { randomUuid } from "@/platform/random";
import {
  type BillingContext,
  type BillingOrder,
  type BillingProduct,
  type Bucket,
  type PointsLedgerRow,
  readContext,
  readLedgerPage,
  readOrder,
  readOrderPage,
  unconfirmed,
} from "./billingRecords";
import { type CheckoutRecord, checkoutStorage, unreadableCheckout } from "./checkout";
import { billingCall, type CheckoutOutcome, checkoutCalls } from "./checkoutCalls";

export type BillingSection = LinkedSection | "订单";

export interface BillingScope {
  accountId: string;
  teamId: number;
  initialSection?: BillingSection;
  initialBucket?: Bucket;
  /** The team was given what it bought. */
  onChanged(): unknown;
}

interface BillingState extends OperationState<CheckoutRecord, CheckoutOutcome> {
  section: BillingSection;
  bucket: Bucket;
  /** What the team can buy, once that was read. */
  context?: BillingContext;
  /** With the price that the user has seen. */
  selected?: BillingProduct;
  /**
   * Holds for the selected product only: another selection, another section or a finished order
   * takes it back, and so do changed rules found in purchase.
   */
  consent: boolean;
  /** The order that stands above the others. */
  order?: BillingOrder;
  /** The stored purchase makes no sense, and nothing is bought until the user has decided. */
  isUnreadable: boolean;
  /** The ledger holds only what the user has moved. */
  isOwnLedger: boolean;
  notice: string;
}

const ordersOnPage = 10;
const rowsOnPage = 20;
const pendingFirst = "请先核对上一次订单请求";

/** Plans, points, space and seats of a team: what can be bought, what was, and where the points went. */
export function createBillingFlow(scope: BillingScope) {
  const { accountId, teamId, initialSection = "套餐", initialBucket = "basic", onChanged } = scope;
  const steps = createSteps(unconfirmed);
  const store = createStore<BillingState>(() => ({
    section: initialSection,
    bucket: initialBucket,
    consent: false,
    isReady: false,
    isUnreadable: false,
    isOwnLedger: false,
    notice: "",
  }));
  const { getState, setState } = store;
  const call = billingCall(accountId, teamId);
  const calls = checkoutCalls(call);
  const record = checkoutStorage(accountId, teamId);
  // Tells work that is still waiting on the service whether the page is there. It is looked at
  // again after an await, since close can come in between.
  let isOpen = false;

  const orders = createPagedList<BillingOrder>({
    idOf: ({ id }) => id,
    async read(page) {
      const reply = await call(`orders?page=${page}&size=${ordersOnPage}`);
      // The reader takes the page and size that were asked for, so a reply for another page fails
      // here instead of being mixed into the list.
      const { orders: items, total, size } = readOrderPage(page, ordersOnPage)(reply);
      return { items, total, size };
    },
  });

  const ledger = createPagedList<PointsLedgerRow, Bucket>({
    idOf: ({ id }) => id,
    async read(page, bucket = initialBucket, isWanted) {
      const reply = await call(`ledger?bucket=${bucket}&page=${page}&size=${rowsOnPage}`);
      const { rows, total, size, scope } = readLedgerPage(bucket, page, rowsOnPage)(reply);
      // Set only while this read is still wanted, so a late answer for a bucket that was left
      // can't change the flag for the one now shown.
      if (isWanted?.()) setState({ isOwnLedger: scope === "self" });
      return { items: rows, total, size };
    },
  });

  const journal = createJournaledOperation(store, {
    record,
    words: {
      other: "已有订单请求，请先核对原订单",
      changed: "订单请求已变化，请重新核对",
    },
    query: calls.query,
    // An answer with neither an order nor isClosed doesn't end the purchase. A query that finds
    // nothing is such a case: the record stays pending and can be sent again under the same
    // requestId.
    isOver: ({ order, isClosed }) => order !== undefined || isClosed,
    onAnswer: showOutcome,
  });

  function showOutcome({ order, notice }: CheckoutOutcome) {
    setState({ notice });
    // An order moves the user to the order section and drops selection and consent, so the next
    // purchase starts from a fresh choice. Without an order only the notice changes.
    if (order) setState({ order, section: "订单", selected: undefined, consent: false });
  }

  const run = (step: () => Promise<unknown>) =>
    steps.run(() => {
      setState({ notice: "" });
      return step();
    });

  async function loadContext(): Promise<BillingContext> {
    const reply = await call("catalog");
    try {
      const context = readContext(accountId, teamId)(reply);
      setState({ context });
      return context;
    } catch (error) {
      // A reply that doesn't fit this account or team also removes the catalog read earlier. A
      // call that fails before there is a reply leaves that catalog in place.
      setState({ context: undefined });
      throw error;
    }
  }

  async function loadList() {
    // Section and bucket are taken from the store at the moment of the call, so they must be set
    // before it. Sections without a list load nothing here.
    const { section, bucket } = getState();
    if (section === "订单") await orders.load();
    if (section === "算力明细") await ledger.load(bucket);
  }

  const loadSection = () => together(loadContext(), loadList());

  async function restore() {
    try {
      await record.read();
      await journal.restore();
    } catch (error) {
      // Only the error for a record that can't be read raises the flag. Any other failure lowers
      // it, and both are thrown on to the running step.
      setState({ isUnreadable: errorText(error) === unreadableCheckout });
      throw error;
    }
  }

  /** What was given to the team shows everywhere at once. */
  async function followUp({ fulfilledAt }: BillingOrder) {
    // The owner hears of the grant even if the page was closed meanwhile; only the reads below are
    // skipped then. They run for orders not yet fulfilled too.
    if (fulfilledAt) await onChanged();
    if (!isOpen) return;
    await loadContext();
    await orders.load();
  }

  async function submit(checkout: CheckoutRecord) {
    await journal.send(checkout, (stored) => {
      // Whoever has left meanwhile finds it pending, and decides then.
      demand(isOpen, pendingFirst);
      return calls.submit(stored);
    });
    await acceptOrder();
  }

  async function acceptOrder() {
    // The outcome is read from the store after the journal is done. A fulfilled order gets the
    // full follow-up, one still to be paid only renews the list, and no order means nothing to do.
    const { outcome } = getState();
    if (isOpen && outcome?.order?.fulfilledAt) await followUp(outcome.order);
    else if (isOpen && outcome?.order) await orders.load();
  }

  async function purchase() {
    const { isReady, selected, consent, pending, context: shown } = getState();
    demand(isReady, "本地订单回执尚未读取，请重新进入核对");
    demand(selected && consent, "请阅读并同意购买规则");
    demand(!pending, pendingFirst);
    // The catalog is read anew before anything is sent, and this replaces context in the store.
    // That is why the context the user saw was taken out as shown beforehand.
    const { canPurchase, paymentReady, catalog } = await loadContext();
    demand(canPurchase, "请由主团队创建者购买");
    demand(paymentReady, "微信支付尚未完成服务器配置，未创建付款订单");
    const product = catalog.products.find(({ id }) => id === selected.id);
    // A product that has left the catalog passes this line, as it has no restriction, and is
    // refused by the price check below.
    demand(!product?.purchaseRestriction, product?.purchaseRestriction ?? "");
    const { id, quote, priceFen } = selected;
    // Price and quote must both match what was selected. If 1900 was selected and the catalog now
    // says 2100, the purchase stops. The typeof test keeps out products without a price, where two
    // nulls would otherwise be equal.
    const isSamePrice =
      typeof priceFen === "number" && product?.priceFen === priceFen && product.quote === quote;
    demand(isSamePrice, "商品价格已变化，请重新选择");
    // Consent was given to the rules on screen. If they differ now, it is withdrawn, and the new
    // ones are already in context for the user to read.
    if (!sameJson(catalog.rules, shown?.catalog.rules)) {
      setState({ consent: false });
      throw new Error("请阅读并同意购买规则");
    }
    // Leaving during the catalog read ends the purchase quietly, before a request id exists or
    // anything is stored.
    if (!isOpen) return;
    // One product is bought at a time, so its price is the whole total. The order that comes back
    // is checked against this sum and these ids.
    await submit({
      teamId,
      requestId: randomUuid(),
      productIds: [id],
      productQuotes: { [id]: quote },
      acceptedRules: true,
      expectedTotal: priceFen,
    });
  }

  async function refreshOrder(action: "refresh" | "close") {
    const { order } = getState();
    if (!order) return;
    // The empty body matters: with a body, billingCall puts teamId into it, and without one it
    // goes into the query.
    const fresh = readOrder(await call(`${orderPath(order)}/${action}`, {}));
    setState({ order: fresh });
    await followUp(fresh);
  }

  /** Before another part of the page is shown: nothing of this one is known there. */
  function begin(change: Partial<BillingState>, load: () => Promise<unknown>) {
    // While a step is busy the change is dropped altogether, so section and bucket stay in line
    // with what is being loaded.
    if (steps.state.getState().busy) return;
    setState({ ...change, isOwnLedger: false });
    orders.clear();
    ledger.clear();
    return run(load);
  }

  return {
    store,
    steps,
    orders: orders.store,
    ledger: ledger.store,
    open() {
      // Set before the steps start, as followUp and acceptOrder look at it.
      isOpen = true;
      return run(() => together(restore(), loadSection()));
    },
    close() {
      isOpen = false;
      orders.leave();
      ledger.leave();
    },
    readAgain: () => run(() => together(restore(), loadSection())),
    /** Puts a purchase that makes no sense out of the way, and lets the user go on. */
    setAside: () =>
      run(async () => {
        const notice = await journal.restore();
        setState({ isUnreadable: false, notice });
      }),
    chooseSection: (section: BillingSection) =>
      begin({ section, selected: undefined, consent: false, order: undefined }, loadSection),
    // Only the ledger depends on the bucket, so the catalog isn't read again.
    chooseBucket: (bucket: Bucket) => begin({ bucket }, loadList),
    select: (selected: BillingProduct) => setState({ selected, consent: false }),
    toggleConsent: () => setState(({ consent }) => ({ consent: !consent })),
    purchase: () => run(purchase),
    lookup: () =>
      run(async () => {
        await journal.ask();
        await acceptOrder();
      }),
    resend: () =>
      run(async () => {
        // Sends the stored record as it is, with its old requestId, rather than building a new
        // purchase.
        const { pending } = getState();
        if (pending) await submit(pending);
      }),
    // Should the request have made an order already, calls.stop answers with that order instead of
    // a closed request.
    stop: () => run(() => journal.tell(calls.stop)),
    openOrder: (order: BillingOrder) =>
      run(async () => setState({ order: readOrder(await call(orderPath(order))) })),
    refreshOrder: () => run(() => refreshOrder("refresh")),
    closeOrder: () => run(() => refreshOrder("close")),
    loadOrders: () => run(() => orders.load()),
    moreOrders: () => run(orders.more),
    moreLedger: () => run(ledger.more),
  };
}

export type BillingFlow = ReturnType<typeof createBillingFlow>;

/**
 * Ids are checked only to be text, so they are encoded to remain a single part of the path.
 */
const orderPath = ({ id }: BillingOrder) => `orders/${encodeURIComponent(id)}`;

/** Side by side; of several failures the first in this order is told. */
async function together(...steps: Promise<unknown>[]) {
  // Waits until all have settled, so a step doesn't end while one of its reads is still running.
  // The loop then throws the first rejection by position, not by time.
  await Promise.allSettled(steps);
  for (const step of steps) await step;
}
