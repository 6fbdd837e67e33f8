import * as v from "valibot";
import { requestId, trimmedName } from "@/projects/projectFields";
import { refuse } from "../../refusal";
import type { Project } from "./projects";
import { type Asker, madeId, type ProjectWork, shown, type WorkParts } from "./projectWork";
import { sourceOf } from "./receiving";

const mostCopied = 256 * 1024 ** 2;

const wishFields = v.object({ receiveRequestId: requestId, name: trimmedName(60) });

export function copying(parts: WorkParts): ProjectWork {
  const { desktop, library } = parts;
  const { projects, assets } = desktop;

  function openSource(asker: Asker, requestId: unknown): Project {
    const source =
      sourceOf(parts, asker, String(requestId)) ??
      refuse(404, "原工程授权当前不可用，请向对方核对后重新接收");
    if (projects.bytesOf(source.id) > mostCopied)
      refuse(409, "此工程超过 256 MB，暂不能创建可编辑副本，请对方精简素材后重新共享");
    return source;
  }

  return {
    path: "project-copies",
    fields: wishFields,
    subject: "receiveRequestId",
    preflight(asker, { receiveRequestId }) {
      const { id, name, revision } = openSource(asker, receiveRequestId);
      const source = { name, revision, bytes: projects.bytesOf(id) };
      return { receiveRequestId, storageCheckedOnUpload: true, source };
    },
    admit: (asker, { receiveRequestId }) => void openSource(asker, receiveRequestId),
    carryOut(operation) {
      const { accountId, teamId, capabilityId, state, subject, wish, result } = operation;
      const id = madeId("copy", operation);
      const source = sourceOf(parts, operation, subject);
      if (state === "working") {
        if (!source) return { state: "retry", issue: "source_unavailable" };
        if (projects.bytesOf(source.id) > library.freeBytes(teamId))
          return { state: "retry", issue: "quota" };
        return { state: "archived", result: JSON.stringify({ source: source.id }) };
      }
      const { name } = v.parse(wishFields, JSON.parse(wish));
      projects.add({ id, teamId, creatorId: accountId, capabilityId, name });
      for (const asset of assets.ofProject(JSON.parse(result).source))
        assets.add({ ...asset, projectId: id });
      return {};
    },
    show(operation) {
      const id = madeId("copy", operation);
      const { name } = v.parse(wishFields, JSON.parse(operation.wish));
      if (operation.state === "archived")
        return { project: { id, name, revision: 1, readOnly: false } };
      const project = projects.find(id);
      return project
        ? { project: { ...shown(project), readOnly: false } }
        : { status: "completed" };
    },
    record: ({ createdAt }) => ({ createdAt }),
  };
}
