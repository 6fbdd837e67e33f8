import { randomInt } from "node:crypto";
import type { Database } from "../../database";
import type { Projects } from "../projects/projects";

export type Avatars = ReturnType<typeof createAvatars>;

/** A face that the desktop client has saved, and that can speak. */
export interface DesktopAvatar {
  /** Digits, at most 16 of them. */
  id: string;
  teamId: number;
  /** Where it was saved. */
  projectId: string;
  name: string;
  kind: "image" | "video";
  /** The file in the media store that it is made from. */
  key: string;
}

export const newAvatarId = () => String(randomInt(10 ** 11, 10 ** 12));

export function createAvatars(database: Database, projects: Projects) {
  database.define(`
    create table if not exists desktop_avatars (
      id text primary key, team_id integer not null references teams,
      project_id text not null references desktop_projects,
      name text not null, kind text not null, key text not null
    );
    create index if not exists avatars_of_team on desktop_avatars (team_id)`);

  /** The newest first. */
  const ofTeam = (teamId: number) => database.newest<DesktopAvatar>("desktop_avatars", { teamId });

  return {
    add: (avatar: DesktopAvatar) => void database.insert("desktop_avatars", { ...avatar }),
    ofTeam,
    /** Those that a member may let speak, whatever they were saved for. */
    ofMember: (accountId: string, teamId: number) =>
      ofTeam(teamId).filter(({ projectId }) => {
        const project = projects.find(projectId);
        return project && projects.mayReach(accountId, project);
      }),
    find: (teamId: number, id: string): DesktopAvatar | undefined =>
      database.find<DesktopAvatar>("desktop_avatars", { teamId, id }),
  };
}
