/*
 * Turns replies about voices and speeches, and receipts stored on the phone, into checked records,
 * refusing what doesn't fit the team, the request or the form at hand. Along a request's life, a
 * quote is read against the ids that were asked with, a stored receipt against its own form, and a
 * result against its status. Both kinds of result pass through `readState` first and then take
 * their further fields from the same raw reply. `sameVoiceTask` weighs a new result against the
 * known one. No state is kept here.
 */
import * as v from "valibot";
import {
  amount,
  demand,
  expectedId,
  type Reader,
  type RecordOf,
  readBy,
  reader,
  text,
  uuid,
} from "@/core/records";
import { receiptFields, receiptReader, refusing, taskId } from "@/paid/receiptReader";
import { publicVoice } from "./teamVoices";
import { nameDraft, positive, voiceLabel } from "./voiceFields";
import {
  type AvatarScript,
  readCloneForm,
  readSpeechForm,
  type SpeechForm,
  voiceFile,
} from "./voiceForms";

interface Asked {
  teamId: number;
  requestId: string;
}

const longestToken = { clone: 4000, speech: 16_000 };
const token = (kind: keyof typeof longestToken) => v.pipe(text(longestToken[kind]), v.minLength(1));

/**
 * The schema is built anew for each call, because the literals pin the reply to this team and this
 * request. `measure` adds what differs between the two kinds.
 */
const voiceQuote = <Measure extends v.ObjectEntries>(
  { teamId, requestId }: Asked,
  kind: keyof typeof longestToken,
  measure: Measure,
) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      requestId: v.pipe(uuid, v.literal(requestId)),
      quoteToken: token(kind),
      points: amount,
      bucket: v.literal("basic"),
      expiresAt: positive,
      ...measure,
    }),
    "声音报价与当前配置不一致",
  );

/** The price of a voice, with the length of its sample in seconds. */
export const readCloneQuote = (reply: unknown, asked: Asked) =>
  voiceQuote(asked, "clone", {
    duration: v.pipe(v.number(), v.minValue(10), v.maxValue(60.05)),
  })(reply);

/** The price of a speech of so many characters. */
export const readSpeechQuote = (reply: unknown, asked: Asked, characters: number) =>
  voiceQuote(asked, "speech", {
    characters: v.pipe(v.number(), v.minValue(1), v.maxValue(600), v.literal(characters)),
  })(reply);

const otherReceipt = "原声音提交回执无效，已暂停新提交";
/**
 * The kind picks the same token limit as in the quote, so a token that was accepted there passes
 * this check again when the receipt is read back.
 */
const storedFields = (teamId: number, kind: keyof typeof longestToken) => ({
  ...receiptFields(teamId),
  quoteToken: token(kind),
  id: taskId,
});

/** What the phone keeps of a voice that is being made. */
export function readCloneReceipt(stored: string, teamId: number) {
  const fields = {
    ...storedFields(teamId, "clone"),
    name: refusing(voiceLabel(20), "原声音名称记录无效"),
    form: v.optional(readBy((form) => readCloneForm(form, teamId))),
  };
  const receipt = receiptReader(fields, otherReceipt)(stored);
  const { name, form } = receipt;
  // A receipt without a form passes. With one, the sample and the consent must be there, and the
  // names must agree once the form's is trimmed: " Alto " in the form fits "Alto" in the receipt.
  const isSame = !form || (form.sample && form.authorized && form.name.trim() === name);
  demand(isSame, "原声音回执与配置不一致");
  return receipt;
}

/** The same of a speech. */
export function readSpeechReceipt(
  stored: string,
  teamId: number,
  readForm: Reader<AvatarScript> = readSpeechForm,
) {
  const fields = {
    ...storedFields(teamId, "speech"),
    voiceName: refusing(voiceLabel(20), "原配音音色名称无效"),
    form: v.optional(readBy(readForm)),
  };
  const receipt = receiptReader(fields, otherReceipt)(stored);
  // `readForm` may be the caller's own, so its result is checked here again for a voice and a
  // text.
  demand(!receipt.form || isWhole(receipt.form), "原配音回执与配置不一致");
  return receipt;
}

export type SpeechReceipt = RecordOf<typeof readSpeechReceipt>;

const isWhole = ({ voiceId, text }: { voiceId: string; text: string }) =>
  voiceId !== "" && text.trim() !== "";

/** What has no task at the service: it never came, or it was closed before it began. */
export const unsentStates = ["not_submitted", "cancelled"];

/**
 * The final check ties the id to the status: "not_submitted" and "cancelled" must come without an
 * id, and the other statuses must have one. So "ready" without an id is refused, and so is
 * "cancelled" with one.
 */
