import { createHash } from "node:crypto";
import type * as v from "valibot";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import type { CarryOut, DesktopOperations, Operation } from "./operations";
import type { Project } from "./projects";

/** Who asks, and for which projects. */
export interface Asker {
  accountId: string;
  teamId: number;
  capabilityId: Operation["capabilityId"];
}

/** What a phone asks about before it begins. */
interface Subject {
  projectId: string;
  receiveRequestId: string;
  code: string;
}

/** One kind of operation on projects, as the desktop client does it and as phones are told of it. */
export interface ProjectWork {
  /** Its place under "mobile/desktop/". */
  path: string;
  /** What phones send of it. */
  fields: v.GenericSchema<unknown, Record<string, unknown>>;
  /** The field that says what it is about. */
  subject?: string;
  /** It needs more than its record to begin. */
  needsMore?: boolean;
  /** Tells what it would begin from. */
  preflight?(asker: Asker, about: Subject): Record<string, unknown>;
  /** Refuses what can't be begun, also by someone who may do such things. */
  admit(asker: Asker, fields: Record<string, unknown>): void;
  carryOut: CarryOut;
  /** What it has led to can be taken back. */
  isRevocable?: boolean;
  /** What its states are called, where that differs from the usual. */
  names?: Partial<Record<Operation["state"], string>>;
  /** What there is to show, and the state where it isn't the one on record. */
  show?(operation: Operation): { status?: string; [field: string]: unknown };
  /** What its record says, beside the usual. */
  record?(operation: Operation): Record<string, unknown>;
}

/** What all of them stand on. */
export interface WorkParts {
  database: Database;
  desktop: Desktop;
  operations: DesktopOperations;
  library: Library;
  teams: Teams;
  now(): number;
}

/** The same operation makes the same project, however often it is carried out. */
export const madeId = (way: string, { accountId, requestId }: Operation) =>
  `project-${way}-${createHash("sha1").update(`${accountId} ${requestId}`).digest("hex")}`;

/** A project as phones are told of it. */
export const shown = ({ id, name, revision }: Project) => ({ id, name, revision });

/** Whether something of the same kind and about the same isn't over yet. */
export const isBlocked = (
  { operations }: WorkParts,
  kind: string,
  subject: string,
  accountId: string,
) =>
  operations
    .select({ kind, subject })
    .some(
      (known) =>
        known.state === "working" ||
        (known.accountId === accountId &&
          ["retry", "unconfirmed", "conflict"].includes(known.state)),
    );

/** Tells of a project that is to be changed. */
export const projectPreflight =
  (parts: WorkParts, kind: string): ProjectWork["preflight"] =>
  ({ accountId, teamId }, { projectId }) => ({
    project: shown(parts.desktop.projects.open(accountId, teamId, projectId)),
    blocked: isBlocked(parts, kind, projectId, accountId),
  });
