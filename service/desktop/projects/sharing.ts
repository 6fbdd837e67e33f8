import * as v from "valibot";
import { projectId } from "@/projects/projectFields";
import { refuse } from "../../refusal";
import { type ProjectWork, projectPreflight, shown, type WorkParts } from "./projectWork";
import { codeLife, createShareCodes, shareKind } from "./shareCodes";

export function sharing(parts: WorkParts): ProjectWork {
  const { desktop, operations, now } = parts;
  const { projects } = desktop;
  const codes = createShareCodes(parts);
  return {
    path: shareKind,
    isRevocable: true,
    fields: v.object({ projectId }),
    subject: "projectId",
    preflight: projectPreflight(parts, shareKind),
    admit({ accountId, teamId }, { projectId }) {
      const project = projects.open(accountId, teamId, String(projectId));
      if (!projects.mayShare(accountId, project))
        refuse(403, "当前团队未允许成员共享项目，请联系团队管理员");
    },
    carryOut(operation) {
      const project = projects.find(operation.subject);
      if (!project || !projects.mayShare(operation.accountId, project)) return { state: "over" };
      const earlier = operations.select({
        kind: shareKind,
        subject: project.id,
        state: "done",
      });
      for (const share of earlier) {
        const code = { ...JSON.parse(share.result), isReplaced: true };
        operations.change(share, { result: JSON.stringify(code) });
      }
      const digest = codes.digestOf(codes.codeFor(operation));
      const code = { digest, expiresAt: now() + codeLife, preparedRevision: project.revision };
      return { result: JSON.stringify(code) };
    },
    names: { conflict: "retry" },
    show(operation) {
      const project = projects.find(operation.subject);
      const { expiresAt, preparedRevision, isReplaced } = codes.read(operation);
      if (isReplaced) return { status: "superseded" };
      if (!project || !projects.mayShare(operation.accountId, project))
        return { status: "completed" };
      if (expiresAt <= now()) return { status: "expired" };
      const code = codes.codeFor(operation);
      return { code, expiresAt, preparedRevision, project: shown(project) };
    },
    record({ subject, teamId, createdAt }) {
      const project = projects.find(subject);
      // Whoever has only guessed an id is told no name.
      return { name: project?.teamId === teamId ? project.name : "", createdAt };
    },
  };
}
