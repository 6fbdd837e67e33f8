import { type ProjectScope, viewerRole } from "@/teams/teamRights";
import type { Database } from "../database";
import { refuse } from "../refusal";
import { managerRole, ownerRole, roles } from "./roles";
import { type Member, type Rights, readRights } from "./teams";

export type Members = ReturnType<typeof createMembers>;

interface MemberRow {
  accountId: string;
  name: string;
  remark: string;
  rights: string;
}

type Person = Omit<MemberRow, "rights"> & { rights: Rights };

/** A project of the team that a member can be given. */
export interface Project {
  id: string;
  name: string;
}

export const membersOnPage = 30;

const readPerson = (row: MemberRow): Person => ({
  ...row,
  rights: readRights(JSON.parse(row.rights)),
});

/** Who is in a team, and who may change whom. */
export function createMembers(database: Database, projectsOf: (teamId: number) => Project[]) {
  const from = `from members join accounts on id = account_id
    where team_id = ?1 and (instr(lower(name), lower(?2)) > 0 or instr(lower(remark), lower(?2)) > 0)`;

  /** Nobody changes themselves or the owner, and only the owner changes managers. */
  const mayEdit = (manager: Member, { accountId, rights: { roleId } }: Person) =>
    manager.canManage &&
    accountId !== manager.accountId &&
    roleId !== ownerRole &&
    (manager.isOwner || roleId !== managerRole);

  /** The roles that a manager can give. */
  const rolesFor = ({ isOwner }: Member) =>
    roles.filter(({ id }) => id !== ownerRole && (isOwner || id !== managerRole));

  return {
    mayEdit,
    rolesFor,
    projectsOf,

    list(teamId: number, page: number, search: string) {
      const count = database.row<{ total: number }>(
        `select count(*) as total ${from}`,
        teamId,
        search,
      );
      const rows = database.rows<MemberRow>(
        `select account_id, name, remark, rights ${from}
         order by rights ->> '$.roleId' > ${managerRole}, rights ->> '$.roleId' = ${viewerRole},
           joined_at, members.rowid
         limit ${membersOnPage} offset ?3`,
        teamId,
        search,
        (page - 1) * membersOnPage,
      );
      return { people: rows.map(readPerson), total: count?.total ?? 0 };
    },

    /** The member as they are, if the manager may change them. */
    editable(manager: Member, accountId: string): Person {
      const row = database.row<MemberRow>(
        `select account_id, name, remark, rights
         from members join accounts on id = account_id where team_id = ? and account_id = ?`,
        manager.teamId,
        accountId,
      );
      const person = row ? readPerson(row) : refuse(404, "该成员已不在团队中，请刷新后重试");
      return mayEdit(manager, person) ? person : refuse(403, "没有修改该成员的权限");
    },

    demandRole(manager: Member, roleId: number) {
      if (!rolesFor(manager).some(({ id }) => id === roleId)) refuse(403, "不能授予所选角色");
    },

    /** Projects that are gone are left out, so that they keep nobody from saving. */
    scopeOf(teamId: number, { scope, projectIds }: ProjectScope): ProjectScope {
      const known = projectsOf(teamId).map(({ id }) => id);
      const chosen = projectIds.filter((id) => known.includes(String(id)));
      if (scope === "specified" && chosen.length === 0) refuse(400, "请至少选择一个项目");
      return { scope, projectIds: chosen };
    },

    change(teamId: number, accountId: string, rights: Rights, remark: string) {
      database.update("members", { teamId, accountId }, { rights: JSON.stringify(rights), remark });
    },
  };
}
