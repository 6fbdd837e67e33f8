import { useStore } from "zustand";
import { useFlow } from "@/ui/useFlow";
import type { AssistantPage } from "./assistantPage";
import { createAssistantPreferences } from "./assistantPreferences";

/** For a page that is made anew for each account and team. */
export function useAssistantPreferences(accountId: string, teamId: number) {
  const { store, change, reset } = useFlow(() => createAssistantPreferences(accountId, teamId));
  return { ...useStore(store), change, reset };
}

/** What most parts of the page work with. */
export interface AssistantParts {
  page: AssistantPage;
  settings: ReturnType<typeof useAssistantPreferences>;
}
