import * as v from "valibot";
import { reader } from "@/core/records";
import { orlimTemplateData } from "@/templates/orlimTemplateData";
import type { Database } from "../database";
import { idNumber, type Operations } from "../operations";
import type { Teams } from "../teams/teams";

const known = new Set(orlimTemplateData.rows.map(({ id }) => id));
const templateId = v.pipe(
  v.number(),
  v.check((id) => known.has(id)),
);

const teamId = idNumber;
const readTeam = reader(v.object({ teamId }), "请选择团队");
const readChange = reader(
  v.union([
    v.object({ teamId, importIds: v.array(templateId) }),
    v.object({ teamId, templateId, saved: v.boolean() }),
  ]),
  "收藏的同款模板无法核验，请更新应用后重试",
);

interface Scope {
  accountId: string;
  teamId: number;
}

/** The templates that members keep, each for themselves in each team; the newest stands first. */
export function addFavorites(
  { get, post }: Operations,
  { database, teams }: { database: Database; teams: Teams },
) {
  // A removed template stays as a row, so that an old phone's import does not bring it back.
  database.define(`create table if not exists template_favorites (
    team_id integer not null references teams, account_id text not null references accounts,
    template_id integer not null, saved integer not null, place integer not null,
    primary key (team_id, account_id, template_id)
  )`);

  const nextPlace = "(select coalesce(max(place), 0) + 1 from template_favorites)";
  const put = (verb: "replace" | "ignore", scope: Scope, template: number, saved: boolean) =>
    database.run(
      `insert or ${verb} into template_favorites values (?, ?, ?, ?, ${nextPlace})`,
      scope.teamId,
      scope.accountId,
      template,
      Number(saved),
    );

  function collection({ accountId, teamId }: Scope) {
    const rows = database.rows<{ id: number; saved: number }>(
      `select template_id as id, saved from template_favorites
       where team_id = ? and account_id = ? order by place desc`,
      teamId,
      accountId,
    );
    const having = (state: number) => rows.filter(({ saved }) => saved === state);
    return {
      accountId,
      teamId,
      ids: having(1).map(({ id }) => id),
      removed: having(0).map(({ id }) => id),
    };
  }

  const path = "mobile/profile/favorites";
  get(path, readTeam, ({ teamId }, { id: accountId }) => {
    teams.memberOf(accountId, teamId);
    return collection({ accountId, teamId });
  });
  post(path, readChange, ({ teamId, ...change }, { id: accountId }) => {
    teams.memberOf(accountId, teamId);
    const scope = { accountId, teamId };
    database.whole(() => {
      if ("importIds" in change)
        for (const id of [...change.importIds].reverse()) put("ignore", scope, id, true);
      else put("replace", scope, change.templateId, change.saved);
    });
    return collection(scope);
  });
}
