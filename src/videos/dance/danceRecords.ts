/*
 * Describes the dance films to the shared sample records: how a form becomes a wish, which sample
 * a template number stands for, and the words for each refusal. readDanceTask uses that
 * description to read a single record without a flow.
 */
import { createSampleRecords, type SampleTool } from "../effects/sampleRecords";
import { type DanceForm, photosIn, readDanceForm } from "./danceForm";
import { danceSource, danceTool, danceVideoSample } from "./danceTool";

export const danceRecordTool: SampleTool<DanceForm> = {
  profileId: danceTool.profileId,
  noun: "唱歌跳舞",
  title: "唱歌跳舞",
  field: "dance",
  readForm: readDanceForm,
  // Throws through photosIn unless each photo the template needs is there and none is used twice.
  wishOf: (form) => ({ id: form.templateId, photos: photosIn(form) }),
  sampleOf(id) {
    const { identity, uploadNum } = danceVideoSample(id);
    // The key under named is the same word as field above.
    return { id, named: { dance: identity }, source: danceSource(id), photos: uploadNum };
  },
  words: {
    settings: "原唱歌跳舞名称、用途或生成规格不同",
    file: "唱歌跳舞参考素材指纹不同",
    fields: "唱歌跳舞参考素材指纹不同",
    sample: "原唱歌跳舞完整样片身份不同",
    cut: "原样片被截短或画幅、独立照片数量不同",
    quote: "唱歌跳舞报价与完整样片、全部照片或模型不同",
    receipt: "原唱歌跳舞付费回执无效",
    otherPhotos: "原报价或回执与照片位置不同",
    otherTool: "原任务不属于唱歌跳舞",
    noInput: "已受理的唱歌跳舞缺少确认输入",
    otherTask: "唱歌跳舞原回执编号或确认输入不同",
    rowChanged: "唱歌跳舞原记录编号或输入已变化",
  },
};

/** Reads a dance or a song, for a list of all films. */
export const readDanceTask = (record: unknown, teamId: number, requestId?: string) =>
  createSampleRecords(danceRecordTool, teamId).readTask(record, requestId);
