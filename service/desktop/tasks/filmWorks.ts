import { capabilityNames } from "@/projects/projectCapabilities";
import type { Library } from "../../library/library";
import { resultOf, type Task } from "./taskRows";

/**
 * The saved films of a task as lists of works tell them: their model is what the desktop client made them with.
 * A team may have thousands, so each is looked up only where it is told.
 */
export function filmWorks(task: Task, { items }: Library) {
  const { teamId, requestId, capabilityId, createdAt, changedAt } = task;
  return resultOf(task).films.flatMap(({ name, fileId }, index) => {
    if (fileId === undefined) return [];
    const film = { id: `desktop:${requestId}:${index}`, createdAt, fileId };
    const tell = () => ({
      ...film,
      teamId,
      model: capabilityNames[capabilityId],
      status: items.isOpen(items.read(teamId, fileId)) ? "completed" : "removed",
      updatedAt: changedAt,
      name: name.replace(/\.mp4$/, ""),
    });
    return { ...film, tell };
  });
}
