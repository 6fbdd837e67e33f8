/*
 * Sets up the paid request that makes a voice of the team from a recorded sample. The functions
 * given to createVoiceRequest check the form, shape the order and read what comes back, while the
 * request itself runs the steps. A recording leaves the form and its draft when a refusal blames
 * it, or when the user records again.
 */
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { operationReceipts } from "@/paid/operationReceipts";
import { cloneOptions } from "../records/teamVoices";
import { readCloneForm } from "../records/voiceForms";
import { cloneResult } from "../records/voiceRequests";
import { createVoiceRequest } from "../request/voiceRequest";
import { voiceService } from "../request/voiceService";
import type { PhoneForm } from "./phoneCloneForm";
import {
  checkNativeClone,
  nativeProfile,
  otherSample,
  readNativeCloneQuote,
  readNativeCloneReceipt,
} from "./phoneCloneTask";

export interface PhoneScope {
  accountId: string;
  teamId: number;
  /**
   * Ends the keys under which both receipts are stored. It has to be the same at the next start,
   * or an unfinished order isn't found again.
   */
  scope: string;
}

const words = {
  failed: "原复刻配音结果待核对",
  draftUnsaved: "原复刻文案保存待核对",
  notAgreed: "请重新核对本人录音授权和原报价",
  fileRefused: "请先核对原声音创建",
  fileLate: "原手机文案配置已保存，请重入核对",
  unfinished: "请先核对原声音结果",
  optionsUnread: "声音配置暂时不可用，仍可查询原创建结果",
};

/**
 * Too short, too large or not clear enough: nothing else in the order can be wrong. Any other refusal, such as
 * that of a session that has changed, says nothing of the recording.
 */
const refusesSample = (error: unknown) =>
  error instanceof RequestError
    ? error.status === 400 || error.status === 413
    : error instanceof Error && error.message === otherSample;

/** The user's own voice, made from what the phone has recorded. */
export function createOwnVoice({ accountId, teamId, scope }: PhoneScope, { voice }: PhoneForm) {
  const key = `tarvo.mobile.clone-dubbing-voice-receipt.v1:${scope}`;
  const readReceipt = (stored: string) => readNativeCloneReceipt(stored, teamId);
  const { remember } = operationReceipts(key, "手机音色创建", readReceipt);
  const receipts = { ...operationReceipts(key, "原手机声音创建", readReceipt), remember };

  const request = createVoiceRequest({
    service: voiceService({ accountId, teamId, path: "mobile/voice", noun: "声音" }),
    noun: "声音",
    words,
    ...voice,
    readForm: (form) => readCloneForm(form, teamId),
    receipts,
    readOptions: (reply) => cloneOptions(reply, accountId, teamId),
    complete(form, { ready }) {
      demand(form.sample, "请先录制自己的10–30秒声音");
      demand(ready, "当前声音复刻模型尚未配置，原录音已保存");
      return form;
    },
    // The sample may be null by its type alone; complete refuses a form without one.
    orderOf: ({ sample, name, language, authorized }) => ({
      nativeProfile,
      fileId: sample?.id,
      name,
      language,
      authorized,
    }),
    readQuote: (reply, requestId, form) => readNativeCloneQuote(reply, { teamId, requestId }, form),
    // A 400 or 413 drops the recording, a 409 keeps it for another try.
    onRefused: (error) => refusesSample(error) && forgetSample(),
    receipt(quote, form) {
      const { requestId, quoteToken } = quote;
      // Trimmed once for the receipt and the form within it, so both hold the same name: " 我的声音 "
      // becomes "我的声音" in each.
      const name = form.name.trim();
      return { teamId, requestId, quoteToken, name, form: { ...form, name }, quote };
    },
    readResult: (reply, requestId) => cloneResult(reply, teamId, requestId),
    checkResult: checkNativeClone,
  });

  /** The next voice begins with another recording. */
  async function forgetSample(): Promise<void> {
    // The price goes together with the sample, since it was the price of that recording. The store
    // changes before the draft is saved, so the page lets go of both even if saving fails.
    const form = { ...request.store.getState().form, sample: null };
    request.store.setState({ form, quote: undefined });
    await voice.drafts.save(form);
  }

  // The receipts are given out as well, because the flow clears them itself when it leaves an
  // order.
  return { ...request, receipts, forgetSample };
}
