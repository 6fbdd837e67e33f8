import * as v from "valibot";
import {
  amount,
  demand,
  expectedId,
  type RecordOf,
  readBy,
  reader,
  sameJson,
  secureAddress,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { videoLinkHosts } from "@/core/settings";
import { readCloudFile } from "@/library/cloudRecords";
import { baselineLimit, type LinkContext, linkContext } from "./linkContext";

const linkAsrModel = "qwen-audio-3.1-asr-flash";

/** A link by itself, without the words that apps share around it. */
export function normalizeLinkUrl(link: string): string {
  const bare = link.trim();
  const isAlone = bare !== "" && link.length <= 4096 && !/[\s<>\p{Cc}]/u.test(bare);
  demand(isAlone, "请输入独立且完整的视频链接");
  demand(v.is(v.pipe(v.string(), v.url()), bare), "请输入完整视频链接地址");
  const address = v.safeParse(secureAddress, bare);
  const isKnown =
    address.success &&
    address.output.length <= 4096 &&
    videoLinkHosts.includes(new URL(address.output).hostname);
  demand(isKnown, "请使用完整的抖音、快手HTTPS视频链接");
  return address.output;
}

const mebibyte = 1024 * 1024;
const longest = { audio: 180, text: 300 };

const proofFields = ({ url, purpose }: Pick<LinkSource, "url" | "purpose">) => ({
  source: v.object({
    url: v.literal(url),
    platform: v.literal("douyin"),
    videoId: v.pipe(v.string(), v.regex(/^\d{15,25}$/)),
    title: text(200),
    videoBytes: wholeNumber(32, 300 * mebibyte),
    videoSha256: sha256,
  }),
  duration: v.pipe(v.number(), v.minValue(1), v.maxValue(longest[purpose] + 0.25)),
  bytes: wholeNumber(44, 20 * mebibyte),
  sha256,
});

type ProofOwner = Pick<LinkSource, "url" | "purpose" | "proof">;

/** What was found behind a link: the video and its whole sound. It never changes. */
function readLinkProof(value: unknown, owner: ProofOwner) {
  const schema = v.object(proofFields(owner));
  const proof = reader(schema, "原链接完整音轨或视频指纹尚未核对")(value);
  demand(!owner.proof || sameJson(proof, owner.proof), "原链接完整音轨指纹已变化");
  return proof;
}

export type LinkProof = v.InferOutput<v.ObjectSchema<ReturnType<typeof proofFields>, undefined>>;

/** A link that is being read for one field of a tool. */
export interface LinkSource extends LinkContext {
  requestId: string;
  url: string;
  /** What the field held then; only while it still does may the words of the video take its place. */
  contentBefore: string | null;
  proof?: LinkProof;
}

export function readLinkSource(stored: unknown, context: LinkContext): LinkSource {
  const { teamId, profileId, purpose, consumer, templateId } = linkContext(context);
  const before = v.nullable(text(baselineLimit(profileId)));
  const { proof, ...source } = reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(profileId),
      purpose: v.literal(purpose),
      consumer: v.literal(consumer),
      templateId: v.optional(v.literal(templateId ?? 0)),
      requestId: uuid,
      url: v.pipe(
        v.string(),
        v.check((url) => normalizeLinkUrl(url) === url),
      ),
      contentBefore: purpose === "audio" ? v.null() : before,
      proof: v.optional(v.unknown()),
    }),
    "原链接回执范围或输入不同",
  )(stored);
  demand(source.templateId === templateId, "原链接回执范围或输入不同");
  return { ...source, ...(proof !== undefined && { proof: readLinkProof(proof, source) }) };
}

const states = ["processing", "awaiting_resume", "failed", "blocked", "cancelled"] as const;
/** Those that only a link has whose video is known, by what it is read for. */
const provenStates = {
  audio: ["save_pending", "ready", "removed"],
  text: ["prepared", "closed"],
} as const;

const proofNames = ["source", "duration", "bytes", "sha256"] as const;

/** What the service says of a link. */
export function readLinkSourceTask(reply: unknown, source: LinkSource) {
  const { teamId, profileId, purpose, requestId, url } = source;
  const task = reader(
    v.looseObject({
      teamId: v.literal(teamId),
      profileId: v.literal(profileId),
      purpose: v.literal(purpose),
      requestId: v.literal(requestId),
      url: v.literal(url),
      points: v.literal(0),
      bucket: v.literal("basic"),
      status: v.picklist([...states, ...provenStates.audio, ...provenStates.text]),
      message: text(500),
      file: v.optional(v.unknown()),
    }),
    "原链接处理回执身份不同",
  )(reply);
  const { status, message } = task;
  const hasProof = proofNames.some((name) => task[name] !== null);
  const proof = hasProof ? readLinkProof(task, source) : null;
  const isProven = proof !== null && v.is(v.picklist(provenStates[purpose]), status);
  demand(isProven || v.is(v.picklist(states), status), "原链接结果用途或完整音轨不同");
  if (status !== "ready") {
    demand(task.file === null, "原链接音频尚不可使用");
    return { status, message, proof, file: null };
  }
  const file = readCloudFile(task.file, teamId);
  const { kind, mime, size } = file;
  const isSound = kind === "file" && file.status === "ready" && mime === "audio/wav";
  demand(isSound && size === proof?.bytes, "原链接音频尚未完整归档");
  return { status, message, proof, file };
}

