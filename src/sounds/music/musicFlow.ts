import * as v from "valibot";
import { demand, reader, sameJson } from "@/core/records";
import { formDrafts } from "@/core/storage/drafts";
import { operationReceipts } from "@/paid/operationReceipts";
import { createPaidTask } from "@/paid/paidTask";
import { savedWords } from "@/paid/saved/savedWords";
import { createTaskHistory } from "@/paid/taskHistory";
import { taskService } from "@/paid/taskService";
import { isFinal, isMoving, isSaved, readEvery, type TaskState } from "@/paid/taskStates";
import { type MusicForm, musicBody, readMusicForm } from "./musicForm";
import {
  acceptMusicRow,
  acceptMusicTask,
  readMusicQuote,
  readMusicReceipt,
  readMusicTask,
} from "./musicTask";
import { isOfSinger, orlimMusicCatalog } from "./musicTool";

export interface MusicScope {
  accountId: string;
  teamId: number;
  /** The tool: from a topic, from lyrics, or without words. */
  profileId: number;
  initialText?: string;
  /** What was begun from a template has a draft of its own. */
  templateId?: number;
}

const noun = "音乐";
const unsaved = "请先核对并保存完整原音乐";
const words = {
  ...savedWords(noun),
  draftUnsaved: "原音乐草稿保存待核对",
  notAgreed: "请重新核对并同意本次音乐报价",
  noReceipt: "没有可核对的原音乐回执",
};

const isDone = (task: TaskState) => isFinal(task) && isSaved(task);
const demandSaved = (_receipt: unknown, task?: TaskState) => demand(task && isDone(task), unsaved);

/** One piece of music at a time, from the wish for it to the file in the team's library. */
export function createMusicFlow({ accountId, teamId, profileId, ...start }: MusicScope) {
  const { initialText = "", templateId } = start;
  const owner = { teamId, profileId };
  const place = `${accountId}:${teamId}:${profileId}`;
  const readForm = readMusicForm(profileId);
  const template = templateId === undefined ? "" : `:template-${templateId}`;
  const drafts = formDrafts(`tarvo.mobile.music-form.v1:${place}${template}`, readForm);
  const receipts = operationReceipts(`tarvo.mobile.music-receipt.v1:${place}`, noun, (stored) =>
    readMusicReceipt(stored, owner),
  );
  const firstForm: MusicForm = { text: initialText.slice(0, 500), selected: {} };
  const service = taskService({
    accountId,
    teamId,
    path: "mobile/music",
    noun,
    deadline: 30_000,
  });
  const readTask = (record: unknown, requestId?: string) => readMusicTask(record, owner, requestId);

  const task = createPaidTask({
    noun,
    words,
    firstForm,
    readForm,
    edited: (form, change) => ({
      ...form,
      ...change,
      selected: { ...form.selected, ...change.selected },
    }),
    drafts,
    receipts,
    async quote(form) {
      const { value } = await service.quote({ body: musicBody(form, profileId) });
      return readMusicQuote(value, owner, form);
    },
    receipt: ({ requestId, quoteToken, plan: binding, points, bucket }, form) => ({
      ...owner,
      requestId,
      quoteToken,
      form,
      binding,
      points,
      bucket,
    }),
    submit: service.submit,
    query: service.query,
    readTask,
    acceptTask: acceptMusicTask,
    nextRead: readEvery(3000, isMoving),
    release: demandSaved,
  });

  /** The page goes on with its own draft: the music may have been begun on the page of a template. */
  const next = () =>
    task.leave(async (receipt, made) => {
      demandSaved(receipt, made);
      const { form = firstForm } = await drafts.read();
      await receipts.clear(receipt);
      return form;
    });

  const history = createTaskHistory(
    { ...task, next },
    { service, owner, readTask, acceptRow: acceptMusicRow, demandHidden },
  );

  /** What is still being made stays in the list. */
  async function hideHistory(requestIds: string[]) {
    const { rows } = history.history.getState();
    const chosen = rows.filter(({ requestId }) => requestIds.includes(requestId));
    if (chosen.every(isDone)) return history.hideHistory(requestIds);
    task.steps.setError(new Error("只能删除已完成核对的原音乐记录"));
    return false;
  }

  return {
    ...task,
    ...history,
    hideHistory,
    profileId,
    write: (text: string) => task.edit({ text }),
    /** A second tap on a style takes it back. */
    choose(categoryId: number, id: number) {
      const { selected } = task.store.getState().form;
      task.edit({ selected: { [categoryId]: selected[categoryId] === id ? null : id } });
    },
    /** Takes back what lyrics can't be sung with: all but the singer. */
    clearStyles() {
      const others =
        orlimMusicCatalog(profileId)?.filter((category) => !isOfSinger(category)) ?? [];
      const none = others.map(({ categoryId }) => [categoryId, null]);
      task.edit({ selected: Object.fromEntries(none) });
    },
    closeUnregistered: task.ask(({ requestId }) => service.cancel({ requestId, profileId })),
  };
}

export type MusicFlow = ReturnType<typeof createMusicFlow>;

/** The service names what it has hidden, in any order. */
function demandHidden(reply: unknown, requestIds: string[]) {
  const words = "音乐记录删除结果归属不同，请重新读取";
  const { hidden } = reader(v.object({ hidden: v.array(v.string()) }), words)(reply);
  demand(sameJson([...hidden].sort(), [...requestIds].sort()), words);
}
