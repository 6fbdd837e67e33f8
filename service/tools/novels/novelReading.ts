import * as v from "valibot";
import { reader } from "@/core/records";
import type { Tasks } from "../../orders/tasks";
import { itemsOf, madeFor } from "./items";
import type { Novels } from "./novels";
import { frameOf } from "./wishes";
import { hashOf, type Workflow } from "./workflows";

/** How a part of a story stands, as phones are told. */
const readOperation = reader(
  v.looseObject({
    requestId: v.string(),
    status: v.string(),
    file: v.optional(v.looseObject({ id: v.number() })),
  }),
  "原阶段任务无法读取",
);
type Operation = ReturnType<typeof readOperation>;

type Parts = Novels & { drawings: Tasks; films: Tasks };

/** Tells phones of a story: its plan and settings, and all that was made of it or is being made. */
export function createNovelReading({ library, results, stages, drawings, films }: Parts) {
  /** The latest first. What was priced but never ordered only has its price. */
  const operationsOf = ({ teamId, workflowId, revision: now }: Workflow, isFilm: boolean) =>
    Promise.all(
      stages
        .list(teamId, workflowId)
        .filter(({ kind }) => (kind === "compose") === isFilm)
        .map(async ({ requestId, kind, revision }): Promise<Operation[]> => {
          const tasks = isFilm ? films : drawings;
          if (tasks.isKnown(teamId, requestId))
            return [readOperation(await tasks.read(teamId, requestId))];
          const owner = { teamId, workflowId, requestId, current: revision === now };
          return isFilm ? [] : [{ ...owner, status: "quoted", stage: kind, revision }];
        }),
    ).then((operations) => operations.flat());

  /** The picture that suits an item now, or else the last one that it had. */
  function pictures(workflow: Workflow) {
    const found = results.all(workflow);
    const items = [...itemsOf(workflow, "characters"), ...itemsOf(workflow, "scenes")];
    return items.flatMap((item) => {
      const { kind, id: itemId } = item;
      const { picture } = madeFor(item, found);
      const last = picture ?? found.find((one) => one.kind === kind && one.itemId === itemId);
      if (!last?.fileId) return [];
      const { record: file } = library.file(workflow.teamId, last.fileId);
      return [{ kind, itemId, current: picture !== undefined, archive: { status: "ready", file } }];
    });
  }

  async function read(workflow: Workflow) {
    const { teamId, workflowId, planRequestId, revision, source, plan } = workflow;
    const { id, name } = frameOf(workflow);
    return {
      teamId,
      workflowId,
      planRequestId,
      revision,
      source,
      planHash: hashOf(plan),
      mediaReady: false,
      plan,
      proportion: { id, name },
      audio: workflow.audio,
      composition: workflow.composition,
      imageRequests: pictures(workflow),
      batchRequests: await operationsOf(workflow, false),
      compositionRequests: await operationsOf(workflow, true),
    };
  }

  /** In one word, for the list of stories. A film that is there counts until another one is. */
  async function summary(workflow: Workflow) {
    const [films, drawings] = [
      await operationsOf(workflow, true),
      (await operationsOf(workflow, false)).filter(({ status }) => status !== "quoted"),
    ];
    const all = [...films, ...drawings];
    const film = films.find(({ status }) => status === "ready");
    const isUnderway = all.some(({ status }) => underway.includes(status));
    const stage = films.length > 0 ? "compose" : drawings.length > 0 ? "scenes" : "characters";
    const status = isUnderway ? "processing" : film ? "completed" : wordFor(all[0]?.status);
    return {
      status,
      stage,
      ...(status === "completed" && { fileId: film?.file?.id }),
      mediaReady: status === "completed",
    };
  }

  return { read, summary, operationsOf };
}

const underway = ["running", "accepted", "rendering"];

const words: Record<string, string | undefined> = {
  awaiting_resume: "awaiting_resume",
  interrupted: "awaiting_resume",
  stopped: "awaiting_resume",
  partial_unavailable: "partial_unavailable",
  failed: "failed",
  removed: "removed",
};

const wordFor = (status = "") => words[status] ?? "draft";
