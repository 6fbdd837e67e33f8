import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  type RecordOf,
  reader,
  sameJson,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import type { OrlimPreset } from "@/films/videoInput";
import type { CloudFile } from "@/library/cloudRecords";
import { photoFields, pictureMeasures } from "@/paid/photoFiles";
import { ownerFields, receiptReader, refusing } from "@/paid/receiptReader";
import { textToken } from "@/paid/textRequests";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { readOrlimPreset } from "../profiles/orlimPreset";
import { orlimVideoProfile } from "../profiles/orlimVideoProfiles";

const pictureModel = ["qwen3-vl-plus"];
const topicModels = ["qwen-plus", "deepseek-v4-flash", "deepseek-v4-pro"];

/** The tools whose script is written from the picture in the form. Another writes from a topic. */
export const scriptUsesImage = (profileId: number) =>
  orlimVideoProfile(profileId)?.isCommerce === true;
export const scriptModelsOf = (profileId: number) =>
  scriptUsesImage(profileId) ? pictureModel : topicModels;

export const scriptReceiptKey = (
  accountId: string,
  teamId: number,
  profileId: number,
  templateId?: number,
) =>
  `tarvo.mobile.creation-script.v1:${accountId}:${teamId}:${profileId}${
    templateId === undefined ? "" : `:template-${templateId}`
  }`;

const readContext = reader(
  v.strictObject({
    duration: wholeNumber(1, 600),
    resolution: v.picklist(["480p", "720p", "1080p"]),
    ratio: v.picklist(["16:9", "9:16", "21:9", "1:1", "4:3", "3:4", "2:3", "3:2"]),
  }),
  "原剧本的视频参数无效",
);

/** The film that a script is written for. */
type ScriptVideoContext = RecordOf<typeof readContext>;

export const readScriptVideoContext = (value: unknown): ScriptVideoContext | undefined =>
  value === undefined ? undefined : readContext(value);

export const scriptVideoContextMatches = (priced: unknown, current: unknown): boolean =>
  priced === undefined || sameJson(readScriptVideoContext(priced), readScriptVideoContext(current));

const readImageFields = reader(
  v.object({
    fileId: wholeNumber(1),
    ...photoFields,
    ...pictureMeasures,
    source: v.optional(v.unknown()),
  }),
  "原商品图记录无效",
);

/** The picture that a script was written from, as the service measured it. */
export interface ScriptImage extends Omit<RecordOf<typeof readImageFields>, "source"> {
  source?: OrlimPreset;
}

export function readScriptImage(value: unknown): ScriptImage {
  const { source, ...image } = readImageFields(value);
  if (source === undefined) return image;
  const preset = readOrlimPreset(source);
  demand(preset.id === image.fileId, "原版参考图编号不一致");
  return { ...image, source: preset };
}

export type ScriptSource = CloudFile | OrlimPreset;

export const presetSource = (source: ScriptSource): source is OrlimPreset =>
  source.kind === "template" || source.kind === "case";

/** How a request names the picture. */
export function scriptSourceInput(source?: ScriptSource) {
  demand(source, "请先选择商品图");
  demand(source.kind !== "folder", "请选择商品图片文件");
  return presetSource(source) ? { preset: readOrlimPreset(source) } : { referenceId: source.id };
}

export function scriptSourceMatches(image?: ScriptImage, source?: ScriptSource): boolean {
  if (!image || !source) return false;
  if (presetSource(source)) return sameJson(image.source, readOrlimPreset(source));
  if (!("mime" in source)) return false;
  const { fileId, mime, bytes } = image;
  return !image.source && fileId === source.id && mime === source.mime && bytes === source.size;
}

/** What quotes and results have in common. */
const costFields = (profileId: number) => ({
  model: v.picklist(scriptModelsOf(profileId)),
  topic: scriptUsesImage(profileId) ? v.literal("") : v.pipe(text(1000), v.minLength(1)),
  points: amount,
  bucket,
});

const otherOwner = "原文案不属于当前团队或功能";
const demandOwner = (value: unknown, teamId: number, profileId: number) =>
  reader(v.object(ownerFields({ teamId, profileId })), otherOwner)(value);

const readCost = (value: unknown, profileId: number) =>
  reader(v.object(costFields(profileId)), "原文案模型或算力记录无效")(value);

const extras = v.object({
  templateId: v.optional(v.unknown()),
  videoContext: v.optional(v.unknown()),
  reference: v.optional(v.unknown()),
});
const readExtras = reader(extras, otherOwner);

const isTemplateOf = (profileId: number, templateId: number) =>
  orlimTemplates.some(({ id, insId }) => id === templateId && insId === profileId);

const readQuoteTerms = reader(
  v.object({
    pricingVersion: v.pipe(text(200), v.minLength(1)),
    expiresAt: wholeNumber(1),
    quoteToken: textToken,
  }),
  "文案报价与本次输入不一致",
);

