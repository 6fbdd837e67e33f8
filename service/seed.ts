import { teamPageIds } from "@/core/entryCheck";
import type { Account, Accounts } from "./account/accounts";
import type { Database } from "./database";
import type { Rights, Team, Teams } from "./teams/teams";
import type { Wallet } from "./teams/wallet";

interface Parts {
  database: Database;
  accounts: Accounts;
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

const day = 24 * 3600_000;
const gigabyte = 1024 ** 3;
const allPages = Object.values(teamPageIds);
const { Home, CreativeSpace, FlowCollege, MyTeam, LocalMaterial, AIGC } = teamPageIds;

const creator: Rights = {
  isOwner: false,
  canCreate: true,
  canDownload: true,
  canPublish: true,
  pages: allPages,
};
const owner: Rights = { ...creator, isOwner: true };
const writer: Rights = {
  ...creator,
  canPublish: false,
  pages: [Home, CreativeSpace, FlowCollege, MyTeam, LocalMaterial, AIGC],
};
const viewer: Rights = { ...writer, canCreate: false, canDownload: false };

/** What stands in a new service, and what a new account begins with. */
export function createSeed({ database, accounts, teams, wallet, now }: Parts) {
  function openTeam(plan: Partial<Team> & { name: string }, basic: number, aigc: number): number {
    const usual = {
      planEndsAt: now() + 365 * day,
      memberLimit: 5,
      storageQuotaBytes: 20 * gigabyte,
    };
    const { id } = teams.create({ ...usual, ...plan });
    wallet.add(id, "basic", basic, "团队开通赠送");
    wallet.add(id, "aigc", aigc, "团队开通赠送");
    return id;
  }

  /** A new user has a team and enough points to try everything. */
  function welcome(phone: string): Account {
    const name = `用户${phone.slice(-4)}`;
    const account = accounts.create(phone, name);
    teams.join(openTeam({ name: `${name}的团队` }, 20_000, 20_000), account.id, owner);
    return account;
  }

  /**
   * 林小满 runs a tea shop's online team, creates for a second team, and may only look around in a
   * third. Her colleagues can sign in as well, to see a team through other eyes.
   */
  function fill() {
    const lin = accounts.create("13800000001", "林小满");
    const colleagues = ["周雨桐", "陈屿", "许知夏", "沈嘉禾", "何川", "宋南乔", "梁以宁"].map(
      (name, index) => accounts.create(`1390000010${index + 1}`, name),
    );
    const [zhou, chen, ...others] = colleagues;
    if (!zhou || !chen) return;

    const big = { memberLimit: 20, storageQuotaBytes: 200 * gigabyte };
    const tea = openTeam({ name: "南巷茶铺电商部", ...big }, 86_400, 52_650.5);
    teams.join(tea, lin.id, owner);
    teams.join(tea, zhou.id, creator);
    teams.join(tea, chen.id, writer);
    for (const { id } of others) teams.join(tea, id, viewer);

    const clothes = openTeam({ name: "棉花糖童装直播间", memberLimit: 10 }, 30_000, 18_000);
    teams.join(clothes, zhou.id, owner);
    teams.join(clothes, lin.id, creator);
    teams.join(clothes, chen.id, viewer);

    const home = openTeam({ name: "拾光家居分销组" }, 6_000, 3_200);
    teams.join(home, chen.id, owner);
    teams.join(home, lin.id, viewer);
  }

  /** Does nothing to a service that is in use. */
  const fillOnce = () => database.whole(() => teams.find(1) ?? fill());

  return { welcome, fillOnce };
}
