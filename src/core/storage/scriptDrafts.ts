import * as v from "valibot";
import { type RecordOf, reader, sameJson } from "../records";
import { sayLater } from "./setAside";
import { storedRecord } from "./storedRecord";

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

interface TeamMember {
  accountId: string;
  teamId: number;
}

/** Where a member keeps their texts of a team. */
export const scriptsKey = ({ accountId, teamId }: TeamMember) =>
  `tarvo.mobile.drafts.v2:${accountId}:${teamId}`;

const listUnder = (key: string) =>
  storedRecord(key, readList, { name: "脚本草稿", unsaved: "文字草稿保存尚未确认" });

/**
 * The texts that a team's writer keeps on this phone, the last saved first. The notice is empty, or
 * tells the user why the list starts afresh.
 */
export async function readScriptDrafts(key: string) {
  const { record: drafts = [], notice } = await listUnder(key).readOrSetAside();
  return { drafts, notice };
}

/** The same where no page could tell why. A damaged list must not keep new texts from being saved. */
export async function readScripts(member: TeamMember): Promise<ScriptDraft[]> {
  const { drafts, notice } = await readScriptDrafts(scriptsKey(member));
  if (notice) sayLater(notice);
  return drafts;
}

/** Gives the list as it is stored afterwards. With `insertOnly` a known draft stays as it is. */
export function saveScriptDraft(key: string, saved: ScriptDraft, { insertOnly = false } = {}) {
  const fresh = readDraft(saved);
  return listUnder(key).change((drafts = []) => {
    const known = drafts.find(({ id }) => id === fresh.id);
    if (known && (insertOnly || sameJson(known, fresh))) return drafts;
    return [fresh, ...drafts.filter(({ id }) => id !== fresh.id)];
  });
}

/**
 * Keeps a finished text. However often it comes it becomes one draft, which its writer may have changed
 * since.
 */
export async function keepScript(member: TeamMember, script: Omit<ScriptDraft, "updatedAt">) {
  await readScripts(member);
  await saveScriptDraft(
    scriptsKey(member),
    { ...script, updatedAt: Date.now() },
    { insertOnly: true },
  );
}
