import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import type { PaidTool } from "@/paid/paidTool";
import type { PaidWords } from "@/paid/paidWords";
import { type SpeechOptions, speechOptions } from "../records/teamVoices";
import type { AvatarScript } from "../records/voiceForms";
import { createVoiceRequest } from "../request/voiceRequest";
import { voiceService } from "../request/voiceService";
import type {
  AvatarSpeechReceipt,
  AvatarSpeechResult,
  avatarSpeechRecords,
} from "./avatarSpeechRecords";

type Given = "firstForm" | "drafts" | "receipts" | "readForm";

interface AvatarSpeechOptions
  extends Pick<PaidTool<AvatarScript, unknown, AvatarSpeechReceipt, unknown>, Given> {
  accountId: string;
  teamId: number;
  /** The tool of the avatar. */
  profileId: number;
  records: ReturnType<typeof avatarSpeechRecords>;
  words: Partial<PaidWords> & {
    /** The chosen voice was removed after it had its price. */
    voiceGone: string;
    /** There is no sound yet that could be passed on. */
    unspoken: string;
  };
  /** Refuses a script that can't be priced. */
  check(script: AvatarScript, options: SpeechOptions): void;
  /** Refuses what a task can't become. */
  checkChange?(known: AvatarSpeechResult, fresh: AvatarSpeechResult): void;
}

/** A voice of the team speaks what an avatar is to say. */
export function createAvatarSpeech(options: AvatarSpeechOptions) {
  const { accountId, teamId, profileId, records, check, words, ...given } = options;
  const request = createVoiceRequest<
    AvatarScript,
    AvatarSpeechReceipt["quote"],
    AvatarSpeechReceipt,
    AvatarSpeechResult,
    SpeechOptions
  >({
    ...given,
    service: voiceService({ accountId, teamId, path: "mobile/speech", noun: "配音" }),
    noun: "配音",
    words: { ...words, optionsUnread: "音色目录暂时不可用，仍可核对原配音" },
    readOptions: (reply) => speechOptions(reply, accountId, teamId),
    complete(script, options) {
      check(script, options);
      return script;
    },
    orderOf: (script) => ({ nativeProfile: profileId, ...script }),
    readQuote: (reply, requestId, script) =>
      records.readQuote(reply, { teamId, requestId }, script),
    receipt(quote, form, { items }) {
      const voice = items.find(({ id }) => id === form.voiceId);
      demand(voice, words.voiceGone);
      const { requestId, quoteToken } = quote;
      return { teamId, requestId, quoteToken, voiceName: voice.name, form, quote };
    },
    readResult: (reply, requestId) => records.readResult(reply, teamId, requestId),
    checkResult: records.checkResult,
  });

  /** Gives the sound to whoever needs it. The receipt goes only once it was taken. */
  const passOn = (take: (file: CloudFile, receipt: AvatarSpeechReceipt) => Promise<unknown>) =>
    request.leave(async (receipt, task) => {
      demand(task?.file, words.unspoken);
      await take(task.file, receipt);
      await given.receipts.clear(receipt);
      return request.store.getState().form;
    });

  return { ...request, accountId, teamId, passOn };
}
