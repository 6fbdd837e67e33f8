import { type VideoEntry, videoEntryProfiles } from "@/films/videoEntry";
import { homeTools } from "@/home/tools";
import { exampleLook } from "../../assets/videoPictures";
import type { Family, Tool, Workshop } from "../../orders/family";
import { catalogue, closing, history, taskIds } from "../../orders/offers";
import { type TaskReading, usualRecord } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { goodsFilms } from "../commerce/goodsFilms";
import { scriptIn } from "../commerce/screenplay";
import { performanceModel } from "../performances/performanceModels";
import { isPerformance, performances } from "../performances/performances";
import { read } from "../reading";
import { isTemplate } from "../templates";
import { filmOrder } from "./filmOrder";
import { type FilmRequest, readFilmRequest } from "./filmRequest";
import { referenceVideos } from "./reference";
import { videoModels } from "./videoModels";

/** The fewest and the most pictures that go into the films of each tool, and how they are ordered. */
const pictures: Record<VideoEntry, [least: number, most: number, mode?: "startEnd" | "all"]> = {
  301: [0, 0],
  302: [2, 2, "startEnd"],
  303: [1, 4, "all"],
  348: [1, 1],
  405: [0, 0],
  408: [1, 1],
  417: [1, 1],
  418: [1, 1],
};

function demandOfTool(entry: VideoEntry, { sources, referenceMode, template }: FilmRequest) {
  const [least, most, mode] = pictures[entry];
  const isShaped = sources.length >= least && sources.length <= most && referenceMode === mode;
  if (!isShaped) refuse(400, "参考图片与当前功能不一致，请核对后重新报价");
  if (template && !isTemplate(entry, template)) refuse(400, "同款模板已下架，请重新选择");
}

/** What only praises goods is no drama, whoever could be thought up for it. */
async function demandStory(prompt: string, workshop: Workshop) {
  const parts = await read(workshop, "outlineOf", prompt);
  const roles = parts.flatMap(({ cast, speaker }) => [...cast, ...(speaker ? [speaker] : [])]);
  if (!roles.some(({ name }) => prompt.includes(name)))
    refuse(400, "剧情带货要有人物和情节，请写谁做了什么、说了什么，或让AI创作剧本");
}

/** A film from a form: on the page of one of the tools, or on the page for all kinds of films. */
const fromForm = (entry?: VideoEntry): Tool => ({
  name: entry ? { entryProfileId: entry } : {},
  title: entry ? homeTools[entry].title : "视频生成",
  async readOrder(fields, workshop) {
    const request = readFilmRequest(fields);
    if (entry) demandOfTool(entry, request);
    const { prompt, referenceHash, referenceMode, frameSlots } = request;
    if (entry === 418) await demandStory(prompt, workshop);
    return filmOrder(workshop, request, {
      // The phone compares it with the picture that its script was written for.
      quote: ([first]) => (referenceHash ? { referenceHash: first?.record.sha256 } : {}),
      record: entry && referenceMode === "all" ? { frameSlots } : {},
      // What is shown as an example has been seen before.
      ...((entry === 348 || entry === 417) &&
        exampleLook(prompt) === undefined && { script: scriptIn(prompt) }),
      sells: entry === 417 ? "shop" : entry === 348 || entry === 418 ? "goods" : undefined,
    });
  },
});

/** What became of the price, in thousandths of a point. */
function ledgerOf({ status, points }: TaskReading) {
  const milli = (amount: number) => Math.round(amount * 1000);
  return {
    bucket: "aigc",
    reservedMilli: milli(points.reserved),
    returnedMilli: milli(points.returned),
    ...(status === "completed" && { chargedMilli: milli(points.charged) }),
  };
}

export const videos: Family = {
  path: "mobile/video",
  noun: "视频",
  savesOnRequest: true,
  takesLong: true,
  tools: [
    fromForm(),
    ...videoEntryProfiles.map((entry) => fromForm(entry)),
    ...referenceVideos,
    ...performances,
    ...goodsFilms,
  ],
  // Orders of the commerce edition name their tool within what they want.
  nameOf: (order) => ("lumo" in order ? { toolId: Object(order.lumo).toolId } : {}),
  offers: [
    catalogue((tool) => ({
      items: isPerformance(tool) ? [performanceModel] : videoModels,
      entryProfiles: videoEntryProfiles,
      nativeTemplateOrigins: true,
    })),
    closing("cancel"),
    taskIds,
    history("tasks", "all"),
  ],
  recordOf: (reading) => {
    const { status, done, url } = reading;
    const isShot = status === "processing" && done;
    return {
      ...usualRecord(reading),
      ...(isShot && { message: `正在拍摄，已完成 ${Math.round(done * 100)}%` }),
      videoUrl: url,
      creditLedger: ledgerOf(reading),
    };
  },
  words: { fileGone: "参考图片已被删除，请重新选图后生成。" },
};
