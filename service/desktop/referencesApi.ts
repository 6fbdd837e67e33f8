import * as v from "valibot";
import { reader } from "@/core/records";
import { countedName, projectId, requestId } from "@/desktop/projects/projectFields";
import { longestName } from "@/desktop/references/referenceRecords";
import type { Library } from "../library/library";
import { idNumber, type Operations } from "../operations";
import { refusalOf, refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import type { Desktop } from "./desktop";
import { measureLikeness } from "./likeness";
import type { References } from "./references";

const wrongRequest = "形象创建请求无法核验，请重新核对原任务";
const target = { teamId: idNumber, requestId, projectId, fileId: idNumber };
const readTarget = reader(v.object(target), wrongRequest);
const readWish = reader(
  v.object({ ...target, name: countedName(longestName), consent: v.literal(true) }),
  wrongRequest,
);
const readQuery = reader(v.object({ teamId: idNumber, requestId }), wrongRequest);
const readPage = reader(
  v.object({ teamId: idNumber, projectId, page: v.optional(idNumber, 1) }),
  "形象创建记录的查询条件无效",
);
const pageSize = 20;

interface Parts {
  desktop: Desktop;
  library: Library;
  references: References;
  teams: Teams;
}

type Wish = ReturnType<typeof readWish>;

/** How phones have the desktop client keep a likeness from a file of the team. */
export function addReferences({ get, post }: Operations, parts: Parts) {
  const { desktop, library, references, teams } = parts;
  const { forMembers, projects } = desktop;
  const root = "mobile/avatar-references";

  const open = (accountId: string, { teamId, requestId }: Pick<Wish, "teamId" | "requestId">) =>
    references.find(accountId, teamId, requestId) ??
    refuse(404, "未找到这项形象创建，可按原配置再次提交");

  const show = (accountId: string, query: Pick<Wish, "teamId" | "requestId">) =>
    references.record(open(accountId, query));

  /** Phones ask until they know the end, so a refusal is one too. */
  function begin(accountId: string, wish: Wish) {
    const { teamId, projectId, fileId } = wish;
    try {
      teams.demandCreator(accountId, teamId);
      const { capabilityId } = projects.open(accountId, teamId, projectId);
      if (capabilityId !== "avatar_reference") refuse(409, "此项目不用于保存形象，请重新选择项目");
      references.add({ ...wish, accountId }, measureLikeness(library.file(teamId, fileId)));
    } catch (error) {
      const refusal = refusalOf(error);
      if (!refusal) throw error;
      references.addClosed({ ...wish, accountId }, refusal.message);
    }
  }

  post(
    root,
    readWish,
    forMembers(({ id: accountId }, wish) => {
      const known = references.find(accountId, wish.teamId, wish.requestId);
      if (known && (known.projectId !== wish.projectId || known.fileId !== wish.fileId))
        refuse(409, "该请求编号已用于另一项操作，请核对原记录");
      if (!known) begin(accountId, wish);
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
      references.resume(open(id, query));
      return show(id, query);
    }),
  );

  post(
    `${root}/:requestId/cancel`,
    readTarget,
    forMembers(({ id: accountId }, wish) => {
      const known = references.find(accountId, wish.teamId, wish.requestId);
      if (known) references.stop(known);
      else references.addClosed({ ...wish, accountId, name: "" });
      return show(accountId, wish);
    }),
  );

  get(
    root,
    readPage,
    forMembers(({ id }, { teamId, projectId, page }) => {
      const found = references.select(
        "account_id = ? and team_id = ? and project_id = ?",
        id,
        teamId,
        projectId,
      );
      const items = found.slice((page - 1) * pageSize, page * pageSize).map(references.record);
      return { teamId, projectId, page, items, hasMore: found.length > page * pageSize };
    }),
  );
}
