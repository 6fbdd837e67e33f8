import { createSerial } from "../flow/serial";
import { demand, type Reader } from "../records";
import { accountStorage } from "./accountStorage";

const serial = createSerial();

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
 * expected value, null for none, a newer text is never overwritten.
 */
export const saveVideoDraft = (key: string, text: string, expected?: string | null) =>
  serial(key, async () => {
    const isExpected = expected === undefined || (await accountStorage.getItem(key)) === expected;
    demand(isExpected, "原文案回执已变化，请重新打开核对");
    await storeText(key, text, "视频草稿尚未保存，请核对后重试");
  });

export const readVideoDraft = (key: string) => serial(key, () => accountStorage.getItem(key));

/** Writes and reads back; what the device finally holds decides. */
export async function storeText(key: string, text: string, unconfirmed: string) {
  let failure: unknown = new Error(unconfirmed);
  await accountStorage.setItem(key, text).catch((error: unknown) => {
    failure = error;
  });
  if ((await accountStorage.getItem(key)) !== text) throw failure;
}

export interface FormDrafts<Form> {
  read(): Promise<Form | undefined>;
  save(form: Form): Promise<void>;
}

export const formDrafts = <Form>(key: string, readForm: Reader<Form>): FormDrafts<Form> => ({
  async read() {
    const text = await readVideoDraft(key);
    return text === null ? undefined : readForm(JSON.parse(text));
  },
  save: (form) => saveVideoDraft(key, JSON.stringify(form)),
});
