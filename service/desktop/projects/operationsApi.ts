import * as v from "valibot";
import { reader } from "@/core/records";
import { projectCapabilities } from "@/projects/projectCapabilities";
import { requestId } from "@/projects/projectFields";
import type { Account } from "../../account/accounts";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import { orNothing } from "./controls";
import { copying } from "./copying";
import { creating } from "./creating";
import { createDesktopOperations, type Operation } from "./operations";
import { entriesOf } from "./projects";
import type { Asker, ProjectWork } from "./projectWork";
import { receiving } from "./receiving";
import { renaming } from "./renaming";
import { sharing } from "./sharing";

const place = { teamId: idNumber, capabilityId: v.picklist(projectCapabilities) };
const page = v.optional(idNumber, 1);
const readQuery = reader(
  v.object({ ...place, operationId: requestId, commandId: v.optional(requestId) }),
  "项目操作编号无效",
);
const readPage = reader(
  v.object({
    ...place,
    page,
    cursor: v.optional(v.string()),
    projectId: v.optional(v.string()),
    receiveRequestId: v.optional(v.string()),
  }),
  "项目记录查询条件无效",
);
const readPreflight = reader(
  v.object({
    ...place,
    projectId: v.optional(v.string(), ""),
    receiveRequestId: v.optional(v.string(), ""),
    code: v.optional(v.string(), ""),
  }),
  "项目预检条件无效",
);

const onPage = 20;

/** What the states are called to phones. */
const statusNames: Record<Operation["state"], string> = {
  working: "pending",
  archived: "archived",
  retry: "retry",
  unconfirmed: "unconfirmed",
  conflict: "conflict",
  done: "ready",
  over: "completed",
  stopped: "stopped",
};
const recordNames: Partial<Record<Operation["state"], string>> = {
  archived: "published",
  done: "ready",
  over: "ready",
  stopped: "stopped",
};

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  teams: Teams;
  now(): number;
}

