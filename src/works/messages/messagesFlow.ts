import { createStore } from "zustand/vanilla";
import { onForegroundChange } from "@/platform/foreground";
import type { WorkListScope } from "../workList";
import { createWorksPage } from "../worksPage";

export const messageTabs = ["全部", "活动通知", "任务状态", "其他"] as const;
export type MessageTab = (typeof messageTabs)[number];

/** Only works send messages so far. */
export const hasTasks = (tab: MessageTab) => tab === "全部" || tab === "任务状态";

/** What runs and what was finished. */
export function createMessages(scope: WorkListScope) {
  const page = createWorksPage(scope, { size: 20, failure: "任务状态读取失败", keepsRows: true });
  const store = createStore<{ tab: MessageTab }>(() => ({ tab: "全部" }));
  let stopListening = () => {};
  return {
    page,
    store,
    choose(tab: MessageTab) {
      store.setState({ tab });
      if (hasTasks(tab)) page.renew();
    },
    open() {
      stopListening = onForegroundChange((isForeground) => {
        if (isForeground) page.renew();
      });
      return page.enter(() => hasTasks(store.getState().tab), [store]);
    },
    close() {
      stopListening();
      page.leave();
    },
  };
}

export type Messages = ReturnType<typeof createMessages>;
