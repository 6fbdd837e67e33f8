import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { assertEntry, type EntryTarget } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import type { WorkListScope } from "../workList";
import type { WorkRecord } from "../workRecords";
import { createWorksPage } from "../worksPage";

const isFilmOfAvatar = ({ model, source }: WorkRecord) =>
  model === "分身成片" || source === "photo-avatar" || source === "video-avatar";

const isMadeFilm = ({ source }: WorkRecord) =>
  source === "cloud-generation" || source === "novel-composition";

/** What the list can be narrowed down to. */
export const workFilters = {
  全部: () => true,
  AI成片: ({ model }: WorkRecord) => model === "AI成片",
  AI视频生成: (work: WorkRecord) => isMadeFilm(work) && work.mediaKind !== "image",
  AI绘图: ({ mediaKind }: WorkRecord) => mediaKind === "image",
  分身成片: isFilmOfAvatar,
};

export type WorkFilter = keyof typeof workFilters;

function targetOf(work: WorkRecord): EntryTarget {
  if (isMadeFilm(work)) return "AIGC";
  return isFilmOfAvatar(work) ? "AvatarComposition" : "AIClip";
}

const readWorkspace = reader(
  v.looseObject({ teamId: v.unknown() }),
  "账号或团队信息不完整，请重新登录",
);

interface GalleryState {
  filter: WorkFilter;
  /** The links of the team lie over the list, or the one to be made for a work. */
  sharing?: { work?: WorkRecord };
}

export function createGallery(scope: WorkListScope, isCompact: boolean) {
  const { accountId, teamId } = scope;
  const size = isCompact ? 6 : 20;
  const page = createWorksPage(scope, { size, failure: "成片加载失败", keepsRows: false });
  const store = createStore<GalleryState>(() => ({ filter: "全部" }));

  async function enterShare(work: WorkRecord) {
    const { value } = await requestForAccount(accountId, "commerce/workspace");
    const current = assertEntry(readWorkspace(value), accountId, targetOf(work));
    demand(current === teamId, "当前团队已变化，请重新进入成片");
    if (page.list.getState().opened?.id === work.id) store.setState({ sharing: { work } });
  }

  return {
    page,
    store,
    choose: (filter: WorkFilter) => store.setState({ filter }),
    /**
     * Reads the next page by itself. After a failure the user decides when to try again, and in a list that
     * is narrowed down, which could have its end in view until all was read.
     */
    readOn() {
      if (store.getState().filter === "全部" && page.list.getState().error === "") page.more();
    },
    /** Asks first whether the member may still do so, and for the same team. */
    share: (work: WorkRecord) =>
      page.steps.run(() =>
        enterShare(work).catch((error) => {
          throw new Error(errorText(error, "暂时无法进入成片分享"));
        }),
      ),
    showShares: () => store.setState({ sharing: {} }),
    closeShares: () => store.setState({ sharing: undefined }),
    open: () => page.enter(),
    close: page.leave,
  };
}

export type Gallery = ReturnType<typeof createGallery>;
