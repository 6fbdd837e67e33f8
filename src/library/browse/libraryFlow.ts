import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { createPagedList, type ListState, unread } from "@/core/flow/pagedList";
import { AccountConnectionError } from "@/core/net/accountClient";
import type { ScrollPlace } from "@/ui/scrollMemory";
import { cloudContext, cloudFileInfo, cloudFiles } from "../cloudCalls";
import type { CloudFile, CloudSummary, SignedMedia } from "../cloudRecords";
import { demandOffered, isOffered, type LibraryChoice } from "./libraryChoice";
import type { LibraryEdit } from "./managementFlow";
import { readPreview } from "./readPreview";

interface Folder {
  id: number;
  name: string;
}

/** What is listed. */
interface Subject {
  /** The folders from the root down to the one that is shown. */
  trail: Folder[];
  isTrash: boolean;
  /** The words that were searched for. */
  words: string;
}

export interface LibraryState extends ListState<CloudFile, Subject> {
  search: Subject;
  /** Where the reader is. */
  place: ScrollPlace;
  summary?: CloudSummary;
  loading: boolean;
  error: string;
  isSearchOpen: boolean;
  /** What the search field holds. */
  typed: string;
  /** What has come up over the list, where that is no preview and no edit. */
  sheet?: "menu" | "uploads";
  preview?: SignedMedia;
  /** The item that shows its actions. */
  managed?: CloudFile;
  edit?: LibraryEdit;
  isEditBusy: boolean;
}

/** Which files are offered, and who takes the one that is chosen. */
export interface Selection extends LibraryChoice {
  /** Makes the library one to choose from. */
  onSelect?(file: CloudFile): unknown;
}

export const currentFolderId = ({ search, summary }: LibraryState) =>
  search.trail.at(-1)?.id ?? summary?.root.id;

/** One thing at a time: a load, a preview or an action on the team's files. */
const isLibraryBusy = ({ loading, isEditBusy, edit }: LibraryState) =>
  loading || isEditBusy || edit !== undefined;

const top = (): ScrollPlace => ({ current: 0 });

