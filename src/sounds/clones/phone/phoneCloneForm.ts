import * as v from "valibot";
import { errorText } from "@/core/errorText";
import { type RecordOf, readBy, reader, text, uuid } from "@/core/records";
import type { FormDrafts } from "@/core/storage/drafts";
import { storedRecord } from "@/core/storage/storedRecord";
import { avatarLanguage } from "../avatar/avatarSpeechRecords";
import { script, voiceLabel } from "../records/voiceFields";
import { type CloneForm, type SpeechForm, voiceFile } from "../records/voiceForms";

export const longestScript = 500;

/** What the page keeps: a voice that is to be made, and a text that it is to speak. */
const readNativeCloneForm = (value: unknown, teamId: number) =>
  reader(
    v.object({
      text: v.pipe(text(longestScript), script(longestScript)),
      voiceId: v.union([v.literal(""), uuid]),
      name: voiceLabel(20),
      sample: v.nullable(
        readBy((sample) => (sample === null ? null : voiceFile(sample, teamId, "sample"))),
      ),
    }),
    "原复刻音色文案或配置无法核验",
  )(value);

type NativeCloneForm = RecordOf<typeof readNativeCloneForm>;

const blankNativeCloneForm = (): NativeCloneForm => ({
  text: "",
  voiceId: "",
  name: ownVoiceName([]),
  sample: null,
});

/** Whoever clones several voices can tell them apart: "我的声音", "我的声音2" … */
export function ownVoiceName(voices: { name: string }[]): string {
  const taken = new Set(voices.map(({ name }) => name));
  let name = "我的声音";
  for (let number = 2; taken.has(name); number += 1) name = `我的声音${number}`;
  return name;
}

interface PhoneFormOptions {
  teamId: number;
  /** Names whose form it is. */
  scope: string;
  /** What a new form is to say. */
  firstText?: string;
}

export type PhoneForm = ReturnType<typeof createPhoneForm>;

/** One stored form for two orders: the voice that is to be made, and the text that is to be spoken. */
export function createPhoneForm({ teamId, scope, firstText = "" }: PhoneFormOptions) {
  const readForm = (value: unknown) => readNativeCloneForm(value, teamId);
  const stored = storedRecord(`tarvo.mobile.clone-dubbing-form.v1:${scope}`, readForm, {
    name: "复刻配音草稿",
    unsaved: "原复刻文案保存待核对",
  });
  const { form: first, notice: refusal } = begin();

  /** A text that the form can't hold counts as none. */
  function begin(): { form: NativeCloneForm; notice: string } {
    try {
      return { form: readForm({ ...blankNativeCloneForm(), text: firstText }), notice: "" };
    } catch (error) {
      return { form: blankNativeCloneForm(), notice: errorText(error) };
    }
  }

  const change = (part: Partial<NativeCloneForm>) =>
    stored.change((form = first) => ({ ...form, ...part }));

  const voiceOf = ({ name, sample }: NativeCloneForm): CloneForm => ({
    name,
    sample,
    language: avatarLanguage,
    // Whoever records has agreed to what the page says of that.
    authorized: true,
  });
  const speechOf = ({ voiceId, text }: NativeCloneForm): SpeechForm => ({
    voiceId,
    text,
    language: avatarLanguage,
  });

  const drafts = <Form extends Partial<NativeCloneForm>>(
    part: (form: NativeCloneForm) => Form,
    unread = "",
  ): FormDrafts<Form> => ({
    async read() {
      const { record, notice } = await stored.readOrSetAside();
      return { form: record && part(record), notice: notice || (record ? "" : unread) };
    },
    async save(form) {
      await change(form);
    },
  });

  return {
    change,
    voice: { firstForm: voiceOf(first), drafts: drafts(voiceOf) },
    speech: { firstForm: speechOf(first), drafts: drafts(speechOf, refusal) },
  };
}
