import { createHash } from "node:crypto";
import type { ErasurePlan } from "@/account/erasure/erasureRecords";
import type { Database } from "../../database";
import type { Teams } from "../../teams/teams";
import type { Account } from "../accounts";

export type ErasurePlans = ReturnType<typeof createErasurePlans>;

/** What becomes of an account's data, in the words that its owner agrees to. */
const policy = {
  policyVersion: "account-erasure-2026-01",
  retention: {
    financial: "订单、支付和算力明细依法至少保存三年，只用于对账、售后和税务核查，到期后删除。",
    security: "登录时间、设备和操作日志保存六个月，只用于排查风险和处理争议，到期后删除。",
    backups: "备份中的副本会在 30 天内随备份更新被覆盖，期间不会被读取或恢复到线上。",
    providers:
      "我们会通知短信、云存储和 AI 生成服务商删除与你有关的数据，它们应在 15 个工作日内完成。",
  },
};

export function createErasurePlans({ database, teams }: { database: Database; teams: Teams }) {
  const fileCount = (teamIds: number[]) =>
    database.row<{ count: number }>(
      `select count(*) as count from items where kind = 'file' and status in ('ready', 'trashed')
       and team_id in (select value from json_each(?))`,
      JSON.stringify(teamIds),
    )?.count ?? 0;

  /** What the erasure of this account would do now. Any change to it gives another snapshot. */
  function planFor({ id: accountId, phone }: Account): ErasurePlan {
    const all = teams.ofAccount(accountId);
    const isOwned = ({ id }: { id: number }) => teams.memberOf(accountId, id).isOwner;
    const owned = all.filter(isOwned);
    // A team that others work in must not disappear with its owner.
    const blockers = owned
      .filter(({ id }) => teams.memberCount(id) > 1)
      .map(({ id: teamId, name }) => ({
        kind: "shared_team",
        message: "你创建的团队还有其他成员，请先转让团队或移除成员",
        teamId,
        name,
      }));
    const plan = {
      eligible: blockers.length === 0,
      blockers,
      ownedTeamCount: owned.length,
      privateFileCount: fileCount(owned.map(({ id }) => id)),
      protectedTeamFileCount: fileCount(all.filter((team) => !isOwned(team)).map(({ id }) => id)),
      ...policy,
    };
    const content = JSON.stringify({ accountId, phone, ...plan });
    return { accountId, snapshot: createHash("sha256").update(content).digest("hex"), ...plan };
  }

  return planFor;
}
