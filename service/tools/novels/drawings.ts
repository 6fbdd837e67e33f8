import * as v from "valibot";
import { reader, uuid, wholeNumber } from "@/core/records";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import { idNumber } from "../../operations";
import type { Family, Tool, Workshop } from "../../orders/family";
import type { Offer } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { imageModels } from "../pictures/imageModels";
import type { DrawnStage } from "./items";
import { createPainting, type Need } from "./painting";
import type { Results } from "./results";
import type { Rest, Stages } from "./stages";
import { hashOf, type Workflow, type Workflows } from "./workflows";

/** What is kept of stories, and where. */
export interface NovelParts {
  library: Library;
  media: MediaStore;
  workflows: Workflows;
  results: Results;
  stages: Stages;
}

const team = { teamId: idNumber };
export const readStageRequest = reader(v.object({ ...team, requestId: uuid }), "阶段任务编号无效");

export const stageWish = {
  workflowId: uuid,
  requestId: uuid,
  expectedRevision: wholeNumber(1),
};
const readWish = reader(
  v.object({ ...stageWish, model: v.string() }),
  "绘制内容无法读取，请重新核价",
);

/** What a picture costs in a mode, and a recording of what is told over it. */
const picturePoints = ({ source }: Workflow) => (source.modeId === 1 ? 8 : 4);
const recordingPoints = 1;
/** So many pictures are painted at a time. */
const atOnce = 2;

/** Paints the people and scenes of a story, and records what is told over them. */
export function novelDrawings(parts: NovelParts): Family {
  const { workflows, results, stages } = parts;
  const { needsOf, fill } = createPainting(parts);

  const priceOf = (workflow: Workflow, pictures: number, recordings: number) =>
    pictures * picturePoints(workflow) + recordings * recordingPoints;

  const stageTool = (kind: DrawnStage, title: string): Tool => ({
    name: { stage: kind },
    title,
    readOrder(request, workshop) {
      const { workflowId, requestId, expectedRevision, model } = readWish(request);
      const { teamId } = workshop;
      const workflow = workflows.open(workshop, workflowId);
      const needs = needsOf(workflow, kind);
      // Once it has brought something, it is to be ended well, whatever has changed.
      if (results.countOf(teamId, requestId).items === 0) {
        if (workflow.revision !== expectedRevision) refuse(409, "故事设置已变化，请重新核对报价");
        if (!imageModels.some(({ id }) => id === model))
          refuse(409, "所选图片模型已下架，请重新选择");
        if (needs.length === 0) refuse(409, `${nouns[kind]}已全部完成，修改描述后可重新绘制`);
      }
      stages.add(teamId, workflowId, { requestId, kind, revision: expectedRevision });
      const price = priceOf(
        workflow,
        needs.filter(({ picture }) => picture).length,
        needs.filter(({ speech }) => speech).length,
      );
      const record = { workflowId, stage: kind, revision: expectedRevision };
      return {
        prices: [{ bucket: "aigc", points: price }],
        prompt: needs.map(({ item }) => item.picture.text).join("\n"),
        quote: {
          ...record,
          requestId,
          sourceHash: hashOf(workflow.plan),
          quoted: { basic: 0, aigc: price },
          unavailable: 0,
        },
        record: { ...record, total: needs.length },
        make: (_, tell) => make(workshop.draw, requestId, workflow, needs, tell),
      };
    },
  });

  /** Goes on until everything is there, or until someone wants it to stop. */
  async function make(
    draw: Workshop["draw"],
    requestId: string,
    workflow: Workflow,
    needs: Need[],
    tell: (done: number) => void,
  ) {
    const { teamId, workflowId, revision } = workflow;
    for (let next = 0; next < needs.length; next += atOnce) {
      const stage = stages.find(teamId, requestId);
      const isChanged = workflows.open(workflow, workflowId).revision !== revision;
      if (isChanged || (stage?.rest && stages.isGivenUp(stage))) break;
      if (stage?.rest) return { isResting: true } as const;
      try {
        const some = needs.slice(next, next + atOnce);
        await Promise.all(some.map((need) => fill(draw, requestId, workflow, need)));
      } catch (error) {
        console.error(error);
        stages.setRest(teamId, requestId, "waiting");
        return { isResting: true } as const;
      }
      tell(Math.min(1, (next + atOnce) / needs.length));
    }
    const { pictures, recordings, items } = results.countOf(teamId, requestId);
    if (items === 0) refuse(409, "绘制没有完成，算力已退回，请重新核价");
    return { points: priceOf(workflow, pictures, recordings) };
  }

  function recordOf({ task, status, quote, points }: TaskReading) {
    const { teamId, requestId, message } = task;
    const record = readRecord(quote?.record);
    const completed = results.countOf(teamId, requestId).items;
    const rest = stages.find(teamId, requestId)?.rest;
    const current = workflows.find(teamId, record.workflowId)?.revision === record.revision;
    const isLate = quote !== undefined && quote.expiresAt <= task.preparedAt;
    const isStale = points.reserved === 0 && (isLate || !current);
    return {
      teamId,
      requestId,
      ...record,
      completed,
      current,
      status: stateOf(status, { isStale, isWhole: completed >= record.total, rest }),
      message: status === "failed" ? message : "",
    };
  }

  const actions: Offer = ({ post, tasks }) => {
    const rest = (action: string, change: (teamId: number, requestId: string) => void) =>
      post(action, readStageRequest, ({ teamId, requestId }) => {
        change(teamId, requestId);
        return tasks.read(teamId, requestId);
      });
    rest("query", () => {});
    rest("stop", (teamId, requestId) => {
      stages.setRest(teamId, requestId, "stopped");
    });
    rest("resume", (teamId, requestId) => {
      stages.setRest(teamId, requestId, null);
    });
  };

  return {
    path: "mobile/novel-workflows/batch",
    joint: "-",
    noun: "绘制",
    tools: [stageTool("characters", "故事角色绘制"), stageTool("scenes", "故事分镜与配音")],
    offers: [actions],
    recordOf,
    failsUnpaid: true,
    takesLong: true,
  };
}

interface Progress {
  /** It was ordered at a price that no longer held, so it never began. */
  isStale: boolean;
  isWhole: boolean;
  rest?: Rest | null;
}

function stateOf(status: TaskReading["status"], { isStale, isWhole, rest }: Progress) {
  if (status === "failed") return isStale ? "stale" : "failed";
  if (status === "completed" && isWhole) return "ready";
  if (rest === "stopped") return "stopped";
  if (status === "completed") return "partial_unavailable";
  return rest ? "awaiting_resume" : "running";
}

const nouns = { characters: "角色", scenes: "分镜与配音" };

const readRecord = reader(
  v.object({
    workflowId: v.string(),
    stage: v.string(),
    revision: v.number(),
    total: v.number(),
  }),
  "原绘制记录无法读取",
);
