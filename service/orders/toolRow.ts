import type { UpgradeWebSocket } from "hono/ws";
import type { Painter } from "../../studio/studio";
import type { Operations } from "../operations";
import type { Teams } from "../teams/teams";
import type { Family } from "./family";
import type { WorkParts } from "./making";
import type { Tasks } from "./tasks";

/** What tools can be made of. */
export interface ToolParts extends WorkParts {
  painter: Painter;
  /** The same for pictures and films of the catalogs: each is painted once. */
  paint: Painter["draw"];
  teams: Teams;
  /** Opens sockets, where the server can. */
  upgradeWebSocket?: UpgradeWebSocket;
}

/** Finds what was ordered from a family by the family's path. */
export type TasksOf = (path: string) => Tasks;

/** What a tool answers in a way of its own. */
export type OwnOperations = (operations: Operations, tasksOf: TasksOf) => void;

/** Something that the service can do for a team. */
export type ToolRow = Family | OwnOperations;
