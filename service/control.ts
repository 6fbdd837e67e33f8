import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { serveStatic } from "@hono/node-server/serve-static";
import { Hono } from "hono";
import { raw } from "hono/html";
import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import type { Codes } from "./account/codes";
import type { createBillingControl } from "./billing/billingControl";
import type { createDesktopControl } from "./desktop/desktopControl";
import type { Faults } from "./faults";
import { idNumber } from "./operations";
import { webPage } from "./pages/webPage";
import type { Release } from "./releases/releases";
import type { Teams } from "./teams/teams";
import type { Wallet } from "./teams/wallet";

interface Parts {
  clock: { now(): number; ahead(): number; advance(milliseconds: number): void };
  codes: Codes;
  faults: Faults;
  teams: Teams;
  wallet: Wallet;
  billing: ReturnType<typeof createBillingControl>;
  desktop: ReturnType<typeof createDesktopControl>;
  latestFeedback(): unknown[];
  releases(): Promise<Release[]>;
  reset(): void;
}

const readAdvance = reader(v.object({ advanceMs: wholeNumber() }), "请填写要前进的毫秒数");
const readTeam = reader(v.object({ teamId: idNumber }), "请填写团队编号");

/** Looks behind the scenes and moves them, for people who try the app and for tests. */
export function createControl({
  clock,
  codes,
  faults,
  teams,
  wallet,
  billing,
  desktop,
  latestFeedback,
  releases,
  reset,
}: Parts) {
  const control = new Hono();
  control.onError((error, context) => context.json({ error: error.message }, 400));

  control.get("/codes", ({ req, json }) => {
    const last = codes.latestOf(req.query("phone") ?? "");
    return last ? json({ code: last.code }) : json({ error: "还没有向该号码发送验证码" }, 404);
  });
  control.post("/faults", async ({ req, json }) => {
    faults.add(await req.json());
    return json({});
  });
  control.delete("/faults", ({ json }) => {
    faults.clear();
    return json({});
  });
  control.post("/clock", async ({ req, json }) => {
    clock.advance(readAdvance(await req.json()).advanceMs);
    return json({ now: clock.now() });
  });
  control.get("/ledger", ({ req, json }) =>
    json({ entries: wallet.entries(readTeam(req.query()).teamId) }),
  );
  control.post("/reset", ({ json }) => {
    reset();
    return json({});
  });
  control.get("/state", async ({ json }) =>
    json({
      now: clock.now(),
      aheadMs: clock.ahead(),
      codes: codes.latest(8),
      wallets: teams.all().map(({ id, name }) => ({ id, name, ...wallet.balance(id) })),
      faults: faults.list(),
      orders: billing.state(),
      desktop: desktop.state(),
      feedback: latestFeedback(),
      releases: await releases(),
    }),
  );

  control.route("/orders", billing.routes);
  control.route("/desktop", desktop.routes);

  const root = join(__dirname, "pages/local");
  control.get("/", async (context) => {
    const body = raw(await readFile(join(root, "index.html"), "utf8"));
    return context.html(webPage({ title: "本地控制台", look: "control", body }));
  });
  const rewriteRequestPath = (path: string) => path.replace("/_local", "");
  control.get("/*", serveStatic({ root, rewriteRequestPath }));
  return control;
}
