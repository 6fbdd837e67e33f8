import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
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
  /** What was last searched for. */
  activeSearch: string;
}

interface Listing {
  items: CloudFile[];
  /** How many items there are in all. */
  total: number;
  /** The last page that was read. */
  page: number;
  /** Where the reader is. */
  place: ScrollPlace;
}

export interface LibraryState extends Subject, Listing {
  /** Of the last load that succeeded. */
  summary?: CloudSummary;
  loading: boolean;
  error: string;
  isSearchOpen: boolean;
  /** What the search field holds. */
  search: string;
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

export const currentFolderId = ({ trail, summary }: LibraryState) =>
  trail.at(-1)?.id ?? summary?.root.id;

/** One thing at a time: a load, a preview or an action on the team's files. */
const isLibraryBusy = ({ loading, isEditBusy, edit }: LibraryState) =>
  loading || isEditBusy || edit !== undefined;

const nothing = (): Listing => ({ items: [], total: 0, page: 1, place: { current: 0 } });
const noSearch = { search: "", activeSearch: "" };

/** Browses the library of one team. What the choice has no use for is passed over. */
export function createLibraryFlow(accountId: string, teamId: number, choice: LibraryChoice = {}) {
  const store = createStore<LibraryState>(() => ({
    ...nothing(),
    trail: [],
    isTrash: false,
    ...noSearch,
    loading: false,
    error: "",
    isSearchOpen: false,
    isEditBusy: false,
  }));
  const { getState, setState } = store;
  const newest = createNewest();
  /** The folders above the one that is shown, as they were left. */
  const above = new Map<number, Listing>();
  let isOpen = false;

  /** Only the newest reading may change what is shown. */
  async function read(
    reading: (isCurrent: () => boolean) => Promise<void>,
    onFailure?: (error: unknown) => void,
  ) {
    const isNewest = newest.begin();
    const isCurrent = () => isOpen && isNewest();
    setState({ loading: true, error: "", preview: undefined });
    try {
      await reading(isCurrent);
    } catch (error) {
      if (!isCurrent()) return;
      setState({ error: errorText(error) });
      onFailure?.(error);
    }
    if (isCurrent()) setState({ loading: false });
  }

  /** Reads on until there is something that is offered here. */
  async function readPage(
    { trail, isTrash, activeSearch }: Subject,
    isCurrent: () => boolean,
    from = 1,
  ) {
    const summary = await cloudContext(accountId, teamId);
    const folderId = trail.at(-1)?.id ?? summary.root.id;
    const found: CloudFile[] = [];
    for (let next = from; ; next += 1) {
      const { items, total, page } = await cloudFiles(
        teamId,
        folderId,
        next,
        activeSearch,
        isTrash,
      );
      found.push(...items);
      const isEnough = items.length === 0 || found.some((file) => isOffered(file, choice));
      // Others change the folder too: an empty page is its end, whatever the total says.
      const known = items.length === 0 ? found.length : total;
      if (isEnough || !isCurrent()) return { summary, items: found, total: known, page };
    }
  }

  /** Shows something from its beginning. What was there before stays until it has come. */
  function show(
    change: Partial<Subject> & { search?: string } = {},
    place: ScrollPlace = { current: 0 },
  ) {
    const { trail, isTrash, activeSearch } = getState();
    const subject = { trail, isTrash, activeSearch, ...change };
    return read(async (isCurrent) => {
      const listing = await readPage(subject, isCurrent);
      const root = { id: listing.summary.root.id, name: "团队素材" };
      const way = subject.trail.length > 0 ? subject.trail : [root];
      if (isCurrent()) setState({ ...subject, ...listing, trail: way, place });
    }, dropRefused);
  }

  /** Whoever may no longer see the files must not go on seeing them. A lost connection says nothing. */
  function dropRefused(error: unknown) {
    if (!(error instanceof AccountConnectionError)) setState(nothing());
  }

  /** Reads what has come to the folder, and leaves the reader where he is. */
  const renew = () =>
    read(async (isCurrent) => {
      const first = await readPage(getState(), isCurrent);
      if (!isCurrent()) return;
      const { items, page } = getState();
      const isLong = first.total > first.items.length;
      setState(isLong ? { ...first, items: joined(first.items, items), page } : first);
    }, dropRefused);

  const loadMore = () =>
    read(async (isCurrent) => {
      const shown = getState();
      const next = await readPage(shown, isCurrent, shown.page + 1);
      const items = joined(shown.items, next.items);
      if (isCurrent()) setState({ ...next, items, total: Math.max(next.total, items.length) });
    });

  function openFolder({ id, name }: CloudFile) {
    const { trail, activeSearch, items, total, page, place } = getState();
    const here = trail.at(-1);
    if (here && activeSearch === "") above.set(here.id, { items, total, page, place });
    return show({ trail: [...trail, { id, name }], ...noSearch });
  }

  function openTrail(depth: number) {
    const trail = getState().trail.slice(0, depth);
    const id = trail.at(-1)?.id ?? 0;
    const listing = above.get(id);
    above.delete(id);
    setState({ managed: undefined });
    if (!listing) return show({ trail, ...noSearch });
    setState({ ...listing, trail, ...noSearch });
    return renew();
  }

  function openPreview(file: CloudFile) {
    return read(async (isCurrent) => {
      await cloudContext(accountId, teamId);
      const preview = await readPreview(accountId, file);
      if (isCurrent()) setState({ preview });
    });
  }

  function showFailure(error: unknown) {
    if (isOpen) setState({ error: errorText(error) });
  }

  async function select(file: CloudFile, selection: Selection) {
    try {
      demandOffered(file, selection);
      await selection.onSelect?.(file);
    } catch (error) {
      showFailure(error);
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
    if (state.isTrash) {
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
    await showRoot(!state.isTrash);
  }

  function showRoot(isTrash: boolean) {
    setState({ managed: undefined });
    return show({ isTrash, trail: getState().trail.slice(0, 1), ...noSearch });
  }

  /** Shows an item as it is after an action, and whatever else has changed. */
  function onEdited(changed: CloudFile) {
    above.clear();
    const { items, total, page, isTrash } = getState();
    const isHere = isTrash
      ? changed.status === "trashed"
      : changed.status === "ready" && changed.parentId === currentFolderId(getState());
    const left = items.flatMap((item) => {
      if (item.id !== changed.id) return [item];
      return isHere ? [changed] : [];
    });
    const gone = items.length - left.length;
    // What stood on the next page has moved up, so the last one is read again.
    setState({ items: left, total: total - gone, page: page - gone, managed: undefined });
    return renew();
  }

  return {
    store,
    view,
    takeUploaded,
    renew,
    loadMore,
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
    },
    refresh() {
      above.clear();
      setState({ sheet: undefined, managed: undefined });
      return show();
    },
    async submitSearch() {
      const state = getState();
      if (!isLibraryBusy(state)) await show({ activeSearch: state.search });
    },
    /** Gives whether there was a way up. */
    goUp() {
      const { isTrash, trail } = getState();
      if (isTrash) showRoot(false);
      else if (trail.length > 1) openTrail(trail.length - 1);
      return isTrash || trail.length > 1;
    },
    openEdit: (edit: LibraryEdit) => setState({ edit, managed: undefined, sheet: undefined }),
    manage: (file: CloudFile) =>
      setState(({ managed }) => ({ managed: managed?.id === file.id ? undefined : file })),
    closeEdit: () => setState({ edit: undefined, isEditBusy: false }),
    setEditBusy: (isEditBusy: boolean) => setState({ isEditBusy }),
    setSearch: (search: string) => setState({ search }),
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

/** The first list, and what only the second has. */
function joined(one: CloudFile[], other: CloudFile[]): CloudFile[] {
  const ids = new Set(one.map(({ id }) => id));
  return [...one, ...other.filter(({ id }) => !ids.has(id))];
}
