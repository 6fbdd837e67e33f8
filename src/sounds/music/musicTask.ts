import * as v from "valibot";
import {
  amount,
  demand,
  quoteToken,
  type RecordOf,
  readBy,
  reader,
  sameJson,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { readyFile } from "@/paid/archives";
import { ownerFields, receiptReader, taskId } from "@/paid/receiptReader";
import { isOfReceipt, newest, taskFields } from "@/paid/taskStates";
import { type MusicForm, musicBody, readMusicForm } from "./musicForm";
import { readMusicPlan } from "./musicPlan";

/** Whose music it is, and the tool that makes it. */
interface MusicOwner {
  teamId: number;
  profileId: number;
}

const price = { points: amount, bucket: v.literal("basic") };

/** The price of exactly this form, which is the most that it can cost. */
export function readMusicQuote(reply: unknown, { teamId, profileId }: MusicOwner, form: MusicForm) {
  const words = "音乐报价与当前原文或风格不同";
  const quote = reader(
    v.object({
      teamId: v.literal(teamId),
      plan: readBy(readMusicPlan(profileId)),
      ...price,
      pricingVersion: v.pipe(text(300), v.minLength(1)),
      expiresAt: wholeNumber(1),
      quoteToken,
    }),
    words,
  )(reply);
  demand(sameJson(quote.plan.original, musicBody(form, profileId)), words);
  return quote;
}

/** The local record of music that was agreed to. */
export function readMusicReceipt(stored: string, owner: MusicOwner) {
  const { profileId } = owner;
  const words = "原音乐付费回执与当前入口、原文或风格不同";
  const receipt = receiptReader(
    {
      ...ownerFields(owner),
      requestId: uuid,
      id: taskId,
      quoteToken,
      form: readBy(readMusicForm(profileId)),
      binding: readBy(readMusicPlan(profileId)),
      ...price,
    },
    words,
  )(stored);
  demand(sameJson(receipt.binding.original, musicBody(receipt.form, profileId)), words);
  return receipt;
}

export type MusicReceipt = RecordOf<typeof readMusicReceipt>;

const readLedger = reader(
  v.object({
    bucket: v.literal("basic"),
    /** Still held back. */
    reserved: amount,
    settled: amount,
    refunded: amount,
    review: v.boolean(),
  }),
  "原音乐算力回执无效",
);

const readMeasures = reader(
  v.object({ durationMs: wholeNumber(100, 600_100), sha256 }),
  "完整音乐时长或摘要无效",
);
const readArchiveStatus = reader(
  v.object({ status: v.picklist(["pending", "ready", "removed"]) }),
  "原音乐归档状态无效",
);
const readFile = (teamId: number) =>
  reader(
    v.object({ file: readyFile(teamId, ["audio/mpeg"], 32 * 1024 * 1024) }),
    "完整音乐素材不可读取",
  );

/** The finished piece in the team's library. The service saves it by itself. */
const readArchive = (teamId: number) => (value: unknown) => {
  const { status } = readArchiveStatus(value);
  return {
    status,
    canRetry: false,
    ...(status !== "removed" && readMeasures(value)),
    ...(status === "ready" && readFile(teamId)(value)),
  };
};

/** What has become of a piece of music. */
export function readMusicTask(reply: unknown, owner: MusicOwner, requestId?: string) {
  const { teamId, profileId } = owner;
  const { message, ...task } = reader(
    v.pipe(
      v.object({
        ...taskFields(teamId, requestId),
        ...ownerFields(owner),
        createdAt: wholeNumber(),
        message: text(2000),
      }),
      v.check(({ canCancel, notSubmitted }) => notSubmitted || !canCancel),
    ),
    "原音乐任务的归属或状态无效",
  )(reply);
  demand(isHandedOn(task), "音乐受理状态与原编号不一致");
  const { creditLedger, ...parts } = v.parse(looseParts, reply);
  const order = readOrder(parts, profileId);
  demand(order || task.status === "cancelled", "音乐任务缺少原确认内容");
  const ledger = readLedger(creditLedger);
  const spent = ledger.reserved + ledger.settled + ledger.refunded;
  demand(!order || spent <= order.points + 0.001, "原音乐算力回执无效");
  const archive = parts.archive === undefined ? undefined : readArchive(teamId)(parts.archive);
  const isCompleted = task.status === "completed";
  demand(isCompleted || !archive, "原音乐归档状态无效");
  demand(archive || !isCompleted, "音乐完成任务缺少完整音频归档");
  const isReady = archive?.status === "ready";
  return {
    ...task,
    message: isReady ? "" : message,
    /** What there is to say of a finished piece: of a song that was written for the user, its words. */
    words: isReady ? message : "",
    ...order,
    ...(archive && { archive }),
    creditLedger: ledger,
  };
}

export type MusicTask = RecordOf<typeof readMusicTask>;

const looseParts = v.object({
  plan: v.optional(v.unknown()),
  points: v.optional(v.unknown()),
  bucket: v.optional(v.unknown()),
  archive: v.optional(v.unknown()),
  creditLedger: v.optional(v.unknown()),
});

function readOrder(parts: v.InferOutput<typeof looseParts>, profileId: number) {
  if (parts.plan === undefined) return undefined;
  const order = v.object({ plan: readBy(readMusicPlan(profileId)), ...price });
  return reader(order, "音乐任务缺少原确认内容")(parts);
}

interface Handing {
  id: string | null;
  status: string;
  notSubmitted: boolean;
}

/** Whether a task has an id if, and only if, somebody works on it. One that failed may have either. */
function isHandedOn({ id, status, notSubmitted }: Handing): boolean {
  if (status === "failed") return id !== null || notSubmitted;
  const isWaiting = status === "preparing" || status === "cancelled";
  return isWaiting ? id === null && notSubmitted : id !== null && !notSubmitted;
}

/** Refuses a reading that isn't of what was agreed to, and keeps one that later ones step back from. */
export function acceptMusicTask(
  known: MusicTask | undefined,
  fresh: MusicTask,
  receipt: MusicReceipt,
): MusicTask {
  const { binding, points } = receipt;
  const isSame =
    isOfReceipt(fresh, receipt) &&
    (!fresh.plan || (sameJson(fresh.plan, binding) && fresh.points === points));
  demand(isSame, "原音乐任务与付费回执不同");
  return newestMusic(known, fresh, "原音乐任务编号发生变化");
}

/** The same for one of the earlier pieces. */
export function acceptMusicRow(known: MusicTask, fresh: MusicTask): MusicTask {
  const otherPiece = "原音乐记录编号或内容已变化";
  demand(sameJson(known.plan, fresh.plan), otherPiece);
  return newestMusic(known, fresh, otherPiece);
}

/** What is in the library isn't saved again. */
function newestMusic(known: MusicTask | undefined, fresh: MusicTask, otherPiece: string) {
  const next = newest(known, fresh, otherPiece);
  const isSavedAgain = known?.archive?.status === "ready" && next.archive?.status === "pending";
  return isSavedAgain ? known : next;
}
