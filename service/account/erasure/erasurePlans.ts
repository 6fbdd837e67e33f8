import type { ErasurePlan } from "@/account/erasure/erasureRecords";
import type { Database } from "../../database";
import { sha256Of } from "../../sha256";
import type { Teams } from "../../teams/teams";
import type { Account } from "../accounts";

export type ErasurePlans = ReturnType<typeof createErasurePlans>;

/** What becomes of an account's data, in the words that its owner agrees to. */
const policy = {
  policyVersion: "account-erasure-2026-02",
  retention: {
    financial:
      "你创建的团队里剩余的算力、套餐和云空间随注销失效，无法恢复；买了还没用完的，请先联系客服。订单、支付和算力明细依法至少保存三年，只用于对账、售后和税务核查，到期后删除。",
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

  const isFound = (sql: string, teamId: number) => database.row(sql, teamId) !== undefined;

  /** What has to be over before a team can go with its owner. */
  const business = [
    {
      kind: "shared_team",
      message: "你创建的团队还有其他成员，请先移除成员",
      isOpen: (teamId: number) => teams.memberCount(teamId) > 1,
    },
    {
      kind: "unfinished_work",
      message: "团队还有付费任务没有结束，请等它完成或先停止它",
      isOpen: (teamId: number) =>
        isFound(
          `select 1 from wallet_entries where team_id = ? and kind <> 'add' and amount > 0
           group by request_id having min(kind) = 'reserve' and max(kind) = 'reserve'`,
          teamId,
        ),
    },
    {
      kind: "payment_in_doubt",
      message: "团队有一笔付款正在确认，请等结果出来后再注销",
      isOpen: (teamId: number) =>
        isFound(
          `select 1 from purchases
           where team_id = ? and paying_at > 0 and paid_at is null and closed_at is null`,
          teamId,
        ),
    },
  ];

  /** What the erasure of this account would do now. Any change to it gives another snapshot. */
  function planFor({ id: accountId, phone }: Account): ErasurePlan {
    const all = teams.ofAccount(accountId);
    const isOwned = ({ id }: { id: number }) => teams.memberOf(accountId, id).isOwner;
    const owned = all.filter(isOwned);
    const blockers = owned.flatMap(({ id: teamId, name }) =>
      business
        .filter(({ isOpen }) => isOpen(teamId))
        .map(({ kind, message }) => ({ kind, message, teamId, name })),
    );
    const plan = {
      eligible: blockers.length === 0,
      blockers,
      ownedTeamCount: owned.length,
      privateFileCount: fileCount(owned.map(({ id }) => id)),
      protectedTeamFileCount: fileCount(all.filter((team) => !isOwned(team)).map(({ id }) => id)),
      ...policy,
    };
    const content = JSON.stringify({ accountId, phone, ...plan });
    return { accountId, snapshot: sha256Of(content), ...plan };
  }

  return planFor;
}
