import type { Account, Accounts } from "./account/accounts";
import { addSampleOrders } from "./billing/sampleOrders";
import type { Database } from "./database";
import type { Faults } from "./faults";
import { addSampleStores } from "./stores/sampleStores";
import type { Stores } from "./stores/stores";
import type { Invites } from "./teams/invites";
import { ownerRights } from "./teams/roles";
import { addSampleTeams } from "./teams/sampleTeams";
import type { TeamRequests } from "./teams/teamRequests";
import type { Teams } from "./teams/teams";
import type { Wallet } from "./teams/wallet";

interface Parts {
  database: Database;
  accounts: Accounts;
  faults: Faults;
  stores: Stores;
  teams: Teams;
  invites: Invites;
  requests: TeamRequests;
  wallet: Wallet;
  now(): number;
}

const day = 24 * 3600_000;
const gigabyte = 1024 ** 3;

/** What stands in a new service, and what a new account begins with. */
export function createSeed(parts: Parts) {
  const { database, accounts, teams, wallet, now } = parts;

  /** A team with a year to try everything, and points for that. */
  function openTeam(name: string, basic: number, aigc: number, createdAt = now()): number {
    const { id: teamId } = teams.create(name);
    const trial = {
      planTitle: "体验版",
      memberLimit: 5,
      storageQuotaBytes: 20 * gigabyte,
      storeLimit: 20,
    };
    teams.plans.add(teamId, trial, createdAt, (begins) => begins + 365 * day);
    const label = "团队开通赠送";
    wallet.add({ teamId, bucket: "basic", points: basic, label, createdAt });
    wallet.add({ teamId, bucket: "aigc", points: aigc, label, createdAt });
    return teamId;
  }

  /** A new user has a team and enough points to try everything. */
  function welcome(phone: string): Account {
    const name = `用户${phone.slice(-4)}`;
    const account = accounts.create(phone, name);
    teams.join(openTeam(`${name}的团队`, 20_000, 20_000), account.id, ownerRights);
    return account;
  }

  /** Does nothing to a service that is in use. */
  const fillOnce = () =>
    database.whole(() => {
      if (teams.find(1)) return;
      addSampleTeams({ ...parts, openTeam });
      addSampleOrders(1, parts);
      addSampleStores(1, parts.stores);
    });

  return { welcome, fillOnce };
}
