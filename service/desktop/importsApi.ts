import * as v from "valibot";
import { reader } from "@/core/records";
import { canImport, importProfiles } from "@/desktop/imports/importProfiles";
import { projectId, requestId } from "@/desktop/projects/projectFields";
import type { Library } from "../library/library";
import { idNumber, type Operations } from "../operations";
import { refusalOf, refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { soundFault } from "./avatarFilms";
import type { Desktop } from "./desktop";
import type { Import, Imports } from "./imports";

/** The analysis takes films too, by a page of its own. */
const profiles = {
  ...importProfiles,
  intelligent_analysis: importProfiles.matrix_publishing,
};
/** What a tool could do nothing with is refused before it lies in the project. */
const faults: Partial<Record<keyof typeof profiles, typeof soundFault>> = {
  digital_avatar: soundFault,
};
const capabilityId = v.optional(
  v.picklist(["ai_compose", "digital_avatar", "matrix_publishing", "intelligent_analysis"]),
  "ai_compose",
);

const wrongRequest = "素材传输请求无法核验，请重新核对原提交";
const wish = { teamId: idNumber, projectId, fileId: idNumber, requestId, capabilityId };
const readWish = reader(v.object(wish), wrongRequest);
const readQuery = reader(v.object({ teamId: idNumber, requestId }), wrongRequest);
const readPage = reader(
  v.object({ teamId: idNumber, projectId, capabilityId, page: v.optional(idNumber, 1) }),
  "素材传输查询条件无效",
);
const pageSize = 20;

interface Parts {
  desktop: Desktop;
  imports: Imports;
  library: Library;
  teams: Teams;
}

type Wish = ReturnType<typeof readWish>;

/** How phones send files of the team into projects on the desktop. */
export function addImports({ get, post }: Operations, parts: Parts) {
  const { desktop, imports, library, teams } = parts;
  const { forMembers, projects } = desktop;
  const root = "mobile/desktop/imports";

  function open(accountId: string, teamId: number, id: string): Import {
    return imports.find(accountId, teamId, id) ?? refuse(404, "未找到这项素材传输，请核对原提交");
  }

  const show = (accountId: string, { teamId, requestId }: Pick<Wish, "teamId" | "requestId">) =>
    imports.record(open(accountId, teamId, requestId));

  /** In which form the project gets the file. */
  function kindOf(accountId: string, { teamId, projectId, fileId, capabilityId }: Wish) {
    teams.demandCreator(accountId, teamId);
    const project = projects.open(accountId, teamId, projectId);
    if (project.capabilityId !== capabilityId) refuse(409, "此项目不用于当前功能，请重新选择项目");
    const profile = profiles[capabilityId];
    const { record, durationMs } = library.file(teamId, fileId);
    const kind = profile.kinds.find((accepted) => record.mime.startsWith(`${accepted}/`));
    if (!kind || !canImport(profile, record)) return refuse(409, profile.refusal);
    const fault = faults[capabilityId]?.({ durationMs, bytes: record.size });
    return fault ? refuse(409, fault) : kind;
  }

  /** What is refused here was not begun, so phones may forget it. */
  function begin(accountId: string, wish: Wish) {
    try {
      imports.add({ ...wish, accountId }, kindOf(accountId, wish));
    } catch (error) {
      const refusal = refusalOf(error);
      if (!refusal) throw error;
      refuse(refusal.status, refusal.message, "not_applied");
    }
  }

  /** A file is sent once, unless that was stopped. */
  const earlier = (accountId: string, { teamId, projectId, fileId, capabilityId }: Wish) =>
    imports.select(
      `account_id = ? and team_id = ? and project_id = ? and file_id = ? and capability_id = ?
       and state not in ('stopping', 'cancelled')`,
      accountId,
      teamId,
      projectId,
      fileId,
      capabilityId,
    )[0];

  post(
    root,
    readWish,
    forMembers(({ id: accountId }, wish) => {
      const { teamId, projectId, fileId } = wish;
      const known = imports.find(accountId, teamId, wish.requestId);
      if (known && (known.projectId !== projectId || known.fileId !== fileId))
        refuse(409, "该请求编号已用于另一项操作，请核对原记录");
      if (known) return imports.record(known);
      const sent = earlier(accountId, wish);
      if (sent) return { status: "existing", teamId, projectId, fileId, requestId: sent.requestId };
      begin(accountId, wish);
      return show(accountId, wish);
    }),
  );

  get(
    `${root}/:requestId`,
    readQuery,
    forMembers(({ id }, query) => show(id, query)),
  );

  post(
    `${root}/:requestId/retry`,
    readQuery,
    forMembers(({ id }, query) => {
      imports.resume(open(id, query.teamId, query.requestId));
      return show(id, query);
    }),
  );

  post(
    `${root}/:requestId/cancel`,
    readWish,
    forMembers(({ id: accountId }, wish) => {
      const known = imports.find(accountId, wish.teamId, wish.requestId);
      if (known) imports.stop(known);
      else imports.addStopped({ ...wish, accountId });
      return show(accountId, wish);
    }),
  );

  get(
    root,
    readPage,
    forMembers(({ id: accountId }, { teamId, projectId, capabilityId, page }) => {
      const found = imports.select(
        "account_id = ? and team_id = ? and project_id = ? and capability_id = ?",
        accountId,
        teamId,
        projectId,
        capabilityId,
      );
      const items = found.slice((page - 1) * pageSize, page * pageSize).map(imports.record);
      return { teamId, projectId, page, items, hasMore: found.length > page * pageSize };
    }),
  );
}