export type LinkSourceTask = RecordOf<typeof readLinkSourceTask>;

const otherQuote = "原链接文案报价与完整来源不同";

/** The price of the words of one video. */
export function readLinkQuote(reply: unknown, source: LinkSource) {
  const { teamId, profileId, purpose, requestId, url, proof } = source;
  demand(purpose === "text" && proof, otherQuote);
  const readPriced = (value: unknown) => {
    const named = v.object({
      requestId: v.literal(requestId),
      profileId: v.literal(profileId),
      url: v.literal(url),
    });
    return { ...reader(named, otherQuote)(value), ...readLinkProof(value, source) };
  };
  return reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(profileId),
      model: v.literal(linkAsrModel),
      source: readBy(readPriced),
      points: amount,
      bucket: v.literal("basic"),
      pricingVersion: v.pipe(text(200), v.minLength(1)),
      expiresAt: wholeNumber(1),
      quoteToken: v.pipe(text(16_000), v.minLength(1)),
    }),
    otherQuote,
  )(reply);
}

export type LinkQuote = RecordOf<typeof readLinkQuote>;

/** The local record of words that were agreed to be paid for. */
export const readLinkPaid = (stored: unknown, source: LinkSource) =>
  reader(
    v.object({
      requestId: uuid,
      quote: readBy((quote) => readLinkQuote(quote, source)),
      /** None when another phone has ordered them. */
      contentBefore: v.nullable(text(baselineLimit(source.profileId))),
      /** The service's own name for the task, once it has given one. */
      id: v.optional(uuid),
    }),
    "原链接识别回执身份不同",
  )(stored);

export type LinkPaid = RecordOf<typeof readLinkPaid>;

const otherResult = "原语音识别结果与已确认报价不同";

/** What became of words that were paid for. */
export function readLinkPaidResult(reply: unknown, source: LinkSource, paid: LinkPaid) {
  const { quote } = paid;
  const { source: priced, ...result } = reader(
    v.pipe(
      v.object({
        teamId: v.literal(source.teamId),
        profileId: v.literal(source.profileId),
        requestId: v.literal(paid.requestId),
        model: v.literal(linkAsrModel),
        points: v.literal(quote.points),
        bucket: v.literal(quote.bucket),
        source: v.unknown(),
        id: v.nullable(expectedId(paid.id)),
        status: v.picklist(["not_submitted", "unconfirmed", "completed", "failed", "cancelled"]),
        retryable: v.boolean(),
        content: text(100_000),
        message: text(500),
      }),
      v.check(({ id, status, retryable, content }) => {
        const isUnsent = status === "not_submitted" || status === "cancelled";
        const isDone = status === "completed";
        const hasText = isDone ? content.trim() !== "" : content === "";
        const isNamed = isDone ? id !== null : !isUnsent || id === null;
        return hasText && isNamed && (!retryable || status === "not_submitted");
      }),
    ),
    otherResult,
  )(reply);
  demand(sameJson(readLinkQuote({ ...quote, source: priced }, source), quote), otherResult);
  const { requestId, id, status, retryable, content, message } = result;
  return { requestId, id, status, retryable, content, message };
}

export type LinkPaidResult = RecordOf<typeof readLinkPaidResult>;

/** Whether nothing more will come of words that were paid for. */
export const isOver = (result?: LinkPaidResult) =>
  result !== undefined && ["completed", "failed", "cancelled"].includes(result.status);

/** All that the phone keeps of a link. */
export interface LinkState {
  source: LinkSource;
  paid?: LinkPaid;
}

const parts = reader(
  v.object({ source: v.unknown(), paid: v.optional(v.unknown()) }),
  "原链接回执范围或输入不同",
);

export function readLinkState(stored: unknown, context: LinkContext): LinkState {
  const { source: given, paid } = parts(stored);
  const source = readLinkSource(given, context);
  return { source, ...(paid !== undefined && { paid: readLinkPaid(paid, source) }) };
}

export function linkReceiptKey(accountId: string, context: LinkContext): string {
  const { teamId, profileId, purpose, consumer, templateId } = linkContext(context);
  demand(/^[\w-]{1,200}$/.test(accountId), "原链接账号范围无效");
  const template = templateId === undefined ? "" : `:template-${templateId}`;
  const place = [accountId, teamId, profileId, purpose, consumer].join(":");
  return `tarvo.mobile.link-extract.v1:${place}${template}`;
}
