import * as v from "valibot";
import { demand, type Reader, type RecordOf, reader, uuid } from "@/core/records";
import { type StoredRecord, storedRecord } from "@/core/storage/storedRecord";
import { type NovelRoot, readNovelForm } from "../novelForm";
import { novelStorageSuffix } from "../storyTemplates";
import type { NovelScope } from "./novelCalls";
import { readPlanQuote } from "./pipelinePlan";
import { stageOrder } from "./pipelineStage";

/** Whose story it is, and in which tab it is made. */
export interface PipelineScope extends NovelScope {
  root: NovelRoot;
  profileId: number;
  templateId?: number;
}

const belongs = "原故事回执不属于当前功能或团队";

const readPlace = ({ teamId, profileId }: PipelineScope) =>
  reader(
    v.object({
      version: v.literal(1),
      teamId: v.literal(teamId),
      profileId: v.literal(profileId),
      form: v.unknown(),
      /** The page that is shown. */
      stage: v.picklist(["characters", "scenes", "result"]),
      planRequestId: v.optional(uuid),
      planQuote: v.optional(v.looseObject({ model: v.string() })),
      workflowId: v.optional(uuid),
      operation: v.optional(v.unknown()),
      mutation: v.optional(v.unknown()),
    }),
    belongs,
  );

const readTemplate = reader(v.looseObject({ templateId: v.optional(v.unknown()) }), belongs);
const readOrder = reader(v.optional(stageOrder), "原故事绘制或合成回执无效");

const readChange = (teamId: number, workflowId?: string) =>
  reader(
    v.optional(
      v.object({
        action: v.picklist(["update", "audio-configure"]),
        body: v.looseObject({
          teamId: v.literal(teamId),
          workflowId: v.pipe(
            uuid,
            v.check((id) => id === workflowId),
          ),
          requestId: uuid,
        }),
      }),
    ),
    "原故事设置回执无效",
  );

/** All that the phone keeps of a story in the making. It outlasts the app, so it is read like a reply. */
export const readPipelineState = (scope: PipelineScope) => (value: unknown) => {
  const { teamId, profileId, templateId, root } = scope;
  demand(readTemplate(value).templateId === templateId, "原故事回执不属于当前同款模板");
  const place = readPlace(scope)(value);
  const { version, stage, planRequestId, workflowId } = place;
  const form = readNovelForm(place.form, root);
  const isWhole = form.insId === profileId && form.content.trim() !== "";
  demand(isWhole, "原故事回执正文无效");
  const planQuote =
    place.planQuote &&
    readPlanQuote(place.planQuote, { teamId, form, model: place.planQuote.model });
  const isPlanned = planRequestId ? planQuote : workflowId;
  demand(isPlanned, "原故事回执缺少拆解请求");
  return {
    version,
    teamId,
    profileId,
    templateId,
    form,
    stage,
    planRequestId,
    planQuote,
    workflowId,
    operation: readOrder(place.operation),
    mutation: readChange(teamId, workflowId)(place.mutation),
  };
};

export type PipelineState = RecordOf<ReturnType<typeof readPipelineState>>;

export function pipelineRecord(scope: PipelineScope): StoredRecord<PipelineState> {
  const { accountId, teamId, profileId, root, templateId } = scope;
  const place = [accountId, teamId, profileId];
  if (templateId !== undefined) place.push(novelStorageSuffix(root, templateId));
  const read: Reader<PipelineState> = readPipelineState(scope);
  return storedRecord(`tarvo.mobile.novel-pipeline.v1:${place.join(":")}`, read, {
    name: "故事回执",
    unsaved: "故事回执保存未确认，已暂停新调用",
  });
}
