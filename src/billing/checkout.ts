import * as v from "valibot";
import { demand, parseJson, type RecordOf, reader, sha256, wholeNumber } from "@/core/records";
import { accountTexts } from "@/core/storage/accountStorage";
import { storedRecord, storeText } from "@/core/storage/storedRecord";
import type { KeyValueStore } from "@/platform/storage";
import type { BillingOrder } from "./billingRecords";

export const unreadableCheckout = "本地订单回执无效，请先核对订单列表";

const checkout = (teamId: number) =>
  reader(
    v.pipe(
      v.object({
        teamId: v.literal(teamId),
        /** Under it the service can always be asked what became of the purchase. */
        requestId: v.pipe(v.string(), v.regex(/^[A-Za-z0-9-]{16,100}$/)),
        productIds: v.pipe(
          v.array(v.pipe(v.string(), v.nonEmpty())),
          v.minLength(1),
          v.maxLength(20),
          v.check((ids) => new Set(ids).size === ids.length),
        ),
        productQuotes: v.record(v.string(), sha256),
        acceptedRules: v.literal(true),
        expectedTotal: wholeNumber(),
      }),
      v.check(({ productIds, productQuotes }) =>
        productIds.every((id) => Object.hasOwn(productQuotes, id)),
      ),
    ),
    unreadableCheckout,
  );

/** What was agreed to, as it is sent. */
export type CheckoutRecord = RecordOf<ReturnType<typeof checkout>>;

export const readCheckout = (text: string, teamId: number): CheckoutRecord =>
  checkout(teamId)(parseJson(text));

/** What is gone counts as removed, whatever the device reports. */
const texts: KeyValueStore = {
  ...accountTexts,
  remove: (key) => storeText(key, null, "原订单回执仍待核对"),
};

/** The one purchase that a team may have pending on this phone. */
export const checkoutStorage = (accountId: string, teamId: number) =>
  storedRecord<CheckoutRecord>(
    `tarvo.mobile.checkout.v1:${accountId}:${teamId}`,
    checkout(teamId),
    { name: "订单回执", unsaved: "订单请求尚未保存" },
    texts,
  );

/** Fails unless the order is for exactly what was agreed to. */
export function checkCheckoutOrder(
  order: BillingOrder | undefined,
  { productIds, expectedTotal }: CheckoutRecord,
): asserts order {
  const isOrdered = (productId: string) =>
    order?.items.some(({ id, quantity }) => id === productId && quantity === 1);
  const isSame =
    order &&
    /^TR[0-9a-f]{28}$/.test(order.id) &&
    order.amountFen === expectedTotal &&
    order.items.length === productIds.length &&
    productIds.every(isOrdered);
  demand(isSame, "原订单商品或金额与确认内容不一致");
}
