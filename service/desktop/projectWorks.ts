import { createHash } from "node:crypto";
import * as v from "valibot";
import { sha256 } from "@/core/records";
import { countedName, projectId, requestId, trimmedName } from "@/desktop/projects/projectFields";
import type { Database } from "../database";
import type { Library } from "../library/library";
import { idNumber } from "../operations";
import { refuse } from "../refusal";
import { createInviteCodes } from "../teams/inviteCodes";
import type { Teams } from "../teams/teams";
import type { Desktop } from "./desktop";
import type { CarryOut, DesktopOperations, Operation } from "./operations";
import type { Project } from "./projects";

/** Who asks, and for which projects. */
export interface Asker {
  accountId: string;
  teamId: number;
  capabilityId: Operation["capabilityId"];
}

/** What a phone asks about before it begins. */
interface Subject {
  projectId: string;
  receiveRequestId: string;
  code: string;
}

/** One kind of operation on projects, as the desktop client does it and as phones are told of it. */
export interface ProjectWork {
  /** Its place under "mobile/desktop/". */
  path: string;
  /** What phones send of it. */
  fields: v.GenericSchema<unknown, Record<string, unknown>>;
  /** The field that says what it is about. */
  subject?: string;
  /** It needs more than its record to begin. */
  needsMore?: boolean;
  /** Tells what it would begin from. */
  preflight?(asker: Asker, about: Subject): Record<string, unknown>;
  /** Refuses what can't be begun. */
  admit(asker: Asker, fields: Record<string, unknown>): void;
  carryOut: CarryOut;
  /** What its states are called, where that differs from the usual. */
  names?: Partial<Record<Operation["state"], string>>;
  /** What there is to show, and the state where it isn't the one on record. */
  show?(operation: Operation): { status?: string; [field: string]: unknown };
  /** What its record says, beside the usual. */
  record?(operation: Operation): Record<string, unknown>;
}

const megabyte = 1024 ** 2;
const mostReceived = 512 * megabyte;
const mostCopied = 256 * megabyte;
const codeLife = 7 * 24 * 3600_000;

/** The same operation makes the same project, however often it is carried out. */
const madeId = (way: string, { accountId, requestId }: Operation) =>
  `project-${way}-${createHash("sha1").update(`${accountId} ${requestId}`).digest("hex")}`;

interface Parts {
  database: Database;
  desktop: Desktop;
  operations: DesktopOperations;
  library: Library;
  teams: Teams;
  now(): number;
}

