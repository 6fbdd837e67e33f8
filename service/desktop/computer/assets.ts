import { randomUUID } from "node:crypto";
import type { Database } from "../../database";

export type Assets = ReturnType<typeof createAssets>;

/** A film, picture or sound that lies in a project on the desktop. */
export interface Asset {
  id: string;
  projectId: string;
  kind: "video" | "image" | "audio";
  name: string;
  /** The key in the media store. */
  content: string;
  bytes: number;
  durationMs: number;
}

export function createAssets(database: Database) {
  database.define(`
    create table if not exists desktop_assets (
      id text primary key, project_id text not null references desktop_projects,
      kind text not null, name text not null, content text not null,
      bytes integer not null, duration_ms integer not null
    );
    create index if not exists assets_of_project on desktop_assets (project_id)`);

  const ofProject = (projectId: string) =>
    database.rows<Asset>(
      "select * from desktop_assets where project_id = ? order by rowid",
      projectId,
    );

  function add(asset: Omit<Asset, "id">, id: string = randomUUID()): Asset {
    database.insert("desktop_assets", { ...asset, id });
    return { ...asset, id };
  }

  return { ofProject, add };
}
