import { createStore } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { cameToNothing, serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { readHistoryVideoTask } from "@/films/historyReaders";
import { requestVideo } from "@/films/videoRequests";
import { clipboard } from "@/platform/clipboard";
import { publicAddress, sendLink } from "@/platform/links";
import { randomUuid } from "@/platform/random";
import type { WorkRecord } from "../workRecords";
import {
  formOfIntent,
  formOfShare,
  isNewShareComplete,
  isUpdateComplete,
  newShareForm,
  type ShareForm,
  shareName,
} from "./shareForm";
import { workShareCalls } from "./workShareCalls";
import { workShareJournal } from "./workShareJournal";
import {
  type CreatedShare,
  type WorkShare,
  type WorkShareIntent,
  workShareURL,
} from "./workShareRecords";

export interface WorkShareScope {
  accountId: string;
  teamId: number;
  /** The work to share; without one the screen shows the team's links. */
  work?: WorkRecord;
  /** The list of works is no longer as it was read. */
  onChanged?(): void;
}

interface ShareState extends OperationState<WorkShareIntent, WorkShare> {
  view: "form" | "history" | "detail";
  /** The settings of the shown link are being edited. */
  isEditing: boolean;
  form: ShareForm;
  /** The link that is shown. */
  share?: WorkShare;
  /** Nobody knows whether the last change of settings has arrived. */
  isInDoubt: boolean;
  /** The film is on its way to the team's library, or there. */
  isSaving: boolean;
  isSaved: boolean;
  notice: string;
}

const unopenable = "分享已过期、撤销或没有可用成片，请核对当前记录";

/** Makes links that show works to others, changes them and withdraws them. */
export function createWorkShareFlow({ accountId, teamId, work, onChanged }: WorkShareScope) {
  const steps = createSteps("原分享结果待核对");
  const store = createStore<ShareState>(() => ({
    view: work ? "form" : "history",
    isEditing: false,
    form: newShareForm(work),
    isReady: false,
    isInDoubt: false,
    isSaving: false,
    isSaved: false,
    notice: "",
  }));
  const { getState, setState } = store;
  const calls = workShareCalls(accountId, teamId);
  let isOpen = false;
  let last: WorkShare | undefined;

  const run = (step: () => Promise<unknown>) =>
    steps.run(() => {
      setState({ notice: "" });
      return step();
    });
  const edit = (change: Partial<ShareForm>) =>
    setState(({ form }) => ({ form: { ...form, ...change } }));

  /** An answer that was overtaken by a newer one changes nothing. */
  const isLate = (share: WorkShare) =>
    share.state === "created" &&
    last !== undefined &&
    "id" in last &&
    last.id === share.id &&
    (last.state === "revoked" || last.version > share.version);

  function show(share: WorkShare) {
    if (!isOpen || isLate(share)) return;
    last = share;
    setState({ share, view: "detail", isEditing: false, isInDoubt: false });
  }

  const making = createJournaledOperation(store, {
    record: workShareJournal(accountId, teamId),
    words: {
      other: "请先核对原分享操作，未创建另一份分享",
      changed: "原分享操作已变化，请重新打开核对",
    },
    query: ({ requestId }) => calls.query(requestId),
    isOver: ({ state }) => state !== "not_found",
    show,
    isOpen: () => isOpen,
  });

  const list = createPagedList({ idOf: ({ id }: CreatedShare) => id, read: calls.list });

  async function loadList() {
    await list.load();
    setState({ view: "history", share: undefined });
  }

  async function restore() {
    const notice = await making.restore();
    const { pending } = getState();
    if (!isOpen) return;
    if (pending) {
      // The wish may be for another work than the one at hand.
      if (work && pending.workIds.includes(work.id)) edit(formOfIntent(pending));
      setState({ view: "detail" });
      await making.ask();
    } else if (!work) await loadList();
    if (notice) setState({ notice });
  }

  async function createShare() {
    const { form, isReady } = getState();
    const { allowDownload, validDays, hasPassword } = form;
    const isComplete = isReady && work && isNewShareComplete(form) && validDays !== "keep";
    demand(isComplete, "请核对分享名称、有效期和访问密码");
    const intent: WorkShareIntent = {
      version: 1,
      teamId,
      requestId: randomUuid(),
      workIds: [work.id],
      name: shareName(form.name),
      allowDownload,
      validDays,
      hasPassword,
    };
    const send = (pending: WorkShareIntent) => {
      setState({ pending, share: undefined, view: "detail" });
      edit({ pin: "" });
      return calls.create(pending, hasPassword ? form.pin : "");
    };
    await making.send(intent, send).catch((error: unknown) => {
      if (cameToNothing(error)) setState({ view: "form" });
      throw error;
    });
    onChanged?.();
  }

  const createdShare = () => {
    const { share } = getState();
    return share?.state === "created" ? share : undefined;
  };

  async function readAgain(): Promise<WorkShare | undefined> {
    const { share } = getState();
    if (!share || !("id" in share)) return undefined;
    const fresh = await calls.read(share.id);
    show(fresh);
    return fresh;
  }

  async function saveSettings() {
    const { form, isInDoubt } = getState();
    const share = createdShare();
    demand(share && !isInDoubt && isUpdateComplete(form), "请先核对原分享设置");
    const { allowDownload, validDays, pinAction, pin } = form;
    const settings = { name: shareName(form.name), allowDownload, validDays, pinAction };
    try {
      show(await calls.update(share, { ...settings, ...(pinAction === "set" && { pin }) }));
      edit({ pin: "" });
    } catch (error) {
      setState({ isInDoubt: true });
      throw error;
    }
  }

  function startEditing() {
    const share = createdShare();
    if (!share) return;
    steps.clearError();
    setState({ isEditing: true, isInDoubt: false, notice: "", form: formOfShare(share) });
  }

  async function revoke() {
    const share = createdShare();
    if (!share) return;
    try {
      show(await calls.revoke(share));
      onChanged?.();
    } catch (error) {
      setState({ notice: "撤销结果未确认，请核对原分享状态。" });
      throw error;
    }
  }

  /** The link, if it opens at this moment. */
  async function openLink(): Promise<{ name: string; url: string } | undefined> {
    if (!createdShare()) return undefined;
    const share = await readAgain();
    const isLive =
      share?.state === "created" &&
      !share.expired &&
      (share.expiresAt === 0 || share.expiresAt > serviceNow()) &&
      share.videoCount > 0;
    demand(isLive, unopenable);
    return { name: share.name, url: workShareURL(share) };
  }

  async function copy() {
    const link = await openLink();
    if (!link) return;
    const isCopied = await clipboard.write(publicAddress(link.url)).catch(() => false);
    demand(isCopied, "无法复制链接，请重试或使用系统分享。");
    setState({ notice: "分享链接已复制。" });
  }

  async function send() {
    const link = await openLink();
    if (!link) return;
    const isSent = await sendLink(link.name, link.url).catch(() => {
      throw new Error("当前设备无法打开系统分享面板，可复制链接后发送。");
    });
    const notice = isSent ? "已打开系统分享面板，发送结果以所选应用为准。" : "已取消系统分享。";
    setState({ notice });
  }

  /** Only files of the team are shared: a film that isn't one yet is copied first. */
  async function saveFilm() {
    if (work?.source !== "cloud-generation") return;
    const path = `mobile/video/tasks/${work.id}`;
    const { value } = getState().isSaving
      ? await requestVideo(accountId, `${path}?teamId=${teamId}`)
      : await requestVideo(accountId, `${path}/archive`, { teamId });
    const { id, archive } = readHistoryVideoTask(value, teamId);
    demand(id === work.id, "原视频任务编号不一致");
    if (!isOpen) return;
    const isSaved = archive?.status === "ready" && archive.file !== undefined;
    const notice = isSaved
      ? "原视频已保存，可配置分享。"
      : archive?.message || "原视频正在保存，请稍后核对。";
    setState({ isSaving: true, isSaved, notice });
    if (isSaved) onChanged?.();
  }

  return {
    store,
    steps,
    list: list.store,
    edit,
    async open() {
      isOpen = true;
      await run(restore);
      // The journal is asked again before a link is made.
      setState({ isReady: true });
    },
    close() {
      isOpen = false;
    },
    create: () => run(createShare),
    stop: () => run(() => making.tell(({ requestId }) => calls.stop(requestId))),
    /** What became of the link that is shown or pending. */
    check: () => run(() => (getState().pending ? making.ask() : readAgain())),
    view: ({ id }: CreatedShare) => run(async () => show(await calls.read(id))),
    loadList: () => run(loadList),
    moreShares: () => run(list.more),
    startEditing,
    checkSettings: () =>
      run(async () => {
        await readAgain();
        startEditing();
      }),
    saveSettings: () => run(saveSettings),
    revoke: () => run(revoke),
    copy: () => run(copy),
    send: () => run(send),
    saveFilm: () => run(saveFilm),
    /** After a link that was not made or was withdrawn: another one for the same work. */
    startAnew() {
      setState({ view: "form", share: undefined });
      edit({ consent: false, pin: "" });
    },
    /** One step back; false when that leads out of the screen. */
    goBack(): boolean {
      const { isEditing, view, pending } = getState();
      if (isEditing) {
        setState({ isEditing: false });
        edit({ pin: "" });
        return true;
      }
      const isFromList = view === "detail" && !pending && !work;
      if (!isFromList || steps.state.getState().busy) return false;
      run(loadList);
      return true;
    },
  };
}

export type WorkShareFlow = ReturnType<typeof createWorkShareFlow>;
