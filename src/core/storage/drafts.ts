import { createSerial } from "../flow/serial";
import { demand, type Reader } from "../records";
import { accountStorage } from "./accountStorage";
import { storedRecord, storeText } from "./storedRecord";

const serial = createSerial();

const unsaved = "视频草稿尚未保存，请核对后重试";

export const videoFormDraftKey = (
  accountId: string,
  teamId: number,
  profileId?: number,
  template?: { id: number | string },
) => {
  const key = `tarvo.mobile.video-form.v1:${accountId}:${teamId}`;
  if (profileId === undefined) return key;
  return `${key}:orlim-${profileId}${template ? `:template-${template.id}` : ""}`;
};

/**
 * Stores a text and reads it back: a write that reported a failure may still have happened. With an
 * expected value, null for none, a newer text is never overwritten. Null takes the text away.
 */
export const saveVideoDraft = (key: string, text: string | null, expected?: string | null) =>
  serial(key, async () => {
    const isExpected = expected === undefined || (await accountStorage.getItem(key)) === expected;
    demand(isExpected, "原文案回执已变化，请重新打开核对");
    await storeText(key, text, unsaved);
  });

export const readVideoDraft = (key: string) => serial(key, () => accountStorage.getItem(key));

export interface FormDrafts<Form> {
  /** The notice is empty, or tells the user why the form starts afresh. */
  read(): Promise<{ form?: Form; notice: string }>;
  save(form: Form): Promise<void>;
}

/** A draft that no longer makes sense never locks its tool. */
export function formDrafts<Form>(key: string, readForm: Reader<Form>): FormDrafts<Form> {
  const draft = storedRecord(key, readForm, { name: "草稿", unsaved });
  return {
    async read() {
      const { record: form, notice } = await draft.readOrSetAside();
      return { form, notice };
    },
    save: draft.write,
  };
}
