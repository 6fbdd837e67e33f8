import * as v from "valibot";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { projectCapabilities } from "@/projects/projectCapabilities";
import type { Database } from "../../database";

export type Drafts = ReturnType<typeof createDrafts>;

/** What the desktop client would make of a wish. */
export interface Plan {
  title: string;
  /** What it would do, line by line. */
  summary: string[];
  /** What it lacks for that. */
  missing: string[];
  /** What it may come to, in points. */
  estimate: string;
}

export interface Draft {
  teamId: number;
  capabilityId: ProjectCapability;
  /** What was wished for, in which project. */
  input: { projectId: string };
  title: string;
  /** It lacks nothing, and the phone was told so. */
  isComplete: boolean;
}

const readRequest = v.object({
  action: v.literal("draft"),
  capabilityId: v.picklist(projectCapabilities),
  input: v.looseObject({ projectId: v.string() }),
});
const readAnswer = v.object({
  draft: v.object({ title: v.string(), missing: v.array(v.string()) }),
});

const life = 30 * 24 * 3600_000;

/** The plans that phones were given, by the requests that they answer. */
export function createDrafts(database: Database, now: () => number) {
  return {
    answer: (requestId: string, { title, summary, missing, estimate }: Plan) => ({
      draft: {
        id: `plan-${requestId}`,
        revision: 1,
        title,
        summary,
        missing,
        estimate: { label: estimate },
        expiresAt: now() + life,
      },
      executionReady: true,
      matrixExecutionReady: true,
    }),
    find(accountId: string, requestId: string): Draft | undefined {
      const row = database.find<{ teamId: number; request: string; answer: string | null }>(
        "desktop_requests",
        { accountId, requestId },
      );
      if (!row?.answer) return undefined;
      const request = v.safeParse(readRequest, JSON.parse(row.request));
      const answer = v.safeParse(readAnswer, JSON.parse(row.answer));
      if (!request.success || !answer.success) return undefined;
      const { capabilityId, input } = request.output;
      const { title, missing } = answer.output.draft;
      return { teamId: row.teamId, capabilityId, input, title, isComplete: missing.length === 0 };
    },
  };
}