const readState = <Status extends string>(
  reply: unknown,
  { teamId, requestId }: { teamId: number; requestId?: string },
  statuses: readonly Status[],
) =>
  reader(
    v.pipe(
      v.object({
        teamId: v.literal(teamId),
        requestId: expectedId(requestId),
        status: v.picklist(statuses),
        id: v.optional(uuid),
        createdAt: v.optional(positive),
      }),
      v.check(({ status, id }) => unsentStates.includes(status) === (id === undefined)),
    ),
    "声音结果不属于原账号、团队或提交",
  )(reply);

/** How the making of a voice stands. */
export function cloneResult(reply: unknown, teamId: number, requestId?: string) {
  const state = readState(reply, { teamId, requestId }, [
    "ready",
    "processing",
    "failed",
    "unconfirmed",
    "not_submitted",
    "cancelled",
    "removed",
  ]);
  // Taken from the raw reply, since `readState` doesn't list `voice` and an object schema drops
  // the keys it doesn't list.
  const made = v.object({ voice: v.optional(readBy((voice) => publicVoice(voice, teamId))) });
  const { voice } = v.parse(made, reply);
  const isReady = state.status === "ready";
  // Holds both ways: "ready" without a voice is refused, and so is "processing" with one.
  demand(isReady === (voice !== undefined), "音色尚未审核可用，不能接受团队音色");
  const isClosed = state.status === "cancelled";
  // A closed request may carry an unfinished order, so its name and language are read as drafts
  // and a `fileId` of 0 is accepted.
  const name = v.optional(isClosed ? nameDraft(20) : voiceLabel(20));
  const order = v.object({
    name,
    language: name,
    fileId: v.optional(isClosed ? v.pipe(v.number(), v.safeInteger(), v.minValue(0)) : positive),
  });
  return { ...state, ...(voice && { voice }), ...reader(order, "声音创建配置回执无效")(reply) };
}

export type CloneResult = RecordOf<typeof cloneResult>;

const readSound = reader(
  v.object({
    duration: v.optional(v.pipe(v.number(), v.gtValue(0), v.maxValue(600))),
    file: v.optional(v.unknown()),
  }),
  "配音结果缺少有效音频回执",
);

const readVoiceName = reader(
  v.object({ voiceName: v.optional(voiceLabel(20)) }),
  "配音音色名称无效",
);

/** How a speech stands. */
export function speechResult(reply: unknown, teamId: number, requestId?: string) {
  const state = readState(reply, { teamId, requestId }, [
    "ready",
    "save_pending",
    "failed",
    "unconfirmed",
    "not_submitted",
    "cancelled",
    "removed",
  ]);
  const { status } = state;
  const { duration, file } = readSound(reply);
  const isHeard = (status === "ready") === (file !== undefined);
  // A file must come with "ready" and with no other status. "save_pending" needs a duration
  // instead, while "ready" may lack one. Testing the duration for truth is enough, as `readSound`
  // has already refused 0.
  demand(isHeard && (status !== "save_pending" || duration), "配音结果缺少有效音频回执");
  return {
    ...state,
    ...readSpoken(reply),
    ...readVoiceName(reply),
    ...(duration && { duration }),
    ...(file !== undefined && { file: voiceFile(file, teamId, "speech") }),
  };
}

export type SpeechResult = RecordOf<typeof speechResult>;

const spoken = v.object({
  voiceId: v.optional(v.unknown()),
  text: v.optional(v.unknown()),
  language: v.optional(v.unknown()),
});

/** All that was ordered, or nothing of it. */
function readSpoken(reply: unknown): Partial<SpeechForm> {
  // Null counts as told, because it differs from undefined. One told part is enough to have the
  // whole form read and demanded.
  const isTold = Object.values(v.parse(spoken, reply)).some((part) => part !== undefined);
  if (!isTold) return {};
  const form = readSpeechForm(reply);
  demand(isWhole(form), "原配音内容回执无效");
  return form;
}

interface VoiceTask {
  requestId: string;
  status: string;
  id?: string;
}

const otherVoiceTask = "原声音提交返回了不同任务";

/** The reading to keep: what has failed or was closed stays so, and a task never becomes another one. */
export function sameVoiceTask<Task extends VoiceTask>(known: Task | undefined, fresh: Task): Task {
  if (known?.requestId !== fresh.requestId) return fresh;
  // A known id must come back unchanged; a fresh reading without it is refused too. While no id is
  // known, one may still appear, except after "cancelled".
  const isSame = known.id ? known.id === fresh.id : !(known.status === "cancelled" && fresh.id);
  demand(isSame, otherVoiceTask);
  const isOver = known.status === "failed" || known.status === "cancelled";
  // Known "failed" and fresh "ready" gives the known task back, but "failed" followed by "failed"
  // takes the fresh one with its newer fields.
  return isOver && fresh.status !== known.status ? known : fresh;
}
