import { demand } from "@/core/records";
import { isFinal } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { type SpeechOptions, speechOptions } from "../records/teamVoices";
import { lengthOf, typedScript } from "../records/voiceFields";
import { readSpeechForm, type SpeechForm } from "../records/voiceForms";
import { readSpeechQuote, readSpeechReceipt, speechResult } from "../records/voiceRequests";
import { createVoiceRecords } from "../request/voiceRecords";
import { createVoiceRequest } from "../request/voiceRequest";
import { voiceService } from "../request/voiceService";

interface SpeechScope {
  accountId: string;
  teamId: number;
  /** The voice that the page was opened for. */
  initialVoiceId?: string;
}

export const longestSpeech = 600;

const noun = "配音";
const incomplete = "请选择可用的团队音色、文案和语种";
const words = {
  failed: "配音结果待核对",
  draftUnsaved: "配音配置保存失败，请保留当前页面后重试",
  notAgreed: "请核对并同意本次配音报价",
  unfinished: "请先核对原配音结果",
  optionsUnread: "音色目录暂时不可用，仍可核对原配音",
};

/** Until one is chosen, it is the first. */
export const chosenVoice = ({ voiceId }: SpeechForm, { items }: SpeechOptions) =>
  voiceId === "" ? items[0] : items.find(({ id }) => id === voiceId);

/** Speaks a text in a voice of the team, and saves the sound in its library. */
export function createSpeechFlow({ accountId, teamId, initialVoiceId = "" }: SpeechScope) {
  const service = voiceService({ accountId, teamId, path: "mobile/speech", noun });
  const readResult = (reply: unknown, requestId?: string) => speechResult(reply, teamId, requestId);
  const { drafts, receipts } = toolStores({
    name: "speech",
    place: [accountId, teamId],
    noun: "声音",
    readForm: readSpeechForm,
    readReceipt: (stored) => readSpeechReceipt(stored, teamId),
  });
  const request = createVoiceRequest({
    service,
    noun,
    words,
    firstForm: { voiceId: initialVoiceId, text: "", language: "中文" },
    readForm: readSpeechForm,
    drafts: {
      ...drafts,
      async read() {
        const { form, notice } = await drafts.read();
        return { form: form && { ...form, voiceId: initialVoiceId || form.voiceId }, notice };
      },
    },
    receipts,
    readOptions: (reply) => speechOptions(reply, accountId, teamId),
    complete(form, options) {
      const voice = chosenVoice(form, options);
      const isWhole = form.text.trim() && options.languages.includes(form.language);
      demand(options.ready && voice && isWhole, incomplete);
      return { ...form, voiceId: voice.id };
    },
    orderOf: ({ voiceId, text, language }) => ({ voiceId, text: text.trim(), language }),
    readQuote: (reply, requestId, { text }) =>
      readSpeechQuote(reply, { teamId, requestId }, lengthOf(text.trim())),
    receipt({ requestId, quoteToken }, form, options) {
      const voice = chosenVoice(form, options);
      demand(voice, words.notAgreed);
      return { teamId, requestId, quoteToken, voiceName: voice.name, form };
    },
    readResult,
  });

  /** A speech in another voice, which an earlier visit has ordered. */
  let earlier: string | undefined;

  /** What follows it is spoken by the voice that the page was opened for; so is what follows a voice that is gone. */
  async function next(): Promise<boolean> {
    const { receipt } = request.store.getState();
    const isLeft = await request.next();
    const { form } = request.store.getState();
    const { options } = request.catalog.getState();
    const isGone = options && !chosenVoice(form, options);
    const isEarlier = receipt?.requestId === earlier;
    if (isLeft && (isGone || isEarlier)) request.edit({ voiceId: initialVoiceId });
    return isLeft;
  }

  /** Nobody who opens the page for a voice waits for an old speech in another one; its record stays. */
  async function open() {
    await request.open();
    const { receipt, task } = request.store.getState();
    const isOfOther = initialVoiceId !== "" && receipt?.form?.voiceId !== initialVoiceId;
    earlier = isOfOther ? receipt?.requestId : undefined;
    if (request.isOpen() && earlier && task && isFinal(task)) await next();
  }

  return {
    ...request,
    ...createVoiceRecords(request, teamId, readResult),
    accountId,
    teamId,
    open,
    next,
    write: (text: string) => request.edit({ text: typedScript(text, longestSpeech) }),
  };
}

export type SpeechFlow = ReturnType<typeof createSpeechFlow>;
