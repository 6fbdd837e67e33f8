/*
 * Holds the assistant preferences of an account in a team, checks them and keeps them in device
 * storage. open reads the record; change and reset both go through commit, which shows the new
 * values first and then writes them. All of these take a turn from the same counter, so an
 * overtaken reading or writing can't report over a newer one.
 */
import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { demand, type RecordOf, reader, text } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { assistantVoices } from "./assistantCatalog";

export const assistantFonts = ["大", "中", "小"] as const;
export const assistantModels = ["Tarvo AI", "联网模型"] as const;

/**
 * Refuses blank names but doesn't trim: " 小塔 " is kept with its spaces.
 */
const name = v.pipe(
  text(4096),
  v.check((value) => value.trim() !== ""),
);

const readAssistantPreferences = reader(
  v.strictObject({
    nickname: name,
    address: name,
    voice: v.picklist(assistantVoices.map((voice) => voice.name)),
    font: v.picklist(assistantFonts),
    model: v.picklist(assistantModels),
  }),
  "助手设置内容无法核验，已保留原记录",
);
export type AssistantPreferences = RecordOf<typeof readAssistantPreferences>;

/**
 * Needs a size for each entry of assistantFonts, or the lookup below doesn't compile.
 */
const fontSizes = { 大: 18, 中: 16, 小: 14 };

/** The type in which the user's instruction is shown. */
export const instructionType = (font: AssistantPreferences["font"]) => ({
  fontSize: fontSizes[font],
  lineHeight: 22,
});

/**
 * These values must pass the reader above, because a reset is checked like any other change.
 */
const defaultAssistantPreferences = (): AssistantPreferences => ({
  nickname: "Tarvo AI",
  address: "主人",
  voice: "柔美女友",
  font: "小",
  model: "Tarvo AI",
});

function assistantPreferencesKey(accountId: string, teamId: number): string {
  // Neither part can contain a colon, so two different pairs never share a key. Account a1 in team
  // 12 gives a key ending in ":a1:12".
  const isKnown = /^[\w-]{1,200}$/.test(accountId) && Number.isSafeInteger(teamId) && teamId >= 1;
  demand(isKnown, "助手设置的账号与团队无法核验");
  return `tarvo.mobile.assistant-preferences.v1:${accountId}:${teamId}`;
}

interface PreferencesState {
  /** The defaults until the stored ones have been read. */
  preferences: AssistantPreferences;
  /**
   * Stays false when reading fails, which keeps change from writing defaults over a record nobody
   * has seen.
   */
  ready: boolean;
  error: string;
}

/** Holds the preferences of one account in one team while a page shows them. */
export function createAssistantPreferences(accountId: string, teamId: number) {
  const store = createStore<PreferencesState>(() => ({
    preferences: defaultAssistantPreferences(),
    ready: false,
    error: "",
  }));
  // Of all readings and writings only the newest may still report.
  const work = createNewest();
  // Built anew for each use, so that a bad account or team throws inside the try blocks and
  // becomes an error in the store.
  const record = () =>
    storedRecord(assistantPreferencesKey(accountId, teamId), readAssistantPreferences, {
      name: "助手设置",
      unsaved: "助手设置保存尚未确认，请重试",
    });

  const open = async () => {
    const isNewest = work.begin();
    try {
      // Without a usable record the defaults step in, and any notice about it is shown as the
      // error while the page is still ready.
      const stored = await record().readOrSetAside();
      const { record: preferences = defaultAssistantPreferences(), notice: error } = stored;
      if (isNewest()) store.setState({ preferences, ready: true, error });
    } catch (error) {
      if (isNewest()) store.setState({ error: errorText(error, "助手设置暂时无法读取") });
    }
  };

  /** Shows the new preferences at once, or says why they can't be. */
  const commit = async (changed: AssistantPreferences) => {
    const isNewest = work.begin();
    try {
      const preferences = readAssistantPreferences(changed);
      // Comes before the store is touched, so a key that can't be built leaves the shown
      // preferences alone.
      const stored = record();
      store.setState({ preferences, ready: true, error: "" });
      await stored.write(preferences);
    } catch (error) {
      // The new preferences stay on show after a failed write; only the error tells that they
      // aren't stored.
      if (isNewest()) store.setState({ error: errorText(error, "助手设置无法保存") });
    }
  };

  return {
    store,
    open,
    /** What comes later is dropped. */
    close: () => void work.begin(),
    change(changes: Partial<AssistantPreferences>) {
      const { preferences, ready } = store.getState();
      if (ready) commit({ ...preferences, ...changes });
      else store.setState({ error: "助手设置尚未读取，请稍后再试或恢复默认" });
    },
    // Doesn't wait for ready, so it also works after a failed reading.
    reset: () => void commit(defaultAssistantPreferences()),
  };
}
