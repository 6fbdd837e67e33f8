import { capabilityNames } from "@/projects/projectCapabilities";
import type { Library } from "../../library/library";
import { resultOf, type Task } from "./taskRows";

/** The saved films of a task as lists of works tell them: their model is what the desktop client made them with. */
export function filmWorks(task: Task, { items }: Library) {
  const { teamId, requestId, capabilityId, createdAt, changedAt } = task;
  return resultOf(task).films.flatMap(({ name, fileId }, index) => {
    if (fileId === undefined) return [];
    return {
      id: `desktop:${requestId}:${index}`,
      teamId,
      model: capabilityNames[capabilityId],
      status: items.isOpen(items.read(teamId, fileId)) ? "completed" : "removed",
      createdAt,
      updatedAt: changedAt,
      name: name.replace(/\.mp4$/, ""),
      fileId,
    };
  });
}
