import { Hono } from "hono";
import * as v from "valibot";
import { reader } from "@/core/records";
import type { Accounts } from "../account/accounts";
import type { Codes } from "../account/codes";
import { refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { type Mishap, mishaps } from "./computer/computer";
import type { Desktop } from "./desktop";

interface Parts {
  accounts: Accounts;
  codes: Codes;
  desktop: Desktop;
  teams: Teams;
}

const kinds = Object.keys(mishaps) as Mishap[];
const readChange = reader(
  v.object({
    isOn: v.optional(v.boolean()),
    mishap: v.optional(v.nullable(v.picklist(kinds))),
  }),
  "请选择电脑状态或故障",
);

/** The switches of the simulated desktop client, for people who try the app and for tests. */
export function createDesktopControl({ accounts, codes, desktop, teams }: Parts) {
  const { computer, pairing } = desktop;

  /** The link that the client of this number would show, for the team that its owner works in. */
  function linkFor(phone: string) {
    const account = accounts.byPhone(phone);
    if (!account) return undefined;
    const { id: teamId, name: team } = teams.current(account.id);
    const place = { accountId: account.id, teamId };
    const isPaired = pairing.expiryOf(place) !== undefined;
    return { phone, team, isPaired, ticket: pairing.ticketFor(place) };
  }

  const routes = new Hono();
  routes.get("/ticket", ({ req, json }) =>
    json(linkFor(req.query("phone") ?? "") ?? refuse(404, "该号码尚未登录")),
  );
  routes.post("/", async ({ req, json }) => {
    const { isOn, mishap } = readChange(await req.json());
    if (isOn !== undefined) computer.turn(isOn);
    if (mishap !== undefined) computer.plan(mishap ?? undefined);
    return json({});
  });

  return {
    routes,
    state: () => ({
      isOn: computer.isOn(),
      mishap: computer.nextMishap(),
      mishaps,
      links: [...new Set(codes.latest(8).map(({ phone }) => phone))]
        .slice(0, 4)
        .flatMap((phone) => linkFor(phone) ?? []),
    }),
  };
}
