import * as v from "valibot";
import { mediaFailureReason } from "@/core/net/mediaFailures";
import type { Product } from "@/core/products";
import {
  absent,
  demand,
  mediaAddress,
  type RecordOf,
  reader,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { sourceOf, unsavedSound, workSources } from "./workSources";

/** What a list shows of a work's state. */
const workStatusText = {
  completed: "已完成",
  processing: "处理中",
  failed: "失败",
  unconfirmed: "结果待确认",
  removed: "素材已移除",
} as const;

const statuses = v.picklist(["completed", "processing", "failed", "unconfirmed", "removed"]);

const readIdentity = (teamId: number) =>
  reader(
    v.object({
      id: v.pipe(text(500), v.minLength(1)),
      teamId: v.literal(teamId),
      status: statuses,
      createdAt: wholeNumber(1),
      updatedAt: v.optional(wholeNumber(1)),
      model: v.pipe(text(200), v.minLength(1)),
      name: v.optional(text(500)),
      mediaKind: v.optional(v.picklist(["image", "audio"])),
      source: v.optional(v.string()),
    }),
    "作品记录身份或状态无效",
  );

const readFileId = reader(v.object({ fileId: v.optional(wholeNumber(1)) }), "作品文件编号无效");

const flag = v.fallback(v.optional(v.boolean()), undefined);
const pageId = v.fallback(v.optional(wholeNumber(1)), undefined);
/** What leads back to where a work was made: a task of the cloud, or else the tool and the template. */
const readOrigin = reader(
  v.object({
    originalImage: flag,
    originalVideo: flag,
    toolId: pageId,
    templateId: pageId,
  }),
  "作品记录身份或状态无效",
);

type Identity = RecordOf<ReturnType<typeof readIdentity>> & { fileId?: number };

/** Many works are listed only once the team's library has them. */
function demandSaved({ id, source, mediaKind, model, status, fileId }: Identity) {
  const maker = workSources.find((row) => row.source === source && row.refusal);
  const isSound = mediaKind === "audio";
  if (!isSound && (!maker || maker.mediaKind === "audio")) return;
  const [prefix, own] = id.split(":");
  const isOurs =
    maker?.mediaKind === mediaKind &&
    maker?.models?.includes(model) &&
    prefix === (maker.prefix ?? source) &&
    v.is(uuid, own);
  const isSaved = (status === "completed" || status === "removed") && fileId !== undefined;
  demand(isOurs && isSaved, (!isSound && maker?.refusal) || unsavedSound);
}

/** Works that aren't files of the team yet are shown from where they were made. */
function addressesOf(value: unknown, { mediaKind, status, fileId }: Identity) {
  const field = mediaKind === "image" ? "imageUrl" : "videoUrl";
  const isShown = status === "completed" && fileId === undefined;
  const address = isShown
    ? reader(v.object({ [field]: mediaAddress }), "作品地址无效")(value)[field]
    : undefined;
  return {
    ...(mediaKind && { imageUrl: (field === "imageUrl" && address) || null }),
    videoUrl: (field === "videoUrl" && address) || null,
  };
}

/** The request of the phone that ordered a picture or film from the cloud. */
function requestOf(value: unknown, isOfKind: boolean, field: string, refusal: string) {
  const requestId = reader(v.object({ [field]: v.optional(uuid) }), refusal)(value)[field];
  demand(requestId === undefined || isOfKind, refusal);
  return requestId;
}

function readWork(value: unknown, teamId: number) {
  const identity = { ...readIdentity(teamId)(value), ...readFileId(value) };
  demandSaved(identity);
  const { id, model, status, createdAt, updatedAt, name, source, fileId, mediaKind } = identity;
  const addresses = addressesOf(value, identity);
  const { originalImage, originalVideo, toolId, templateId } = readOrigin(value);
  const isCloud = source === "cloud-generation";
  const isFilm = isCloud && originalVideo === true && mediaKind === undefined;
  const isPicture = isCloud && originalImage === true && mediaKind === "image";
  const requestId = requestOf(value, isFilm, "requestId", "作品与原视频回执不一致");
  const imageRequestId = requestOf(value, isPicture, "imageRequestId", "作品与原图片回执不一致");
  const message = mediaFailureReason(value);
  return {
    id,
    ...(imageRequestId && { imageRequestId }),
    ...(requestId && { requestId }),
    teamId,
    model,
    status,
    createdAt,
    ...(message && { message }),
    ...(originalImage !== undefined && { originalImage }),
    ...(originalVideo !== undefined && { originalVideo }),
    ...(updatedAt && { updatedAt }),
    ...(name !== undefined && { name }),
    ...(source !== undefined && { source }),
    ...(toolId !== undefined && { toolId }),
    ...(templateId !== undefined && { templateId }),
    ...(fileId && { fileId }),
    ...(mediaKind && { mediaKind }),
    ...addresses,
  };
}

/** One work of a team, as its lists show it. */
export type WorkRecord = RecordOf<typeof readWork> & {
  /** Said in place of the state while that is being checked. */
  statusNote?: string;
};

export interface WorkPage {
  items: WorkRecord[];
  /** How many works the team has. */
  total: number;
}

/** A page of a team's works. A single bad row refuses it. */
export function readWorkPage(
  reply: unknown,
  accountId: string,
  teamId: number,
  page: number,
  size: number,
  product: Product = "merged",
): WorkPage {
  const refusal = "作品记录不属于当前账号、团队或分页";
  const { items, total } = reader(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      page: v.literal(page),
      size: v.literal(size),
      product: product === "merged" ? absent : v.literal(product),
      items: v.pipe(v.array(v.unknown()), v.maxLength(size)),
      total: wholeNumber(),
    }),
    refusal,
  )(reply);
  demand(total >= items.length, refusal);
  const works = items.map((item) => readWork(item, teamId));
  const isOnce = new Set(works.map(({ id }) => id)).size === works.length;
  demand(isOnce, "作品记录身份或状态无效");
  return { items: works, total };
}

/** Some old ids are written in capitals. */
export const isUuid = (value: unknown): value is string =>
  typeof value === "string" && v.is(uuid, value.toLowerCase());

/** Whether a work leads back to the request that made it as a film. */
export function canOpenVideoWork({ source, originalVideo, mediaKind, ...work }: WorkRecord) {
  if (source !== "cloud-generation" || !originalVideo || mediaKind) return false;
  const { status, requestId } = work;
  return status === "failed" || (requestId !== undefined && status !== "removed");
}

/** Whether it is known which page made a work. */
export const hasPage = (work: WorkRecord): boolean =>
  work.toolId !== undefined || sourceOf(work)?.page === "voices";

/** It is still being made, as far as anyone knows. */
export const isOpenWork = ({ status }: WorkRecord) =>
  status === "processing" || status === "unconfirmed";

/** What a list says of how a work stands. */
export const workState = ({ statusNote, message, status }: WorkRecord): string =>
  statusNote || message || workStatusText[status];

const usualKinds = { image: "AI绘图", audio: "AI文本配音" };

/** What a work is, in a few words. */
export const workKindLabel = (work: WorkRecord): string =>
  sourceOf(work)?.title ?? (work.mediaKind ? usualKinds[work.mediaKind] : work.model);
