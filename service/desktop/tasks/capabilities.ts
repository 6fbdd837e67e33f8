import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { Price } from "../../teams/wallet";
import type { Analysis } from "../analysis/analyses";
import type { Plan } from "./drafts";

/** Whose work it is. */
export interface Asker {
  accountId: string;
  teamId: number;
}

interface Step {
  /** Another one in each task. */
  name: string;
  /** What the team reads of it, also in its ledger where it costs something. */
  label: string;
  price?: Price;
  make(): Promise<Buffer>;
}

/** A plan that is carried out. */
export interface Work extends Asker {
  title: string;
  /** What the phone has asked for. */
  input: unknown;
  /** The same work always has the same one. */
  seed: number;
  /** Makes something once: whoever begins anew gets what was made before, and nobody pays twice. */
  step(step: Step): Promise<Buffer>;
  /** How much of the whole is done, 0 to 1. */
  tell(done: number): void;
}

/** What a task has come to: films for the team's library, or what was found out. */
export interface Outcome {
  films?: { name: string; content: Buffer }[];
  analysis?: Analysis;
}

/** One thing that the desktop client can do, as far as phones plan and start it. */
export interface Capability {
  /** Tells what is missing rather than refusing. */
  plan(asker: Asker, input: unknown): Plan | Promise<Plan>;
  /** Refuses in words for the user what can't be done. */
  carryOut(work: Work): Promise<Outcome>;
}

export type Capabilities = Partial<Record<ProjectCapability, Capability>>;
