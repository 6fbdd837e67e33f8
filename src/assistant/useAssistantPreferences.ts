import { useEffect, useState } from "react";
import { useStore } from "zustand";
import { createAssistantPreferences } from "./assistantPreferences";

/** For a page that is made anew for each account and team. */
export function useAssistantPreferences(accountId: string, teamId: number) {
  const [holder] = useState(() => createAssistantPreferences(accountId, teamId));
  useEffect(() => holder.open(), [holder]);
  return { ...useStore(holder.store), change: holder.change, reset: holder.reset };
}

export type PreferencesHolder = ReturnType<typeof useAssistantPreferences>;
