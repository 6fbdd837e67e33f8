import { Hono } from "hono";
import * as v from "valibot";
import { reader } from "@/core/records";
import type { Purchases } from "./purchases";

const readPayment = reader(v.object({ inDoubt: v.optional(v.boolean(), false) }), "付款方式无效");

/** Stands in for the phone that scans a code and pays, for people who try the app and for tests. */
export function createBillingControl({ payable, pay, leaveInDoubt }: Purchases) {
  const routes = new Hono();
  routes.get("/", ({ json }) => json({ orders: payable() }));
  routes.post("/:id/pay", async ({ req, json }) => {
    const { inDoubt } = readPayment(await req.json().catch(() => ({})));
    if (inDoubt) leaveInDoubt(req.param("id"));
    else pay(req.param("id"));
    return json({});
  });
  return { routes, state: payable };
}
