/*
 * Runs the cloning of a voice for one team: choosing a sample, filling in a form, agreeing to a
 * quote and following the order to its end. The shared request does the work, and createCloneFlow
 * gives it the rules of this tool: how a form is read, when it is whole, and what goes into the
 * order and the receipt. The team's voices sit in a store of their own, filled from the service by
 * listVoices. Account and team are fixed when the flow is made, so another team needs another
 * flow.
 */
import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { isFinal } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { cloneOptions, readTeamVoices, type TeamVoice } from "../records/teamVoices";
import { typedName } from "../records/voiceFields";
import { type CloneForm, readCloneForm, voiceFile } from "../records/voiceForms";
import { cloneResult, readCloneQuote, readCloneReceipt } from "../records/voiceRequests";
import { createVoiceRecords } from "../request/voiceRecords";
import { createVoiceRequest } from "../request/voiceRequest";
import { voiceService } from "../request/voiceService";

interface CloneScope {
  accountId: string;
  teamId: number;
}

const noun = "声音";
const words = {
  failed: "声音操作结果待核对",
  draftUnsaved: "声音配置保存失败，请保留当前页面后重试",
  notAgreed: "请核对并同意本次声音报价",
  unfinished: "请先核对原创建的最终结果",
  optionsUnread: "声音配置暂时不可用，仍可查询原创建结果",
};

/**
 * With no sample and no consent this form can't pass complete, so it serves both as the first form
 * and as the one after a finished order.
 */
const blank: CloneForm = { name: "", language: "中文", authorized: false, sample: null };

/** Clones a voice for the team from a recording in its library, and looks after the team's voices. */
export function createCloneFlow({ accountId, teamId }: CloneScope) {
  const service = voiceService({ accountId, teamId, path: "mobile/voice", noun });
  const readForm = (form: unknown) => readCloneForm(form, teamId);
  const readResult = (reply: unknown, requestId?: string) => cloneResult(reply, teamId, requestId);
  const stores = toolStores({
    name: "voice",
    place: [accountId, teamId],
    noun,
    readForm,
    readReceipt: (stored) => readCloneReceipt(stored, teamId),
  });
  const request = createVoiceRequest({
    service,
    noun,
    words,
    firstForm: blank,
    readForm,
    ...stores,
    readOptions: (reply) => cloneOptions(reply, accountId, teamId),
    complete(form, { ready, languages }) {
      const { sample, name, authorized, language } = form;
      // The languages come from the options that were read, not from the form, and a name of mere
      // spaces trims to "" and counts as missing.
      const isWhole = sample && name.trim() && authorized && languages.includes(language);
      demand(ready && isWhole, "请选择声音样本、语种并确认本人授权");
      return form;
    },
    orderOf: ({ sample, name, language, authorized }) => ({
      fileId: sample?.id,
      name: name.trim(),
      language,
      authorized,
    }),
    readQuote: (reply, requestId) => readCloneQuote(reply, { teamId, requestId }),
    // The receipt keeps the whole form, not just the name, so that next can give it back after a
    // cancelled order.
    receipt: ({ requestId, quoteToken }, form) => ({
      teamId,
      requestId,
      quoteToken,
      name: form.name.trim(),
      form,
    }),
    readResult,
  });
  const { steps, store } = request;
  const team = createStore<{ voices?: TeamVoice[] }>(() => ({}));

  async function listVoices() {
    const { value } = await service.get("voices");
    team.setState({ voices: readTeamVoices(value, teamId) });
  }

  /** What was made, or taken away, is in the list the next time that someone looks. */
  store.subscribe(({ task }, before) => {
    // Edits of the form leave the task object as it was and stop here. The list is read when
    // another task object comes in as ready or removed.
    if (task === before.task || (task?.status !== "ready" && task?.status !== "removed")) return;
    const unread = new Error("音色目录暂时不可用，原创建结果仍可核对");
    listVoices().catch(() => steps.setError(unread));
  });

  async function remove(voice: TeamVoice) {
    // A removal may have happened although its answer failed to arrive. A failure is therefore
    // checked against a fresh list: a voice that is gone counts as removed, and one that is still
    // there lets the error through.
    await service.post(`voices/${voice.id}/remove`).catch(async (error) => {
      await listVoices();
      const isThere = team.getState().voices?.some(({ id }) => id === voice.id);
      if (isThere) throw error;
    });
    await listVoices();
  }

  return {
    ...request,
    ...createVoiceRecords(request, teamId, readResult),
    accountId,
    teamId,
    team,
    refreshVoices: () => steps.run(listVoices),
    rename: (voice: TeamVoice, name: string) =>
      steps.run(async () => {
        await service.post(`voices/${voice.id}/rename`, { name: name.trim() });
        await listVoices();
      }),
    async remove(voice: TeamVoice): Promise<boolean> {
      const isGone = await steps.run(() => remove(voice));
      // The open receipt may belong to the voice that has just gone, so its order is asked about
      // again.
      if (isGone && store.getState().receipt) await request.query();
      return isGone;
    },
    writeName: (name: string) => request.edit({ name: typedName(name, 20) }),
    /** Each sample needs a consent of its own. */
    selectSample: (file: CloudFile) =>
      request.adopt({ sample: voiceFile(file, teamId, "sample"), authorized: false }),
    /** Makes way for another voice. Only an order that was closed before it began leaves its form behind. */
    next: () =>
      request.leave(async (receipt, task) => {
        // Without a final task this throws, and the receipt stays until the outcome is known.
        demand(task && isFinal(task), words.unfinished);
        const form = (task.status === "cancelled" && receipt.form) || blank;
        // The draft is saved before the receipt is cleared. If saving fails, the receipt is still
        // there and nothing is lost.
        await stores.drafts.save(form);
        await stores.receipts.clear(receipt);
        return form;
      }),
  };
}

export type CloneFlow = ReturnType<typeof createCloneFlow>;
