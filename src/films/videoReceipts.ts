/*
 * Keeps the receipt of a paid film on the phone until it is cleared or left in history. The
 * methods queue under the scope's legacyKey, so all tools and templates of one account and team
 * share a queue. Inside it, locate finds the receipt together with the key that holds it, and
 * later writes or removals go to that key. On the way, readEntry moves a receipt from the legacy
 * key to its tool's key and has a marker written, so that this happens once.
 */
import * as v from "valibot";
import { createSerial } from "@/core/flow/serial";
import { demand, parseJson, reader, sameJson, uuid } from "@/core/records";
import { accountTexts } from "@/core/storage/accountStorage";
import { storeText } from "@/core/storage/storedRecord";
import {
  type FormReader,
  type OrderedForm,
  readableReceipt,
  readVideoReceipt,
  type VideoReceipt,
} from "./videoReceipt";
import type { VideoReceiptScope } from "./videoReceiptScope";
import { acceptVideoTask, type VideoTask } from "./videoTask";

const unsaved = "原视频回执保存未确认，未发起新调用";

/**
 * The text counts as removed only when a read gives null. An error from the removal is held back
 * and thrown only if the text is still there.
 */
async function removeText(key: string) {
  let failure: unknown = new Error("原视频回执清理尚未确认");
  await accountTexts.remove(key).catch((error: unknown) => {
    failure = error;
  });
  if ((await accountTexts.read(key)) !== null) throw failure;
}

const store = (key: string, receipt: VideoReceipt) =>
  storeText(key, JSON.stringify(receipt), unsaved);

/**
 * The key names the request but no tool, so one request has one marker; the scope it moved to is
 * written inside.
 */
const markerKey = ({ legacyKey }: VideoReceiptScope, { requestId }: VideoReceipt) =>
  `${legacyKey}:migrated-${requestId}`;
const readMarker = reader(
  v.object({ requestId: v.unknown(), key: v.unknown() }),
  "原视频迁移记录需核对，已保留原回执",
);

/** Whether the receipt has been moved before; it may have been cleared since. */
async function isMoved(scope: VideoReceiptScope, receipt: VideoReceipt): Promise<boolean> {
  const text = await accountTexts.read(markerKey(scope, receipt));
  if (text === null) return false;
  const marker = readMarker(parseJson(text));
  const isOurs = marker.requestId === receipt.requestId && marker.key === scope.key;
  demand(isOurs, "原视频迁移记录归属不一致");
  return true;
}

/**
 * The marker is stored before the old text goes. If the work stops in between, the next readEntry
 * finds both copies and calls this again. The old text is removed only if it is still the one that
 * was read, and a failed removal does no harm.
 */
async function finishMove(scope: VideoReceiptScope, receipt: VideoReceipt, oldText: string) {
  if (!(await isMoved(scope, receipt))) {
    const marker = JSON.stringify({ requestId: receipt.requestId, key: scope.key });
    await storeText(markerKey(scope, receipt), marker, unsaved);
  }
  // The marker keeps a copy that stays behind from coming back.
  if ((await accountTexts.read(scope.legacyKey)) === oldText)
    await removeText(scope.legacyKey).catch(() => {});
}

/**
 * The id is left out because remember adds it later: a copy from before that is still the same
 * order.
 */
const isSameOrder = (one: VideoReceipt, other: VideoReceipt) =>
  one.profileId === other.profileId &&
  one.requestId === other.requestId &&
  one.quoteToken === other.quoteToken;

/**
 * Templates of a tool share the list under the tool's key, such as one ending in
 * ":entry-302:history-origins".
 */
const historyOriginsKey = ({ key, entry }: VideoReceiptScope) =>
  `${entry?.key ?? key}:history-origins`;

const readOrigins = reader(v.record(uuid, uuid), "本机保存的旧视频记录编号无效");

/** The ids of films, by their requests, that were left before the service noted their tools. */
async function readHistoryOrigins(scope: VideoReceiptScope): Promise<Record<string, string>> {
  const text = await accountTexts.read(historyOriginsKey(scope));
  return text === null ? {} : readOrigins(parseJson(text));
}

async function rememberOrigin(scope: VideoReceiptScope, { requestId, id, ...task }: VideoTask) {
  // A task that names its entry tool can be matched to its page by that alone, and one without an
  // id has nothing to note.
  if (task.entryProfileId || !id) return;
  const origins = await readHistoryOrigins(scope);
  // Noting the same id twice is fine, which lets a failed leave be repeated; a second id for one
  // request is refused.
  demand((origins[requestId] ?? id) === id, "旧视频记录编号不一致");
  const text = JSON.stringify({ ...origins, [requestId]: id });
  await storeText(historyOriginsKey(scope), text, unsaved);
}

/** Receipts of one account and team are worked on one after another. */
const serial = createSerial();

