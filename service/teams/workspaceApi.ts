import * as v from "valibot";
import { reader } from "@/core/records";
import { idNumber, type Operations } from "../operations";
import { rightsRecord } from "./entries";
import type { Teams } from "./teams";
import type { Wallet } from "./wallet";

const readSwitch = reader(
  v.object({ action: v.literal("switch"), teamId: idNumber }),
  "请选择要切换的团队",
);
const readNothing = () => undefined;

interface Parts {
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

/** The team that an account works in, with all that the app opens and shows by it. */
export function addWorkspace({ get, post }: Operations, { teams, wallet, now }: Parts) {
  get("commerce/workspace", readNothing, (_, { id: accountId }) => {
    const team = teams.current(accountId);
    const member = teams.memberOf(accountId, team.id);
    const { basic, aigc } = wallet.balance(team.id);
    return {
      ...rightsRecord(member),
      canManage: member.canManage,
      teamNo: team.number,
      name: team.name,
      membershipActive: team.planEndsAt > now(),
      membershipTitle: teams.plans.nameOf(team.id),
      membershipExpiresAt: team.planEndsAt,
      basicBalance: basic,
      aigcBalance: aigc,
      storageQuotaBytes: team.storageQuotaBytes,
      memberCount: teams.memberCount(team.id),
      memberLimit: team.memberLimit,
      storeLimit: team.storeLimit,
    };
  });

  get("desktop-workspaces", readNothing, (_, { id: accountId }) => {
    const current = teams.current(accountId);
    const list = teams.ofAccount(accountId).map(({ id, number, name }) => ({
      id,
      name,
      teamNo: number,
      isCurrent: id === current.id,
    }));
    return { teams: list };
  });

  post("desktop-workspaces", readSwitch, ({ teamId }, { id: accountId }) => {
    teams.choose(accountId, teamId);
    return { teamId };
  });
}
