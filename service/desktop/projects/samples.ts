import { type ProjectCapability, projectCapabilities } from "@/projects/projectCapabilities";
import type { Database } from "../../database";
import type { Grants } from "./grants";
import type { Projects } from "./projects";

/** The projects that a desktop client comes with. */
const sampleProjects: Record<ProjectCapability, string[]> = {
  ai_compose: ["春茶上新短片", "门店探访短片", "节日礼盒短片"],
  digital_avatar: ["春茶口播", "门店介绍口播", "礼盒讲解口播"],
  avatar_reference: ["店长形象", "主播形象", "讲解员形象"],
  intelligent_analysis: ["热门短片拆解", "同行视频解析", "直播切片解析"],
  matrix_publishing: ["春茶上新分发", "周末活动分发", "节日礼盒分发"],
};

/** The first team and these read some of each other's projects. */
const [firstTeam, partners] = [1, [2, 4, 5]];

interface Parts {
  database: Database;
  grants: Grants;
  projects: Projects;
}

/** Gives each team its samples when somebody first asks for its projects. */
export function createSampleProjects({ database, grants, projects }: Parts) {
  database.define(
    "create table if not exists desktop_samples (team_id integer primary key references teams)",
  );
  const idOf = (teamId: number, capabilityId: ProjectCapability, place: number) =>
    `project-sample-${teamId}-${capabilityId}-${place}`;

  function share(teamId: number, place: number, readerId: number) {
    const project = projects.find(idOf(teamId, "ai_compose", place));
    if (project) grants.give(project, readerId);
  }

  return function addOnce(teamId: number) {
    if (!database.insertOnce("desktop_samples", { teamId })) return;
    const owner = database.row<{ id: string }>(
      "select account_id as id from members where team_id = ? order by joined_at, rowid limit 1",
      teamId,
    );
    if (!owner) return;
    for (const capabilityId of projectCapabilities)
      for (const [index, name] of sampleProjects[capabilityId].entries())
        projects.add({
          id: idOf(teamId, capabilityId, index + 1),
          teamId,
          creatorId: owner.id,
          capabilityId,
          name,
        });
    if (teamId !== firstTeam) return;
    for (const [index, partnerId] of partners.entries()) {
      addOnce(partnerId);
      share(firstTeam, index + 1, partnerId);
      share(partnerId, index + 1, firstTeam);
    }
  };
}
