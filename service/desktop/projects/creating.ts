import * as v from "valibot";
import { countedName } from "@/projects/projectFields";
import { refuse } from "../../refusal";
import { madeId, type ProjectWork, shown, type WorkParts } from "./projectWork";

export function creating(parts: WorkParts): ProjectWork {
  const { desktop, library } = parts;
  const { projects } = desktop;
  return {
    path: "projects",
    fields: v.object({ name: v.pipe(v.string(), v.trim(), countedName(60)) }),
    admit({ teamId }) {
      if (library.freeBytes(teamId) <= 0) refuse(409, "当前团队云空间剩余容量不足，请清理后重试");
    },
    carryOut(operation) {
      const { accountId, teamId, capabilityId, wish } = operation;
      const id = madeId("mobile", operation);
      projects.add({ id, teamId, creatorId: accountId, capabilityId, ...JSON.parse(wish) });
      return {};
    },
    names: { working: "creating", conflict: "retry", over: "removed", stopped: "cancelled" },
    show(operation) {
      const project = projects.find(madeId("mobile", operation));
      return project ? { project: shown(project) } : { status: "removed" };
    },
  };
}
