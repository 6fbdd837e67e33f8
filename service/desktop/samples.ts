import {
  type ProjectCapability,
  projectCapabilities,
} from "@/desktop/projects/projectCapabilities";
import type { Database } from "../database";
import type { Projects } from "./projects";

/** The projects that a desktop client comes with. */
const sampleProjects: Record<ProjectCapability, string[]> = {
  ai_compose: ["春茶上新短片", "门店探访短片", "节日礼盒短片"],
  digital_avatar: ["春茶口播", "门店介绍口播", "礼盒讲解口播"],
  avatar_reference: ["店长形象", "主播形象", "讲解员形象"],
  intelligent_analysis: ["热门短片拆解", "同行视频解析", "直播切片解析"],
  matrix_publishing: ["春茶上新分发", "周末活动分发", "节日礼盒分发"],
};

/** Gives each team its samples when somebody first asks for its projects. */
export function createSampleProjects(database: Database, projects: Projects) {
  database.define(
    "create table if not exists desktop_samples (team_id integer primary key references teams)",
  );

  return function addOnce(teamId: number) {
    if (!database.run("insert or ignore into desktop_samples values (?)", teamId)) return;
    const owner = database.row<{ id: string }>(
      "select account_id as id from members where team_id = ? order by joined_at, rowid limit 1",
      teamId,
    );
    if (!owner) return;
    for (const capabilityId of projectCapabilities)
      for (const [index, name] of sampleProjects[capabilityId].entries())
        projects.add({
          id: `project-sample-${teamId}-${capabilityId}-${index + 1}`,
          teamId,
          creatorId: owner.id,
          capabilityId,
          name,
        });
  };
}