interface Wish {
  model: string;
  topic: string;
  profileId?: number;
  source?: ScriptSource;
  videoContext?: ScriptVideoContext;
  templateId?: number;
}

/** The price of exactly what was asked for. */
export function readScriptQuote(reply: unknown, teamId: number, wish: Wish) {
  const { profileId = 405, templateId, source } = wish;
  demandOwner(reply, teamId, profileId);
  const { model, topic, points, bucket: paidFrom } = readCost(reply, profileId);
  const fields = readExtras(reply);
  const isOfTemplate =
    fields.templateId === templateId &&
    (templateId === undefined || isTemplateOf(profileId, templateId));
  demand(isOfTemplate, "文案报价与当前模板不一致");
  const videoContext = readScriptVideoContext(fields.videoContext);
  const isOfFilm = !wish.videoContext || sameJson(videoContext, readContext(wish.videoContext));
  demand(isOfFilm, "文案报价与当前视频参数不一致");
  const usesImage = scriptUsesImage(profileId);
  const reference = usesImage ? readScriptImage(fields.reference) : undefined;
  const isOfPicture = usesImage
    ? !source || scriptSourceMatches(reference, source)
    : fields.reference === undefined;
  demand(isOfPicture, "文案报价与当前商品图不一致");
  const isAsked = model === wish.model && topic === wish.topic.trim();
  demand(isAsked, "文案报价与本次输入不一致");
  return {
    teamId,
    profileId,
    ...(templateId !== undefined && { templateId }),
    model,
    topic,
    ...(videoContext && { videoContext }),
    points,
    bucket: paidFrom,
    ...readQuoteTerms(reply),
    ...(reference && { reference }),
  };
}

export type ScriptQuote = RecordOf<typeof readScriptQuote>;

const readQuoted = reader(
  v.object({ model: v.string(), topic: v.string(), templateId: v.optional(wholeNumber(1)) }),
  "原文案模型或算力记录无效",
);

/** The local record of one paid script. It is there before the script is ordered. */
export function readScriptReceipt(
  stored: string,
  teamId: number,
  profileId = 405,
  templateId?: number,
) {
  const { requestId, quote, ...fields } = receiptReader(
    {
      ...ownerFields({ teamId, profileId }),
      requestId: refusing(uuid, "原文案请求编号无效"),
      templateId: v.optional(v.unknown()),
      quote: v.unknown(),
    },
    otherOwner,
  )(stored);
  const quoted = readQuoted(quote);
  const isOfTemplate =
    fields.templateId === templateId &&
    (quoted.templateId === undefined || quoted.templateId === templateId) &&
    (templateId === undefined || isTemplateOf(profileId, templateId));
  demand(isOfTemplate, "原文案回执不属于当前模板");
  return {
    teamId,
    profileId,
    ...(templateId !== undefined && { templateId }),
    requestId,
    quote: readScriptQuote(quote, teamId, { profileId, ...quoted }),
  };
}

export type ScriptReceipt = RecordOf<typeof readScriptReceipt>;

const otherRequest = "原文案回执与原请求不一致";

export function readScriptResult(reply: unknown, { teamId, profileId, ...receipt }: ScriptReceipt) {
  const { requestId, quote } = receipt;
  demandOwner(reply, teamId, profileId);
  const { model, topic, points, bucket: paidFrom } = readCost(reply, profileId);
  const fields = readExtras(reply);
  demand(fields.templateId === quote.templateId, "原剧本结果与报价模板不一致");
  const videoContext = readScriptVideoContext(fields.videoContext);
  demand(sameJson(videoContext, quote.videoContext), "原剧本与确认的视频参数不一致");
  const reference = scriptUsesImage(profileId) ? readScriptImage(fields.reference) : undefined;
  const { status, retryable, content, message } = reader(
    v.object({
      requestId: v.literal(requestId),
      model: v.literal(quote.model),
      topic: v.literal(quote.topic),
      points: v.literal(quote.points),
      bucket: v.literal(quote.bucket),
      status: v.picklist(["unconfirmed", "completed", "failed"]),
      retryable: v.boolean(),
      content: text(orlimVideoProfile(profileId)?.maxCharacters ?? 0),
      message: v.pipe(text(500), v.minLength(1)),
    }),
    otherRequest,
  )(reply);
  const isDone = status === "completed";
  const isConsistent = isDone ? content.trim() !== "" && !retryable : content === "";
  demand(isConsistent && sameJson(reference, quote.reference), otherRequest);
  return {
    teamId,
    profileId,
    ...(quote.templateId !== undefined && { templateId: quote.templateId }),
    requestId,
    model,
    topic,
    ...(videoContext && { videoContext }),
    points,
    bucket: paidFrom,
    content,
    retryable,
    status,
    message,
    ...(reference && { reference }),
  };
}

export type ScriptResult = RecordOf<typeof readScriptResult>;
