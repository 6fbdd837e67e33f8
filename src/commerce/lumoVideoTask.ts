import { demand, sameJson } from "@/core/records";
import type { VideoInput } from "@/films/videoInput";
import type { VideoReceipt } from "@/films/videoReceipt";
import { acceptVideoTask, isVideoId, readVideoTask, type VideoTask } from "@/films/videoTask";
import { isFinal } from "@/paid/taskStates";
import { commerceTool, templateTool } from "./catalog/commerceTools";
import {
  checkLumoVideoQuoteEntry,
  type LumoVideoEntry,
  readLumoVideoEntry,
} from "./lumoVideoEntry";

/** A film of the commerce edition that the service has taken up. */
export interface LumoVideoRecord extends VideoTask {
  id: string;
  input: VideoInput;
  lumoEntry: LumoVideoEntry;
}

/** Whether the films of a tool follow one of the catalog. */
function followsVideo(toolId: number): boolean {
  const { follows } = commerceTool(toolId);
  return follows !== undefined && follows !== "film";
}

const sourcesOf = (input?: VideoInput) =>
  input?.references?.flatMap(({ source }) => source ?? []) ?? [];
const samplesOf = (input?: VideoInput) =>
  sourcesOf(input).filter(({ kind }) => kind === "lumo-video");

const isOfCommerce = (input?: VideoInput) =>
  sourcesOf(input).every(({ kind }) => kind === "lumo-video" || kind === "lumo-actor");

const isOfEntry = (input: VideoInput | undefined, { toolId, templateId }: LumoVideoEntry) =>
  samplesOf(input).every(
    ({ id, index }) => index === toolId && (toolId !== templateTool.id || id === templateId),
  );

const otherMaterial = "原Lumo参考素材与工具不一致";

/** What the films page needs to know: any film of the edition, in whatever state. */
export function readLumoVideoTask(value: unknown, teamId: number, requestId?: string): VideoTask {
  const task = readVideoTask(value, teamId, requestId);
  return { ...task, lumoEntry: readLumoVideoEntry(task.lumoEntry) };
}

function withoutEntry({ lumoEntry: _, ...task }: VideoTask): VideoTask {
  return task;
}

/** The reading to keep of the film that was ordered at the entry on screen. */
export function acceptLumoVideoTask(
  known: VideoTask | undefined,
  reply: unknown,
  receipt: VideoReceipt,
  entry: LumoVideoEntry,
): VideoTask {
  const task = readVideoTask(reply, receipt.teamId, receipt.requestId);
  const { lumoEntry, input } = task;
  checkLumoVideoQuoteEntry(lumoEntry, entry);
  demand(!known?.lumoEntry || sameJson(known.lumoEntry, lumoEntry), "原电商创作来源已变化");
  const isStandard =
    receipt.profileId ||
    receipt.entryProfileId ||
    receipt.form?.template ||
    task.entryProfileId ||
    input?.profileId ||
    task.template ||
    task.frameSlots;
  demand(!isStandard, "电商原任务不能混用标准版入口");
  demand(isOfCommerce(input), "电商参考素材不能混用标准版模板");
  if (lumoEntry && input) {
    const isWhole = !followsVideo(entry.toolId) || samplesOf(input).length === 1;
    demand(isWhole && isOfEntry(input, entry), otherMaterial);
  }
  const isSamePrice =
    (known?.points === undefined || known.points === task.points) &&
    (known?.bucket === undefined || known.bucket === task.bucket);
  demand(isSamePrice, "原电商任务算力回执已变化");
  const before = known && withoutEntry(known);
  const kept = acceptVideoTask(before, withoutEntry(task), receipt);
  if (known && kept === before) return known;
  return { ...kept, ...(lumoEntry && { lumoEntry }) };
}

/** A film of the history, with all that its page shows. */
export function readLumoVideoRecord(
  value: unknown,
  teamId: number,
  requestId?: string,
): LumoVideoRecord {
  const task = readVideoTask(value, teamId, requestId);
  const lumoEntry = readLumoVideoEntry(task.lumoEntry);
  const { id, input } = task;
  const isTaken = isVideoId(id) && input && !task.canCancel && !task.notSubmitted;
  demand(isTaken, "原Lumo视频记录与创作入口不一致");
  const isFitting =
    (input.references?.length ?? 0) > 0 &&
    isOfCommerce(input) &&
    isOfEntry(input, lumoEntry) &&
    (!followsVideo(lumoEntry.toolId) || samplesOf(input).length > 0);
  demand(isFitting, otherMaterial);
  return { ...task, id, input, lumoEntry };
}

/** A later reading of a film that is shown. A final state stays, and nothing that was paid for changes. */
export function acceptLumoVideoRecord(shown: LumoVideoRecord, reply: unknown): LumoVideoRecord {
  const fresh = readLumoVideoRecord(reply, shown.teamId, shown.requestId);
  const bought = ({ id, points, bucket, lumoEntry, input }: LumoVideoRecord) => [
    id,
    points,
    bucket,
    lumoEntry,
    input,
  ];
  const isSame =
    sameJson(bought(shown), bought(fresh)) && (!isFinal(shown) || shown.status === fresh.status);
  demand(isSame, "原Lumo视频编号、入口或输入已变化");
  return fresh;
}
