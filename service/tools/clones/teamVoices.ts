import type { Database } from "../../database";
import { refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";

/** Where voices are ordered. */
export const clonePath = "mobile/voice";

interface Row {
  id: string;
  creatorId: string;
  name: string;
  language: string;
  /** What was heard in the sample, as the studio told it. */
  sound: string;
}

interface Parts {
  database: Database;
  teams: Teams;
  now(): number;
}

export type TeamVoices = ReturnType<typeof createTeamVoices>;

/** The voices that teams can speak with. Each is what came of a paid task; only changes are kept here. */
export function createTeamVoices({ database, teams, now }: Parts) {
  database.define(`
    create table if not exists voice_changes (
      voice_id text primary key, name text, is_removed integer not null default 0
    )`);

  const rows = (teamId: number) =>
    database.rows<Row>(
      `select id, tasks.account_id as creatorId,
         ifnull(name, quotes.content ->> '$.record.name') as name,
         quotes.content ->> '$.record.language' as language,
         quotes.content ->> '$.record.sound' as sound
       from tasks join quotes on token = quote_token left join voice_changes on voice_id = id
       where tasks.team_id = ? and path = ? and end = 'completed' and told_at <= ?
         and is_removed is not 1
       order by created_at desc, tasks.rowid desc`,
      teamId,
      clonePath,
      now(),
    );

  const recordOf = (teamId: number, { id, name, language, creatorId }: Row) => ({
    id,
    teamId,
    name,
    language,
    creatorId,
  });

  const find = (teamId: number, id: string | null) => rows(teamId).find((row) => row.id === id);

  function own(accountId: string, teamId: number, id: string) {
    const voice = find(teamId, id) ?? refuse(404, "音色已移出团队，请刷新团队音色");
    if (voice.creatorId !== accountId && !canManage(accountId, teamId))
      refuse(403, "只能管理自己创建的音色，请联系团队管理员");
  }

  const canManage = (accountId: string, teamId: number) =>
    teams.memberOf(accountId, teamId).canManage;

  return {
    canManage,
    list: (teamId: number) => rows(teamId).map((row) => recordOf(teamId, row)),
    /** As phones get it, and how it sounds. */
    find(teamId: number, id: string | null) {
      const row = find(teamId, id);
      return row && { record: recordOf(teamId, row), sound: JSON.parse(row.sound) };
    },
    rename(accountId: string, teamId: number, id: string, name: string) {
      own(accountId, teamId, id);
      database.run(
        `insert into voice_changes (voice_id, name) values (?, ?)
         on conflict do update set name = excluded.name`,
        id,
        name,
      );
    },
    remove(accountId: string, teamId: number, id: string) {
      own(accountId, teamId, id);
      database.run(
        `insert into voice_changes (voice_id, is_removed) values (?, 1)
         on conflict do update set is_removed = 1`,
        id,
      );
    },
  };
}
