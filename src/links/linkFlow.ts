import * as v from "valibot";
import { poll } from "@/core/flow/poll";
import { demand, reader } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { onForegroundChange } from "@/platform/foreground";
import { randomUuid } from "@/platform/random";
import { isStoryLinkProfile, type LinkContext, linkTextLimit } from "./linkContext";
import { createLinkDesk, nothingKnown } from "./linkDesk";
import { isOver, normalizeLinkUrl, readLinkSource } from "./linkRecords";
import { createLinkWords } from "./linkWords";

/** The field that the words of a video are for. */
export interface LinkField {
  content(): string;
  /** Puts the words in if the field holds what it held before, or them already; gives whether it did. */
  apply(words: string, before: string): Promise<boolean>;
}

const pause = 1500;

/** From the link of a video to its sound, or for a price to its words. One link at a time for each field. */
export function createLinkFlow(accountId: string, context: LinkContext, field?: LinkField) {
  const desk = createLinkDesk(accountId, context);
  const { calls, stored, store, steps, held, acceptTask, querySource } = desk;
  const words = createLinkWords(desk);
  const { profileId, purpose } = context;
  let stop = () => {};

  /** Gives what to tell the user when the stored link can't be read. */
  async function restore(): Promise<string> {
    const { record: link, notice } = await stored.loadLinkState();
    const isSame = link?.source.requestId === store.getState().link?.source.requestId;
    store.setState({ link, ...(!isSame && nothingKnown) });
    return notice;
  }

  async function open() {
    const stopPolling = poll([store, steps.state], delay, () => steps.run(query, true));
    const stopListening = onForegroundChange((isActive) => store.setState({ isActive }));
    stop = () => {
      stopPolling();
      stopListening();
    };
    let notice = "";
    await steps.run(async () => {
      notice = await restore();
      await query();
    }, true);
    store.setState({ ready: true });
    if (notice) steps.setError(new Error(notice));
  }

  /** When to ask again by itself: while something goes on that the user looks at. */
  function delay(): number | undefined {
    const { ready, isOpen, isActive, link, task, result, ...missing } = store.getState();
    if (!ready || !isOpen || !isActive || !link || steps.state.getState().busy) return undefined;
    const isUnderway =
      task?.status === "processing" ||
      result?.status === "unconfirmed" ||
      (link.paid && !result && !missing.isPaidMissing) ||
      (!task && !missing.isSourceMissing);
    return isUnderway ? pause : undefined;
  }

  /** Asks how the link stands, and for the price of its words once there is one. */
  async function query() {
    if (!store.getState().link) return;
    await querySource();
    if (held().paid) return words.query();
    const { task, quote } = store.getState();
    const isKnown = task?.status === "prepared" || task?.status === "closed";
    if (!isKnown || (await words.find())) return;
    if (task.status === "prepared" && !quote) await words.getQuote();
  }

  /**
   * Reads a link, or shows the one that is still being read. Succeeds once it is stored: what goes wrong
   * after that is told where it is shown.
   */
  async function begin(link: string): Promise<true> {
    await steps.run(async () => {
      await restore();
      if (store.getState().link) {
        store.setState({ isOpen: true });
        return query();
      }
      const given = {
        ...context,
        requestId: randomUuid(),
        url: normalizeLinkUrl(link),
        contentBefore: purpose === "text" ? (field?.content() ?? "") : null,
      };
      const source = readLinkSource(given, context);
      if (isStoryLinkProfile(profileId)) demandOffered((await calls.options()).value, profileId);
      store.setState({ ...nothingKnown, link: await stored.beginLinkState(source), isOpen: true });
      await sendSource();
    });
    if (store.getState().link) return true;
    const { error } = steps.state.getState();
    steps.clearError();
    throw new Error(error || "原链接回执尚未保存");
  }

  /** Shows the link that is still being read: it comes before another. False where there is none. */
  function showPending(): boolean {
    if (!store.getState().link) return false;
    store.setState({ isOpen: true });
    return true;
  }

  async function sendSource() {
    const { source } = held("原链接回执尚未保存");
    await acceptTask((await calls.submitSource(source)).value);
    await query();
  }

  async function cancel() {
    if (!store.getState().link) return;
    await query();
    const { source, paid } = held();
    if (paid) await words.cancel(paid);
    else {
      demand(!(await words.find()), "已找回原识别任务，请先核对结果");
      await acceptTask((await calls.cancelSource(source)).value);
    }
    store.setState({ quote: undefined, consent: false });
  }

  /** Lets go of a link that has come to its end; the service then forgets its sound. */
  async function finish() {
    if (held().paid) {
      await query();
      demand(isOver(store.getState().result), "原识别结果仍待核对，未清除付费回执");
    } else demand(!(await words.find()), "已找回原识别请求，请先核对原结果");
    const status = store.getState().task?.status;
    if (status !== "ready" && status !== "cancelled") await calls.cancelSource(held().source);
    await forget();
  }

  async function forget() {
    await stored.clearLinkState(held());
    store.setState({ ...nothingKnown, link: undefined, isOpen: false });
  }

  async function takeAudio(select: (file: CloudFile) => unknown) {
    const { task } = store.getState();
    demand(task?.file, "原链接完整音频尚未归档");
    await select(task.file);
    await forget();
  }

  async function takeText() {
    const { result, link } = store.getState();
    const paid = link?.paid;
    demand(paid && result?.status === "completed" && field, "原完整文案尚未准备好");
    const { contentBefore } = paid;
    demand(contentBefore !== null, "原输入基线缺失，保留当前文字；可复制完整结果后粘贴");
    const isFitting = result.content.length <= linkTextLimit(profileId);
    demand(isFitting, "提取全文超过原页字数上限，未截断；可复制完整结果后编辑");
    const isFilled = await field.apply(result.content, contentBefore);
    demand(isFilled, "原文字已被手动修改，保留当前内容；可复制完整结果");
    await forget();
  }

  /** Whether the field would take the words as it is now. */
  function canApply(): boolean {
    const { link, result } = store.getState();
    const before = link?.paid?.contentBefore;
    if (!field || typeof before !== "string" || result?.status !== "completed") return false;
    const isFitting = result.content.length <= linkTextLimit(profileId);
    return isFitting && [before, result.content].includes(field.content());
  }

  const step = (run: () => Promise<unknown>) => () => steps.run(run);

  return {
    accountId,
    context,
    store,
    steps,
    open,
    close: () => stop(),
    canApply,
    begin,
    showPending,
    setConsent: (consent: boolean) => store.setState({ consent }),
    closeSheet: () => store.setState({ isOpen: false }),
    query: step(query),
    resumeSource: step(sendSource),
    confirm: step(async () => {
      // A receipt whose writing seemed to fail may be there all the same.
      await restore();
      await words.confirm();
    }),
    resumePaid: step(words.submit),
    getQuote: step(words.getQuote),
    cancel: step(cancel),
    finish: step(finish),
    takeAudio: (select: (file: CloudFile) => unknown) => steps.run(() => takeAudio(select)),
    takeText: step(takeText),
  };
}

export type LinkExtractionFlow = ReturnType<typeof createLinkFlow>;

/** Refuses, with the reason, where the words of a video can't be had for a story. */
function demandOffered(reply: unknown, profileId: number) {
  const offered = v.object({
    profiles: v.pipe(
      v.array(v.number()),
      v.check((profiles) => profiles.includes(profileId)),
    ),
    ready: v.boolean(),
  });
  const { ready } = reader(offered, "当前账号服务版本尚未开通故事文案提取")(reply);
  demand(ready, "团队的语音识别服务暂不可用");
}
