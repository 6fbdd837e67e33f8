import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { demand, type RecordOf, reader, text } from "@/core/records";
import { readVideoDraft, saveVideoDraft } from "@/core/storage/drafts";
import { assistantVoices } from "./assistantCatalog";

const readFields = reader(
  v.strictObject({
    nickname: v.unknown(),
    address: v.unknown(),
    voice: v.unknown(),
    font: v.unknown(),
    model: v.unknown(),
  }),
  "助手设置读取失败，已保留原记录",
);

export const assistantFonts = ["大", "中", "小"] as const;
export const assistantModels = ["Tarvo AI", "联网模型"] as const;

const name = v.pipe(
  text(4096),
  v.check((value) => value.trim() !== ""),
);

const readContent = reader(
  v.object({
    nickname: name,
    address: name,
    voice: v.picklist(assistantVoices.map((voice) => voice.name)),
    font: v.picklist(assistantFonts),
    model: v.picklist(assistantModels),
  }),
  "助手设置内容无法核验，已保留原记录",
);

const readAssistantPreferences = (value: unknown) => readContent(readFields(value));
export type AssistantPreferences = RecordOf<typeof readAssistantPreferences>;

const defaultAssistantPreferences = (): AssistantPreferences => ({
  nickname: "Tarvo AI",
  address: "主人",
  voice: "柔美女友",
  font: "小",
  model: "Tarvo AI",
});

function assistantPreferencesKey(accountId: string, teamId: number): string {
  const isKnown = /^[\w-]{1,200}$/.test(accountId) && Number.isSafeInteger(teamId) && teamId >= 1;
  demand(isKnown, "助手设置的账号与团队无法核验");
  return `tarvo.mobile.assistant-preferences.v1:${accountId}:${teamId}`;
}

interface PreferencesState {
  /** The defaults until the stored ones have been read. */
  preferences: AssistantPreferences;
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
  // Moves on with every loading and saving: only the newest may still report.
  let generation = 0;
  const begin = () => {
    generation += 1;
    const own = generation;
    return () => own === generation;
  };

  const load = async () => {
    const isNewest = begin();
    try {
      const stored = await readVideoDraft(assistantPreferencesKey(accountId, teamId));
      const preferences = stored === null ? defaultAssistantPreferences() : readStored(stored);
      if (isNewest()) store.setState({ preferences, ready: true });
    } catch (error) {
      if (isNewest()) store.setState({ error: errorText(error, "助手设置暂时无法读取") });
    }
  };

  const save = async (key: string, preferences: AssistantPreferences) => {
    const isNewest = begin();
    try {
      await saveVideoDraft(key, JSON.stringify(preferences));
    } catch (error) {
      if (isNewest()) store.setState({ error: saveFailure(error) });
    }
  };

  /** Shows the new preferences at once, or says why they can't be. */
  const commit = (changed: AssistantPreferences, refusal: string) => {
    try {
      const preferences = readAssistantPreferences(changed);
      const key = assistantPreferencesKey(accountId, teamId);
      store.setState({ preferences, ready: true, error: "" });
      save(key, preferences);
    } catch (error) {
      store.setState({ error: errorText(error, refusal) });
    }
  };

  return {
    store,
    /** Gives a function that ends it: what comes later is dropped. */
    open() {
      load();
      return () => void begin();
    },
    change(changes: Partial<AssistantPreferences>) {
      const { preferences, ready } = store.getState();
      if (ready) return commit({ ...preferences, ...changes }, "助手设置无法保存");
      store.setState({ error: "助手设置尚未读取，请稍后再试或恢复默认" });
    },
    /** The only way to replace a stored record that can't be read. */
    reset: () => commit(defaultAssistantPreferences(), "助手设置无法恢复默认"),
  };
}

function readStored(stored: string): AssistantPreferences {
  let value: unknown;
  try {
    value = JSON.parse(stored);
  } catch {
    // Refused below, as any other text that isn't a record.
  }
  return readAssistantPreferences(value);
}

const saveFailure = (error: unknown) => {
  const unconfirmed = "助手设置保存尚未确认，请重试";
  return errorText(error, unconfirmed).replace("视频草稿尚未保存，请核对后重试", unconfirmed);
};