/** The pending films of this phone, by the form of their tools. Every change is read back before it counts. */
export function createVideoReceiptStorage<Form extends OrderedForm>(readForm: FormReader<Form>) {
  // Without an entry the scope is the tool's own, which may hold a receipt of any template, so
  // only the tool is compared.
  function parse({ teamId, profileId, entry, templateId }: VideoReceiptScope, text: string) {
    const receipt = readVideoReceipt(text, teamId, readForm);
    demand(receipt.profileId === profileId, "视频回执与当前入口不一致");
    const isOfTemplate = !entry || receipt.form?.template?.id === templateId;
    demand(isOfTemplate, "视频回执与当前模板不一致");
    return receipt;
  }

  async function readEntry(scope: VideoReceiptScope): Promise<VideoReceipt<Form> | undefined> {
    const { key, legacyKey, teamId, profileId } = scope;
    const text = await accountTexts.read(key);
    const oldText = await accountTexts.read(legacyKey);
    // Read leniently, so that broken old text does not stop a tool that has a receipt of its own.
    const old = oldText === null ? undefined : readableReceipt(oldText, teamId, readForm);
    if (text !== null) {
      const receipt = parse(scope, text);
      // Both copies are present when an earlier move stopped halfway; this completes it.
      if (oldText !== null && old && isSameOrder(old, receipt))
        await finishMove(scope, receipt, oldText);
      return receipt;
    }
    if (oldText === null) return undefined;
    // An old receipt that makes no sense is in the way of the page without a tool only.
    if (!old && profileId === undefined) return readVideoReceipt(oldText, teamId, readForm);
    // Old receipts of another tool stay where they are. One that was moved before, while the
    // tool's key is now empty, has been cleared or left since and must not return.
    if (old?.profileId !== profileId || !old || (await isMoved(scope, old))) return undefined;
    // The receipt is stored before the marker. The other way round, a failed write would leave it
    // marked as moved and no longer found.
    await store(key, old);
    await finishMove(scope, old, oldText);
    return old;
  }

  // For template 5 of tool 302 the receipt may lie under ":entry-302:template-5" or, from earlier,
  // under ":entry-302". The key is returned with it, so that changes reach the copy that was
  // found.
  async function locate(scope: VideoReceiptScope) {
    const { entry, key, templateId } = scope;
    if (!entry) return { key, receipt: await readEntry(scope) };
    const old = await readEntry(entry);
    const text = await accountTexts.read(key);
    // A receipt of another template under the tool's key does not block this one.
    if (!old || old.form?.template?.id !== templateId)
      return { key, receipt: text === null ? undefined : parse(scope, text) };
    // With a receipt in both places there is no telling which one counts, so neither is chosen.
    demand(text === null, "当前模板有两份视频回执，请先从创作记录核对");
    return { key: entry.key, receipt: old };
  }

  return {
    read: (scope: VideoReceiptScope) =>
      serial(scope.legacyKey, async () => (await locate(scope)).receipt),

    /** Gives the receipt that is stored afterwards; another film's receipt is never replaced. */
    create: (scope: VideoReceiptScope, receipt: VideoReceipt<Form>) =>
      serial(scope.legacyKey, async () => {
        // The detour through JSON gives the receipt the shape that a later read will have, and
        // refuses a wrong tool or template before anything is stored.
        const fresh = parse(scope, JSON.stringify(receipt));
        const { key, receipt: stored } = await locate(scope);
        if (!stored) {
          await store(key, fresh);
          return fresh;
        }
        // The stored copy may have gained an id since, so ids are set aside. A repeated create
        // then returns the copy with its id.
        const isSame = sameJson({ ...stored, id: undefined }, { ...fresh, id: undefined });
        demand(isSame, "当前入口已有视频任务，请先核对原任务");
        return stored;
      }),

    /** Notes the id of the service's task. */
    remember: (scope: VideoReceiptScope, receipt: VideoReceipt, id?: string | null) =>
      serial(scope.legacyKey, async () => {
        const { key, receipt: stored } = await locate(scope);
        const isOurs = stored && isSameOrder(stored, receipt);
        demand(isOurs, "原视频回执已变化，请重新进入核对");
        // A missing id changes nothing, and the same id may come again; a different one is
        // refused.
        demand(!stored.id || !id || stored.id === id, "原视频提交返回了不同任务");
        const text = JSON.stringify({ ...stored, ...(id && { id }) });
        // The new text is read back through the checks before it is stored, so a bad id throws
        // while the old receipt is still intact.
        const known = readVideoReceipt(text, scope.teamId, readForm);
        await store(key, known);
        return known;
      }),

    clear: (scope: VideoReceiptScope, requestId: string) =>
      serial(scope.legacyKey, async () => {
        const { key, receipt } = await locate(scope);
        // Clearing twice is no error.
        if (!receipt) return;
        // Keeps a page with an outdated request from removing the receipt of a newer one.
        demand(receipt.requestId === requestId, "视频回执已经更新，请重新进入核对");
        await removeText(key);
      }),

    /** Leaves a film that is still being made, so that the next one may start. */
    leaveInHistory: (scope: VideoReceiptScope, task: VideoTask, beforeRemoval = async () => {}) =>
      serial(scope.legacyKey, async () => {
        const { key, receipt } = await locate(scope);
        const isUnderWay = task.status === "processing" || task.status === "unconfirmed";
        // Both sides need an id, and both need what was ordered, before they can be compared;
        // their templates have to agree as well.
        const isKnown =
          receipt?.id &&
          receipt.binding &&
          task.id &&
          task.input &&
          isUnderWay &&
          sameJson(task.template, receipt.form?.template);
        demand(receipt && isKnown, "请先核对已登记的原视频任务");
        // Called for its checks alone; the result is not used.
        acceptVideoTask(undefined, task, receipt);
        // The receipt goes last. If noting the origin or beforeRemoval fails, it is still in place
        // and the film can be left again.
        await rememberOrigin(scope, task);
        await beforeRemoval();
        await removeText(key);
      }),

    // It waits in the same queue, so it does not read while a film is being left.
    legacyHistory: (scope: VideoReceiptScope) =>
      serial(scope.legacyKey, () => readHistoryOrigins(scope)),
  };
}
