/*
 * Sets up the avatar speech request for the phone's cloned voice. It supplies the place of the
 * receipts, the limit of the text and the checks on a script, while the order itself runs in
 * createAvatarSpeech.
 */
import { demand } from "@/core/records";
import { operationReceipts } from "@/paid/operationReceipts";
import { createAvatarSpeech } from "../avatar/avatarSpeech";
import { readSpeechForm } from "../records/voiceForms";
import type { PhoneScope } from "./ownVoice";
import { longestScript, type PhoneForm } from "./phoneCloneForm";
import { nativeProfile, nativeSpeechRecords } from "./phoneCloneTask";

const words = {
  failed: "原复刻配音结果待核对",
  draftUnsaved: "原复刻文案保存待核对",
  notAgreed: "请重新核对原本人音色文案报价",
  fileLate: "原手机文案配置已保存，请重入核对",
  unfinished: "请先核对原配音结果",
  voiceGone: "本人音色目录已变化",
  unspoken: "原本人音色配音尚未完成",
};

/** A text that the user's own voice speaks. */
export function createOwnSpeech({ accountId, teamId, scope }: PhoneScope, { speech }: PhoneForm) {
  const key = `tarvo.mobile.clone-dubbing-speech-receipt.v1:${scope}`;
  const readReceipt = (stored: string) => nativeSpeechRecords.readReceipt(stored, teamId);
  // Both receipt stores share key and reader and differ in their label; remember comes from this
  // one, the rest from the other. A key changed in one alone would hide what was remembered.
  const { remember } = operationReceipts(key, "手机复刻配音", readReceipt);

  return createAvatarSpeech({
    accountId,
    teamId,
    profileId: nativeProfile,
    records: nativeSpeechRecords,
    words,
    ...speech,
    readForm(value) {
      // The length counts UTF-16 units, so 😀 takes two.
      const form = readSpeechForm(value);
      demand(form.text.length <= longestScript, "原复刻音色文案或配置无法核验");
      return form;
    },
    receipts: { ...operationReceipts(key, "原手机复刻配音", readReceipt), remember },
    check(form, { ready, items }) {
      demand(ready, "当前本人音色配音模型或云空间尚未配置");
      demand(form.voiceId && form.text.trim(), "请输入文案并选择已完成复刻的本人音色");
      // A voice chosen earlier may have been removed from the team since, so a filled-in id isn't
      // enough.
      const isListed = items.some(({ id }) => id === form.voiceId);
      demand(isListed, "所选音色已移出团队，请重新选择");
    },
  });
}
