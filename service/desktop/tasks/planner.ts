import type { Account } from "../../account/accounts";
import { refusalOf } from "../../refusal";
import { demandHarmless } from "../../texts/protection";
import type { RelayedRequest } from "../computer/relay";
import type { Desktop } from "../desktop";
import type { Capabilities } from "./capabilities";
import type { Drafts, Plan } from "./drafts";

export type Planner = ReturnType<typeof createPlanner>;

interface Parts {
  desktop: Desktop;
  capabilities: Capabilities;
  drafts: Drafts;
}

/** Answers wishes with plans. One that nobody can make a plan of is told what it lacks. */
export const createPlanner =
  ({ desktop, capabilities, drafts }: Parts) =>
  async ({ id: accountId }: Account, request: RelayedRequest) => {
    const { teamId, requestId, capabilityId, input } = request;
    const plan = async (): Promise<Plan> => {
      // A plan names what lies in its project, so it is only for those who may see that.
      const projects = desktop.projects.list(accountId, teamId, capabilityId);
      if (!projects.some(({ id }) => id === input?.projectId))
        return unplanned("原项目已不可用，请重新选择项目。");
      try {
        demandHarmless(input, "口播文案");
        const made = await capabilities[capabilityId]?.plan({ accountId, teamId }, input);
        return made ?? unplanned("这台电脑还不支持此功能，请更新电脑客户端。");
      } catch (error) {
        const refusal = refusalOf(error);
        if (!refusal) console.error(error);
        return unplanned(refusal?.message ?? "配置内容无法核验，请修改配置后重新生成方案。");
      }
    };
    return drafts.answer(requestId, await plan());
  };

const unplanned = (reason: string): Plan => ({
  title: "方案未生成",
  summary: [],
  missing: [reason],
  estimate: "",
});
