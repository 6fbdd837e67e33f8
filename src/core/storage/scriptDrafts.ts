import * as v from "valibot";
import { createSerial } from "../flow/serial";
import { type RecordOf, reader, sameJson } from "../records";
import { accountStorage } from "./accountStorage";
import { storeText } from "./drafts";

const draft = v.object({
  id: v.pipe(v.string(), v.minLength(1)),
  title: v.string(),
  body: v.string(),
  /** In milliseconds, as `Date.now()`. */
  updatedAt: v.pipe(v.number(), v.finite()),
});

const unreadable = "脚本草稿读取失败，已保留原记录";
const readDraft = reader(draft, unreadable);
const readList = reader(v.array(draft), unreadable);
export type ScriptDraft = RecordOf<typeof readDraft>;

const serial = createSerial();

async function storedDrafts(key: string): Promise<ScriptDraft[]> {
  const text = await accountStorage.getItem(key);
  return text ? readList(JSON.parse(text)) : [];
}

/** The texts that a team's writer keeps on this phone, the last saved first. */
export const readScriptDrafts = (key: string) => serial(key, () => storedDrafts(key));

/** Gives the list as it is stored afterwards. With `insertOnly` a known draft stays as it is. */
export const saveScriptDraft = (key: string, saved: ScriptDraft, { insertOnly = false } = {}) =>
  serial(key, async () => {
    const fresh = readDraft(saved);
    const drafts = await storedDrafts(key);
    const known = drafts.find(({ id }) => id === fresh.id);
    if (known && (insertOnly || sameJson(known, fresh))) return drafts;
    const list = [fresh, ...drafts.filter(({ id }) => id !== fresh.id)];
    await storeText(key, JSON.stringify(list), "文字草稿保存尚未确认");
    return list;
  });
