import * as v from "valibot";
import { projectId, trimmedName } from "@/projects/projectFields";
import { idNumber } from "../../operations";
import { type ProjectWork, projectPreflight, shown, type WorkParts } from "./projectWork";

const kind = "project-renames";

const wishFields = v.object({
  projectId,
  from: trimmedName(100),
  to: trimmedName(60),
  expectedRevision: idNumber,
});

export function renaming(parts: WorkParts): ProjectWork {
  const { projects, obstacleFor } = parts.desktop;
  return {
    path: kind,
    fields: wishFields,
    subject: "projectId",
    preflight: projectPreflight(parts, kind),
    admit: ({ accountId, teamId }, { projectId }) =>
      void projects.open(accountId, teamId, String(projectId)),
    carryOut(operation) {
      const { subject, wish } = operation;
      const project = projects.find(subject);
      if (!project || obstacleFor(operation, subject)) return { state: "over" };
      const { from, to, expectedRevision } = v.parse(wishFields, JSON.parse(wish));
      if (project.name !== from || project.revision !== expectedRevision)
        return { state: "conflict", issue: "local_conflict" };
      projects.rename(subject, to);
      return {};
    },
    show({ subject, wish }) {
      const project = projects.find(subject);
      const { to } = v.parse(wishFields, JSON.parse(wish));
      return project?.name === to ? { project: shown(project) } : { status: "completed" };
    },
  };
}