export function createProjectWorks({ database, desktop, operations, library, teams, now }: Parts) {
  const { projects, assets, grants } = desktop;
  const { codeOf, digestOf } = createInviteCodes(database);

  const shown = ({ id, name, revision }: Project) => ({ id, name, revision });

  function openForChange({ accountId, teamId }: Asker, id: unknown): Project {
    teams.demandCreator(accountId, teamId);
    return projects.open(accountId, teamId, String(id));
  }

  /** Something of the same kind and about the same that isn't over yet. */
  const isBlocked = (kind: string, subject: string, accountId: string) =>
    operations
      .select("kind = ? and subject = ?", kind, subject)
      .some(
        (known) =>
          known.state === "working" ||
          (known.accountId === accountId &&
            ["retry", "unconfirmed", "conflict"].includes(known.state)),
      );

  const openProject =
    (kind: string): ProjectWork["preflight"] =>
    ({ accountId, teamId }, { projectId }) => ({
      project: shown(projects.open(accountId, teamId, projectId)),
      blocked: isBlocked(kind, projectId, accountId),
    });

  const creation: ProjectWork = {
    path: "projects",
    fields: v.object({ name: v.pipe(v.string(), v.trim(), countedName(60)) }),
    admit: ({ accountId, teamId }) => teams.demandCreator(accountId, teamId),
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

  const renameFields = v.object({
    projectId,
    from: trimmedName(100),
    to: trimmedName(60),
    expectedRevision: idNumber,
  });
  const rename: ProjectWork = {
    path: "project-renames",
    fields: renameFields,
    subject: "projectId",
    preflight: openProject("project-renames"),
    admit: (asker, { projectId }) => void openForChange(asker, projectId),
    carryOut({ subject, wish }) {
      const project = projects.find(subject);
      if (!project) return { state: "over" };
      const { from, to, expectedRevision } = v.parse(renameFields, JSON.parse(wish));
      if (project.name !== from || project.revision !== expectedRevision)
        return { state: "conflict", issue: "local_conflict" };
      projects.rename(subject, to);
      return {};
    },
    show({ subject, wish }) {
      const project = projects.find(subject);
      const { to } = v.parse(renameFields, JSON.parse(wish));
      return project?.name === to ? { project: shown(project) } : { status: "completed" };
    },
  };

  const codeFields = v.object({
    digest: sha256,
    expiresAt: v.number(),
    preparedRevision: v.number(),
    /** A newer code of the project has taken its place. */
    isReplaced: v.optional(v.boolean(), false),
  });
  const shareKind = "project-shares";
  const codeOfShare = ({ accountId, requestId }: Operation) =>
    codeOf(`project ${accountId} ${requestId}`);
  const shareWith = (digest: string): Operation | undefined =>
    operations.select("kind = ? and result ->> '$.digest' = ?", shareKind, digest)[0];

  /** The project that a code opens now. */
  function openCode({ teamId }: Asker, digest: string): Project {
    const share = shareWith(digest);
    const code = share?.state === "done" && v.parse(codeFields, JSON.parse(share.result));
    const isLive = code && !code.isReplaced && code.expiresAt > now();
    const project = isLive ? projects.find(share.subject) : undefined;
    if (!project) return refuse(404, "共享码无效、已过期或已被替换，请向对方核对");
    if (project.teamId === teamId) refuse(409, "这是当前团队自己的项目，无需接收");
    if (projects.bytesOf(project.id) > mostReceived)
      refuse(409, "此工程超过 512 MB，请对方精简素材后重新共享");
    return project;
  }

  const sharing: ProjectWork = {
    path: shareKind,
    fields: v.object({ projectId }),
    subject: "projectId",
    preflight: openProject(shareKind),
    admit(asker, { projectId }) {
      openForChange(asker, projectId);
      const { canManage } = teams.memberOf(asker.accountId, asker.teamId);
      if (!canManage && teams.read(asker.teamId).settings.allow_member_share === false)
        refuse(403, "当前团队未允许成员共享项目，请联系团队管理员");
    },
    carryOut(operation) {
      const project = projects.find(operation.subject);
      if (!project) return { state: "over" };
      const earlier = operations.select(
        "kind = ? and subject = ? and state = 'done'",
        shareKind,
        project.id,
      );
      for (const share of earlier) {
        const code = { ...JSON.parse(share.result), isReplaced: true };
        operations.change(share, { result: JSON.stringify(code) });
      }
      const digest = digestOf(codeOfShare(operation));
      const code = { digest, expiresAt: now() + codeLife, preparedRevision: project.revision };
      return { result: JSON.stringify(code) };
    },
    names: { conflict: "retry" },
    show(operation) {
      const project = projects.find(operation.subject);
      const known = v.parse(codeFields, JSON.parse(operation.result));
      const { expiresAt, preparedRevision, isReplaced } = known;
      if (isReplaced) return { status: "superseded" };
      if (!project) return { status: "completed" };
      if (expiresAt <= now()) return { status: "expired" };
      const code = codeOfShare(operation);
      return { code, expiresAt, preparedRevision, project: shown(project) };
    },
    record: ({ subject, createdAt }) => ({
      name: projects.find(subject)?.name ?? "",
      createdAt,
    }),
  };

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
  const receiveKind = "project-receives";
  const receive: ProjectWork = {
    path: receiveKind,
    fields: v.pipe(
      v.object({ code: v.optional(v.string()), codeHash: v.optional(sha256) }),
      v.transform(({ code, codeHash = "" }) => ({
        codeHash: code === undefined ? codeHash : digestOf(code),
      })),
    ),
    subject: "codeHash",
    needsMore: true,
    preflight(asker, { code }) {
      const codeHash = digestOf(code);
      const { id, name, teamId: sourceTeamId, revision } = openCode(asker, codeHash);
      const bytes = projects.bytesOf(id);
      return {
        codeHash,
        blocked: isBlocked(receiveKind, codeHash, asker.accountId),
        source: { name, sourceTeamId, projectId: id, revision, bytes, readOnly: true },
      };
    },
    /** The team may read the project from here on, whatever becomes of this operation. */
    admit(asker, { codeHash }) {
      teams.demandCreator(asker.accountId, asker.teamId);
      grants.give(openCode(asker, String(codeHash)), asker.teamId);
    },
    carryOut(operation) {
      const project = projects.find(shareWith(operation.subject)?.subject ?? "");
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
      const project = v.parse(receivedFields, JSON.parse(result));
      return grants.isLive(project.sourceProjectId, teamId) ? { project } : { status: "removed" };
    },
    record: ({ subject, createdAt }) => ({
      name: projects.find(shareWith(subject)?.subject ?? "")?.name ?? "共享工程",
      createdAt,
    }),
  };

  /** What can be copied of a received project: for as long as its own team lets this one read it. */
  function sourceOf({ accountId, teamId }: Asker, requestId: string): Project | undefined {
    const received = operations.find({ accountId, kind: receiveKind, requestId });
    if (received?.teamId !== teamId || received.state !== "done") return undefined;
    const { sourceProjectId } = v.parse(receivedFields, JSON.parse(received.result));
    return grants.isLive(sourceProjectId, teamId) ? projects.find(sourceProjectId) : undefined;
  }

  function openSource(asker: Asker, requestId: unknown): Project {
    const source =
      sourceOf(asker, String(requestId)) ??
      refuse(404, "原工程授权当前不可用，请向对方核对后重新接收");
    if (projects.bytesOf(source.id) > mostCopied)
      refuse(409, "此工程超过 256 MB，暂不能创建可编辑副本，请对方精简素材后重新共享");
    return source;
  }

  const copyFields = v.object({ receiveRequestId: requestId, name: trimmedName(60) });
  const copy: ProjectWork = {
    path: "project-copies",
    fields: copyFields,
    subject: "receiveRequestId",
    preflight(asker, { receiveRequestId }) {
      const { id, name, revision } = openSource(asker, receiveRequestId);
      const source = { name, revision, bytes: projects.bytesOf(id) };
      return { receiveRequestId, storageCheckedOnUpload: true, source };
    },
    admit(asker, { receiveRequestId }) {
      teams.demandCreator(asker.accountId, asker.teamId);
      openSource(asker, receiveRequestId);
    },
    carryOut(operation) {
      const { accountId, teamId, capabilityId, state, subject, wish, result } = operation;
      const id = madeId("copy", operation);
      const source = sourceOf(operation, subject);
      if (state === "working") {
        if (!source) return { state: "retry", issue: "source_unavailable" };
        const free = library.freeBytes(teamId) - projects.usedBytes(teamId);
        if (projects.bytesOf(source.id) > free) return { state: "retry", issue: "quota" };
        return { state: "archived", result: JSON.stringify({ source: source.id }) };
      }
      const { name } = v.parse(copyFields, JSON.parse(wish));
      projects.add({ id, teamId, creatorId: accountId, capabilityId, name });
      for (const asset of assets.ofProject(JSON.parse(result).source))
        assets.add({ ...asset, projectId: id });
      return {};
    },
    show(operation) {
      const id = madeId("copy", operation);
      const { name } = v.parse(copyFields, JSON.parse(operation.wish));
      if (operation.state === "archived")
        return { project: { id, name, revision: 1, readOnly: false } };
      const project = projects.find(id);
      return project
        ? { project: { ...shown(project), readOnly: false } }
        : { status: "completed" };
    },
    record: ({ createdAt }) => ({ createdAt }),
  };

  return [creation, rename, sharing, receive, copy];
}
