import * as v from "valibot";
import { sha256 } from "@/core/records";
import { refuse } from "../../refusal";
import { createInviteCodes } from "../../teams/inviteCodes";
import type { Operation } from "./operations";
import type { Project } from "./projects";
import type { Asker, WorkParts } from "./projectWork";

export const shareKind = "project-shares";
export const codeLife = 7 * 24 * 3600_000;

const mostReceived = 512 * 1024 ** 2;

const readCode = v.parser(
  v.object({
    digest: sha256,
    expiresAt: v.number(),
    preparedRevision: v.number(),
    /** A newer code of the project has taken its place. */
    isReplaced: v.optional(v.boolean(), false),
  }),
);

/** The codes that open projects for other teams. Each is worked out anew: only its digest is kept. */
export function createShareCodes({ database, desktop, now }: WorkParts) {
  const { projects, grants } = desktop;
  const { codeOf, digestOf } = createInviteCodes(database);

  const codeFor = ({ accountId, requestId }: Operation) =>
    codeOf(`project ${accountId} ${requestId}`);

  const shareWith = (digest: string): Operation | undefined =>
    database.row<Operation>(
      "select * from desktop_operations where kind = ? and result ->> '$.digest' = ?",
      shareKind,
      digest,
    );

  /** What is known of a share's code. */
  const read = ({ result }: Operation) => readCode(JSON.parse(result));

  /** The project of a share, for as long as whoever made its code may still share that project. */
  function liveProject(share: Operation): Project | undefined {
    const code = share.state === "done" && read(share);
    if (!code || code.isReplaced || code.expiresAt <= now()) return undefined;
    const project = projects.find(share.subject);
    return project && projects.mayShare(share.accountId, project) ? project : undefined;
  }

  /** The project that a code opens now. */
  function open({ teamId }: Asker, digest: string): Project {
    const share = shareWith(digest);
    const project = share && liveProject(share);
    if (!project) return refuse(404, "共享码无效、已过期或已被替换，请向对方核对");
    if (project.teamId === teamId) refuse(409, "这是当前团队自己的项目，无需接收");
    if (read(share).expiresAt - codeLife <= grants.endedAt(project.id, teamId))
      refuse(409, "当前团队的授权已结束，重新接收需要对方提供新的共享码");
    if (projects.bytesOf(project.id) > mostReceived)
      refuse(409, "此工程超过 512 MB，请对方精简素材后重新共享");
    return project;
  }

  return {
    codeFor,
    digestOf,
    read,
    open,
    /** The project that a code was made for, whether or not it still opens it. */
    projectOf: (digest: string) => projects.find(shareWith(digest)?.subject ?? ""),
  };
}
