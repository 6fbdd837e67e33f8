import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { assertEntry, type EntryTarget, entries } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import { poll } from "@/core/flow/poll";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import type { WorkListScope } from "../workList";
import type { WorkRecord } from "../workRecords";
import { sourceOf } from "../workSources";
import { createWorksPage } from "../worksPage";

/** What the list can be narrowed down to. */
export const workFilters = ["全部", "AI成片", "AI视频生成", "AI绘图", "分身成片"] as const;

type WorkFilter = (typeof workFilters)[number];

/** Works from the desktop are told by their model. */
const groupOf = (work: WorkRecord): string =>
  work.mediaKind === "image" ? "AI绘图" : (sourceOf(work)?.group ?? work.model);

const isOf = (filter: WorkFilter) => (work: WorkRecord) =>
  filter === "全部" || filter === groupOf(work) || filter === work.model;

/** Works are shared by whoever may use what made them; most are clips. */
const targetOf = (work: WorkRecord): EntryTarget =>
  targets.find((target) => entries[target].title === groupOf(work)) ?? "AIClip";

const targets: EntryTarget[] = ["AIGC", "AvatarComposition"];

const readWorkspace = reader(
  v.looseObject({ teamId: v.unknown() }),
  "账号或团队信息不完整，请重新登录",
);

interface GalleryState {
  filter: WorkFilter;
  /** So many works are looked for. */
  wanted: number;
  /** The links of the team lie over the list, or the one to be made for a work. */
  sharing?: { work?: WorkRecord };
}

export function createGallery(scope: WorkListScope, isCompact: boolean) {
  const { accountId, teamId } = scope;
  const size = isCompact ? 6 : 20;
  const page = createWorksPage(scope, { size, failure: "成片加载失败", keepsRows: false });
  const store = createStore<GalleryState>(() => ({ filter: "全部", wanted: size }));
  const { getState, setState } = store;
  let stopSearching = () => {};

  /** What is listed of all that was read. */
  const shown = (works: WorkRecord[], filter: WorkFilter) => {
    const found = works.filter(isOf(filter));
    return isCompact ? found.slice(0, size) : found;
  };

  const count = () => shown(page.works.getState().rows, getState().filter).length;

  /** The service knows no filters, so the list is read on until enough is found. */
  function nextSearch() {
    const { loading, error } = page.state.getState();
    const { isRead, hasMore } = page.works.getState();
    const isSearching = isRead && hasMore && !loading && error === "";
    return isSearching && count() < getState().wanted ? 0 : undefined;
  }

  async function enterShare(work: WorkRecord) {
    const { value } = await requestForAccount(accountId, "commerce/workspace");
    const current = assertEntry(readWorkspace(value), accountId, targetOf(work));
    demand(current === teamId, "当前团队已变化，请重新进入成片");
    if (page.state.getState().opened?.id === work.id) setState({ sharing: { work } });
  }

  return {
    page,
    store,
    shown,
    choose: (filter: WorkFilter) => setState({ filter, wanted: size }),
    reload() {
      setState({ wanted: size });
      return page.reload();
    },
    /** The reader has come to the end. After a failure it is theirs to try again. */
    readOn() {
      if (count() >= getState().wanted) setState({ wanted: count() + size });
    },
    more() {
      setState({ wanted: count() + size });
      page.more();
    },
    /** Asks first whether the member may still do so, and for the same team. */
    share: (work: WorkRecord) =>
      page.steps.run(() =>
        enterShare(work).catch((error) => {
          throw new Error(errorText(error, "暂时无法进入成片分享"));
        }),
      ),
    showShares: () => setState({ sharing: {} }),
    closeShares: () => setState({ sharing: undefined }),
    open() {
      stopSearching = poll([page.works, page.state, store], nextSearch, page.more);
      return page.enter();
    },
    close() {
      stopSearching();
      page.leave();
    },
  };
}

export type Gallery = ReturnType<typeof createGallery>;