/** What phones have the desktop client do with projects. Each is told of its own wishes alone. */
export function addProjectOperations({ get, post }: Operations, parts: Parts) {
  const { desktop, library, teams } = parts;
  const { forMembers, isReachable, projects } = desktop;
  library.countAlso(projects.usedBytes);
  const operations = createDesktopOperations(parts);

  /** Asked whenever something begins or goes on. Stopping is for everyone. */
  function demandAble({ accountId, teamId, capabilityId }: Asker) {
    teams.demandCreator(accountId, teamId);
    teams.demandEntry(accountId, teamId, entriesOf[capabilityId]);
    if (!isReachable(accountId, teamId)) refuse(409, "电脑客户端未连接或不在线，请打开后重试");
  }

  function addWork(work: ProjectWork) {
    const kind = work.path;
    const root = `mobile/desktop/${kind}`;
    operations.teach(kind, work.carryOut);

    function reply(id: { accountId: string; teamId: number; requestId: string }, command?: string) {
      const { accountId, teamId, requestId } = id;
      const known = operations.find({ accountId, kind, requestId });
      const head = { accountId, teamId, requestId, ...(command && { commandState: command }) };
      if (!known) return { ...head, status: "not_started" };
      if (known.teamId !== teamId) refuse(404, "未找到这项操作，请切换到原团队");
      const { state, issue } = known;
      const status = work.names?.[state] ?? statusNames[state];
      const hasIssue = kind === "project-copies" && issue && !["done", "over"].includes(state);
      const isKnownIssue = hasIssue && issue !== "unconfirmed" && issue !== "completed";
      const made = state === "done" || state === "archived" ? work.show?.(known) : undefined;
      return { ...head, status, ...(isKnownIssue && { issue }), ...made };
    }

    const wishSchema = v.object({ ...place, requestId });
    const readWish = reader(wishSchema, "项目操作格式无效");
    const readFields = reader(work.fields, "请核对填写的名称和项目后重试");
    const readCommand = reader(
      v.object({ ...wishSchema.entries, operationId: requestId }),
      "项目操作格式无效",
    );
    type Given = Omit<ReturnType<typeof readWish>, "requestId"> & {
      fields: ReturnType<typeof readFields>;
    };

    function wishOf(account: Account, { teamId, capabilityId, fields }: Given, requestId: string) {
      const subject = work.subject ? String(fields[work.subject]) : "";
      const wish = JSON.stringify(fields);
      const asker = { accountId: account.id, teamId, capabilityId };
      return { asker, wish: { ...asker, requestId, kind, subject, wish } };
    }

    const { preflight } = work;
    if (preflight)
      (work.needsMore ? post : get)(
        `${root}/preflight`,
        readPreflight,
        forMembers(({ id: accountId }, { teamId, capabilityId, ...about }) => {
          const asker = { accountId, teamId, capabilityId };
          return { ...asker, ...preflight(asker, about) };
        }),
      );

    post(
      root,
      (given) => ({ ...readWish(given), fields: readFields(given) }),
      forMembers((account, { requestId, ...given }) => {
        const { asker, wish } = wishOf(account, given, requestId);
        if (!operations.find(wish))
          orNothing(() => {
            demandAble(asker);
            work.admit(asker, given.fields);
            operations.begin(wish);
          });
        return reply(wish);
      }),
    );

    for (const mode of ["continue", "cancel"] as const)
      post(
        `${root}/:operationId/${mode}`,
        (given) => ({ ...readCommand(given), fields: readFields(given) }),
        forMembers((account, { operationId, requestId: commandId, ...given }) => {
          const { asker, wish } = wishOf(account, given, operationId);
          const isKnown = operations.find(wish) !== undefined;
          if (mode === "continue") {
            if (!isKnown && work.needsMore) return reply(wish, "expired");
            demandAble(asker);
            if (!isKnown) work.admit(asker, given.fields);
          }
          return reply(wish, operations.command(commandId, mode, wish, work.isRevocable));
        }),
      );

    get(
      `${root}/:operationId`,
      readQuery,
      forMembers(({ id: accountId }, { teamId, operationId: requestId, commandId }) =>
        reply(
          { accountId, teamId, requestId },
          commandId && operations.commandState(accountId, commandId),
        ),
      ),
    );

    const recordOf = (operation: Operation) => {
      const { requestId, capabilityId, wish, state } = operation;
      const fields = { requestId, capabilityId, ...JSON.parse(wish) };
      return { ...fields, state: recordNames[state] ?? "accepted", ...work.record?.(operation) };
    };

    get(
      root,
      readPage,
      forMembers(({ id: accountId }, { teamId, capabilityId, page, ...about }) => {
        const subject = about.projectId ?? about.receiveRequestId;
        const found = operations.select({
          ...{ accountId, kind, teamId, capabilityId },
          ...(subject !== undefined && { subject }),
        });
        const told =
          kind === "projects" ? creations(found, about.cursor) : pageOf(found, page, recordOf);
        return { accountId, teamId, capabilityId, ...told };
      }),
    );
  }

  /** Their list goes on after the record that the cursor names. */
  function creations(found: Operation[], cursor = "") {
    const last = cursor.slice("mp1.".length);
    const start = found.findIndex(({ requestId }) => cursorOf(requestId) === last) + 1;
    const items = found.slice(start, start + onPage);
    const end = items.at(-1);
    return {
      items: items.map(({ requestId, wish, createdAt }) => ({
        requestId,
        ...JSON.parse(wish),
        createdAt,
      })),
      nextCursor: end && found.length > start + onPage ? `mp1.${cursorOf(end.requestId)}` : null,
    };
  }

  for (const work of [creating, renaming, sharing, receiving, copying])
    addWork(work({ ...parts, operations }));
}

const cursorOf = (requestId: string) => Buffer.from(requestId).toString("base64url");
