import * as v from "valibot";
import { sha256 } from "@/core/records";
import type { Project } from "./projects";
import { type Asker, isBlocked, madeId, type ProjectWork, type WorkParts } from "./projectWork";
import { createShareCodes } from "./shareCodes";

const receivedFields = v.object({
  id: v.string(),
  name: v.string(),
  sourceTeamId: v.number(),
  sourceProjectId: v.string(),
  revision: v.number(),
  readOnly: v.boolean(),
  sessions: v.number(),
  resources: v.number(),
});
const readReceived = (result: string) => v.parse(receivedFields, JSON.parse(result));
const receiveKind = "project-receives";

export function receiving(parts: WorkParts): ProjectWork {
  const { desktop } = parts;
  const { projects, assets, grants } = desktop;
  const codes = createShareCodes(parts);
  return {
    path: receiveKind,
    fields: v.pipe(
      v.object({ code: v.optional(v.string()), codeHash: v.optional(sha256) }),
      v.transform(({ code, codeHash = "" }) => ({
        codeHash: code === undefined ? codeHash : codes.digestOf(code),
      })),
      v.object({ codeHash: sha256 }),
    ),
    subject: "codeHash",
    needsMore: true,
    preflight(asker, { code }) {
      const codeHash = codes.digestOf(code);
      const { id, name, teamId: sourceTeamId, revision } = codes.open(asker, codeHash);
      const bytes = projects.bytesOf(id);
      return {
        codeHash,
        blocked: isBlocked(parts, receiveKind, codeHash, asker.accountId),
        source: { name, sourceTeamId, projectId: id, revision, bytes, readOnly: true },
      };
    },
    /** The team may read the project from here on, whatever becomes of this operation. */
    admit(asker, { codeHash }) {
      grants.give(codes.open(asker, String(codeHash)), asker.teamId);
    },
    carryOut(operation) {
      const project = codes.projectOf(operation.subject);
      if (!project || !grants.isLive(project.id, operation.teamId)) return { state: "over" };
      const received = {
        id: madeId("cloud", operation),
        name: project.name,
        sourceTeamId: project.teamId,
        sourceProjectId: project.id,
        revision: project.revision,
        readOnly: true,
        sessions: 1,
        resources: assets.ofProject(project.id).length,
      };
      return { result: JSON.stringify(received) };
    },
    names: { conflict: "retry", over: "removed" },
    show({ teamId, result }) {
      const project = readReceived(result);
      return grants.isLive(project.sourceProjectId, teamId) ? { project } : { status: "removed" };
    },
    record: ({ subject, createdAt }) => ({
      name: codes.projectOf(subject)?.name ?? "共享工程",
      createdAt,
    }),
  };
}

/** What can be copied of a received project: for as long as its own team lets this one read it. */
export function sourceOf(
  { desktop, operations }: WorkParts,
  { accountId, teamId }: Asker,
  requestId: string,
): Project | undefined {
  const received = operations.find({ accountId, kind: receiveKind, requestId });
  if (received?.teamId !== teamId || received.state !== "done") return undefined;
  const { sourceProjectId } = readReceived(received.result);
  return desktop.grants.isLive(sourceProjectId, teamId)
    ? desktop.projects.find(sourceProjectId)
    : undefined;
}