/** Browses the library of one team. What the choice has no use for is passed over. */
export function createLibraryFlow(accountId: string, teamId: number, choice: LibraryChoice = {}) {
  const store = createStore<LibraryState>(() => ({
    ...unread,
    search: { trail: [], isTrash: false, words: "" },
    place: top(),
    typed: "",
    loading: false,
    error: "",
    isSearchOpen: false,
    isEditBusy: false,
  }));
  const { getState, setState } = store;
  const newest = createNewest();
  /** The folders above the one that is shown, as they were left. */
  const above = new Map<number, ListState<CloudFile, Subject> & Pick<LibraryState, "place">>();
  let isOpen = false;

  const list = createPagedList<CloudFile, Subject>({ idOf: ({ id }) => id, read: readPage }, store);

  /** Reads on until there is something that is offered here. */
  async function readPage(
    from: number,
    { trail, isTrash, words } = getState().search,
    isWanted = () => true,
  ) {
    const folderId = trail.at(-1)?.id ?? 0;
    const found: CloudFile[] = [];
    for (let next = from; ; next += 1) {
      const { items, ...end } = await cloudFiles(teamId, folderId, next, words, isTrash);
      found.push(...items);
      const isEnough = items.length === 0 || found.some((file) => isOffered(file, choice));
      if (isEnough || !isWanted()) return { ...end, items: found };
    }
  }

  /** Only the newest reading may change what is shown. */
  async function read(
    reading: (summary: CloudSummary, isCurrent: () => boolean) => Promise<unknown>,
    onFailure?: (error: unknown) => void,
  ) {
    const isNewest = newest.begin();
    const isCurrent = () => isOpen && isNewest();
    list.leave();
    setState({ loading: true, error: "", preview: undefined });
    try {
      const summary = await cloudContext(accountId, teamId);
      if (!isCurrent()) return;
      setState({ summary });
      await reading(summary, isCurrent);
    } catch (error) {
      if (!isCurrent()) return;
      setState({ error: errorText(error) });
      onFailure?.(error);
    }
    if (isCurrent()) setState({ loading: false });
  }

  /** Shows something from its beginning. What was there before stays until it has come. */
  function show(change: Partial<Subject> = {}, place = top()) {
    const subject = { ...getState().search, ...change };
    return read(async ({ root }) => {
      const trail = subject.trail.length > 0 ? subject.trail : [{ id: root.id, name: "团队素材" }];
      if (await list.load({ ...subject, trail })) setState({ place });
    }, dropRefused);
  }

  /** Shows another place, where nothing was searched for yet. */
  function move(change: Partial<Subject>) {
    setState({ typed: "", managed: undefined });
    return show({ words: "", ...change });
  }

  /** Whoever may no longer see the files must not go on seeing them. A lost connection says nothing. */
  function dropRefused(error: unknown) {
    if (!(error instanceof AccountConnectionError)) list.clear();
  }

  /** Reads what has come to the folder, and leaves the reader where he is. */
  const renew = () => (getState().isRead ? read(list.renew, dropRefused) : show());

  function openFolder({ id, name }: CloudFile) {
    const { rows, isRead, hasMore, total, page, search, place } = getState();
    const here = search.trail.at(-1);
    if (here && search.words === "") {
      above.set(here.id, { rows, isRead, hasMore, total, page, search, place });
    }
    return move({ trail: [...search.trail, { id, name }] });
  }

  function openTrail(depth: number) {
    const trail = getState().search.trail.slice(0, depth);
    const id = trail.at(-1)?.id ?? 0;
    const listing = above.get(id);
    above.delete(id);
    if (!listing) return move({ trail });
    setState({ ...listing, typed: "", managed: undefined });
    return renew();
  }

  function openPreview(file: CloudFile) {
    return read(async (_, isCurrent) => {
      const preview = await readPreview(accountId, file);
      if (isCurrent()) setState({ preview });
    });
  }

  function showFailure(error: unknown, fallback?: string) {
    if (isOpen) setState({ error: errorText(error, fallback) });
  }

  async function select(file: CloudFile, selection: Selection) {
    try {
      demandOffered(file, selection);
      await selection.onSelect?.(file);
    } catch (error) {
      showFailure(error, "素材不符合要求");
    }
  }

  /** After an upload: shows the file among the others, or gives it to who waits for one. */
  async function takeUploaded(fileId: number, selection: Selection) {
    if (!selection.onSelect) return renew();
    try {
      const file = await cloudFileInfo(teamId, fileId, accountId);
      if (isOpen) await selection.onSelect(file);
    } catch (error) {
      showFailure(error);
    }
  }

  async function view(file: CloudFile, selection: Selection) {
    const state = getState();
    setState({ managed: undefined });
    if (isLibraryBusy(state)) return;
    if (state.search.isTrash) {
      const canRestore = file.status === "trashed" && state.summary?.canEdit;
      if (canRestore) setState({ edit: { action: "restore", file } });
      return;
    }
    if (file.kind === "folder") return openFolder(file);
    return selection.onSelect ? select(file, selection) : openPreview(file);
  }

  async function toggleTrash() {
    const state = getState();
    if (isLibraryBusy(state)) return;
    setState({ isSearchOpen: false, sheet: undefined });
    await showRoot(!state.search.isTrash);
  }

  const showRoot = (isTrash: boolean) =>
    move({ isTrash, trail: getState().search.trail.slice(0, 1) });

  /** Shows an item as it is after an action, and whatever else has changed. */
  function onEdited(changed: CloudFile) {
    above.clear();
    const isHere = getState().search.isTrash
      ? changed.status === "trashed"
      : changed.status === "ready" && changed.parentId === currentFolderId(getState());
    if (isHere) list.replace(changed);
    else list.remove([changed.id]);
    setState({ managed: undefined });
    return renew();
  }

  return {
    store,
    view,
    takeUploaded,
    renew,
    loadMore: () => read(list.more),
    /** The reader comes near the end. Where that fails, it is theirs to ask for more. */
    async readOn() {
      if (!isLibraryBusy(getState())) await list.more().catch(() => {});
    },
    openTrail,
    toggleTrash,
    onEdited,
    open(place?: ScrollPlace) {
      isOpen = true;
      return show({}, place);
    },
    /** What is still on its way is dropped. */
    close() {
      isOpen = false;
      newest.begin();
      list.leave();
    },
    refresh() {
      above.clear();
      setState({ sheet: undefined, managed: undefined });
      return show();
    },
    async submitSearch() {
      const state = getState();
      if (!isLibraryBusy(state)) await show({ words: state.typed });
    },
    /** Gives whether there was a way up. */
    goUp() {
      const { isTrash, trail } = getState().search;
      if (isTrash) showRoot(false);
      else if (trail.length > 1) openTrail(trail.length - 1);
      return isTrash || trail.length > 1;
    },
    openEdit: (edit: LibraryEdit) => setState({ edit, managed: undefined, sheet: undefined }),
    manage: (file: CloudFile) =>
      setState(({ managed }) => ({ managed: managed?.id === file.id ? undefined : file })),
    closeEdit: () => setState({ edit: undefined, isEditBusy: false }),
    setEditBusy: (isEditBusy: boolean) => setState({ isEditBusy }),
    setSearch: (typed: string) => setState({ typed }),
    toggleSearch: () => setState(({ isSearchOpen }) => ({ isSearchOpen: !isSearchOpen })),
    openSheet: (sheet: "menu" | "uploads") => setState({ sheet }),
    /** An edit that is being carried out keeps its sheet. */
    closeSheet: () =>
      setState(({ edit, isEditBusy }) => ({
        sheet: undefined,
        preview: undefined,
        edit: isEditBusy ? edit : undefined,
      })),
  };
}

export type LibraryFlow = ReturnType<typeof createLibraryFlow>;
