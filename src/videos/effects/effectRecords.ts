/*
 * Describes the effect tools to the shared sample records: how a form is read, what it wishes for,
 * and which sample an answer must name.
 */
import { demand } from "@/core/records";
import { type EffectForm, readEffectForm } from "./effectForm";
import {
  type EffectProfile,
  effectSource,
  effectTool,
  isEffectProfile,
  nativeEffect,
} from "./effectTools";
import { madeAnew } from "./sampleInput";
import { createSampleRecords, type SampleTool } from "./sampleRecords";

const words = {
  settings: "原特效名称、用途或生成规格无效",
  file: "原特效素材指纹或尺寸无效",
  fields: "原特效素材字段无效",
  sample: "原特效完整样片身份或时长不同",
  cut: "原特效样片被截短或画幅方向不一致",
  quote: "原特效报价与照片、整段样片或当前模型能力不同",
  receipt: "原特效付费回执与确认内容不同",
  otherTool: "原任务不属于创意特效",
  noInput: "已受理的原特效任务缺少确认输入",
  otherTask: "原特效任务与付费回执不同",
  rowChanged: "原特效记录编号或确认内容已变化",
};

export const effectRecordTool = (profileId: EffectProfile): SampleTool<EffectForm> => ({
  profileId,
  noun: "创意特效",
  title: effectTool(profileId).title,
  field: "effect",
  readForm: (value, teamId) => readEffectForm(value, teamId, profileId),
  wishOf: ({ effectId, photo }) => ({ id: effectId, photos: photo ? [photo] : [] }),
  // For id 61 of tool 305, `named.effect` holds that id, its title and record tool 277, beside the
  // `madeAnew` fields. `readSampleInput` compares these exactly and, with one photo, expects two
  // references: the photo, then the film. An id from another tool fails in `nativeEffect`.
  sampleOf: (id) => ({
    id,
    named: { effect: { ...nativeEffect(id, profileId), ...madeAnew } },
    source: effectSource(id, profileId),
    photos: 1,
  }),
  words,
});

/** Reads a film of one of these tools, for a list of all films. */
export function readEffectTask(
  record: unknown,
  teamId: number,
  requestId: string | undefined,
  profileId: number,
) {
  // Has to come first: it narrows a plain number to a tool that the lookup in `effectRecordTool`
  // knows.
  demand(isEffectProfile(profileId), words.otherTool);
  return createSampleRecords(effectRecordTool(profileId), teamId).readTask(record, requestId);
}
