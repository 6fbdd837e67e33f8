import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { demand } from "@/core/records";
import { cloudContext, cloudFileInfo, cloudFiles, cloudPreview } from "../cloudCalls";
import type { CloudFile, CloudSummary, SignedMedia } from "../cloudRecords";
import { demandOffered, type LibraryChoice } from "./libraryChoice";
import type { LibraryEdit } from "./managementFlow";

interface Place {
  id: number;
  name: string;
}

interface LibraryState {
  /** Of the last load that succeeded. */
  summary?: CloudSummary;
  /** The folders from the root down to the one that is shown. */
  trail: Place[];
  items: CloudFile[];
  /** How many items the whole listing has. */
  total: number;
  page: number;
  isTrash: boolean;
  loading: boolean;
  error: string;
  /** What the search field holds, and what was last searched for. */
  search: string;
  activeSearch: string;
  isSearchOpen: boolean;
  isMenuOpen: boolean;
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

interface Listing {
  /** Without one the root is read, and the trail begins anew. */
  folderId?: number;
  page?: number;
  /** Adds the page to the items that are shown. */
  append?: boolean;
}

export const currentFolderId = ({ trail, summary }: LibraryState) =>
  trail.at(-1)?.id ?? summary?.root.id;

/** One thing at a time: a load, a preview or an action on the team's files. */
export const isLibraryBusy = ({ loading, isEditBusy, edit }: LibraryState) =>
  loading || isEditBusy || edit !== undefined;

const noSearch = { search: "", activeSearch: "" };

/** Browses the library of one team. */
export function createLibraryFlow(accountId: string, teamId: number) {
  const store = createStore<LibraryState>(() => ({
    trail: [],
    items: [],
    total: 0,
    page: 1,
    isTrash: false,
    loading: false,
    error: "",
    ...noSearch,
    isSearchOpen: false,
    isMenuOpen: false,
    isEditBusy: false,
  }));
  const { getState, setState } = store;
  let isOpen = false;
  let latest = 0;

  /** Only the newest reading may change what is shown. */
  async function read(
    reading: (isCurrent: () => boolean) => Promise<void>,
    onFailure?: () => void,
  ) {
    latest += 1;
    const own = latest;
    const isCurrent = () => isOpen && own === latest;
    setState({ loading: true, error: "" });
    try {
      await reading(isCurrent);
    } catch (error) {
      if (!isCurrent()) return;
      setState({ error: errorText(error) });
      onFailure?.();
    }
    if (isCurrent()) setState({ loading: false });
  }

  function load({ folderId, page = 1, append = false }: Listing = {}) {
    const { isTrash, activeSearch } = getState();
    setState({ preview: undefined });
    const readPage = async (isCurrent: () => boolean) => {
      const summary = await cloudContext(accountId, teamId);
      const folder = folderId ?? summary.root.id;
      const listing = await cloudFiles(teamId, folder, page, activeSearch, isTrash);
      if (!isCurrent()) return;
      const shown = append ? getState().items : [];
      const isNew = ({ id }: CloudFile) => shown.every((item) => item.id !== id);
      const items = [...shown, ...listing.items.filter(isNew)];
      // Others change the folder too: after its last page nothing more comes.
      const total = listing.items.length > 0 ? listing.total : items.length;
      setState({ summary, items, total, page: listing.page });
      if (folderId === undefined) setState({ trail: [rootPlace(summary)] });
    };
    return read(readPage, () => {
      if (!append) setState({ items: [], total: 0 });
    });
  }

  /** Shows what changed in the folder that is open. */
  const reload = () => load({ folderId: currentFolderId(getState()) });

  function openPlace(trail: Place[]) {
    setState({ trail, managed: undefined, ...noSearch });
    return load({ folderId: trail.at(-1)?.id });
  }

  function openPreview(file: CloudFile) {
    return read(async (isCurrent) => {
      await cloudContext(accountId, teamId);
      const preview = await signedOrPlain(file, isCurrent);
      if (isCurrent()) setState({ preview });
    });
  }

  /** Pictures and films can also be shown without a signed address: they are then read in full. */
  async function signedOrPlain(file: CloudFile, isCurrent: () => boolean): Promise<SignedMedia> {
    try {
      return await cloudPreview(teamId, file.id, accountId);
    } catch (error) {
      if (!isCurrent() || !/^(image|video)\//.test(file.mime)) throw error;
    }
    const record = await cloudFileInfo(teamId, file.id, accountId);
    const isSame = record.id === file.id && record.mime === file.mime;
    const isReady = record.status === "ready" && record.kind === "file";
    demand(isSame && isReady, "所选素材已变化，请重新选择");
    return { file: record, url: "" };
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
    if (!selection.onSelect) return reload();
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
    if (file.kind === "folder") return openPlace([...state.trail, placeOf(file)]);
    return selection.onSelect ? select(file, selection) : openPreview(file);
  }

  async function toggleTrash() {
    const state = getState();
    if (isLibraryBusy(state)) return;
    const { summary, isTrash, trail } = state;
    setState({
      isTrash: !isTrash,
      isSearchOpen: false,
      isMenuOpen: false,
      managed: undefined,
      trail: summary ? [rootPlace(summary)] : trail,
      ...noSearch,
    });
    await load();
  }

  async function submitSearch() {
    const state = getState();
    if (isLibraryBusy(state)) return;
    setState({ activeSearch: state.search });
    await reload();
  }

  function openEdit(edit: LibraryEdit) {
    setState({ edit, managed: undefined, isMenuOpen: false });
  }

  return {
    store,
    reload,
    view,
    takeUploaded,
    toggleTrash,
    submitSearch,
    openEdit,
    open() {
      isOpen = true;
      return load();
    },
    /** What is still on its way is dropped. */
    close() {
      isOpen = false;
      latest += 1;
    },
    openTrail: (depth: number) => openPlace(getState().trail.slice(0, depth)),
    refresh() {
      setState({ isMenuOpen: false, managed: undefined });
      return reload();
    },
    loadMore: () =>
      load({ folderId: currentFolderId(getState()), page: getState().page + 1, append: true }),
    manage: (file: CloudFile) =>
      setState(({ managed }) => ({ managed: managed?.id === file.id ? undefined : file })),
    closeEdit: () => setState({ edit: undefined, isEditBusy: false }),
    setEditBusy: (isEditBusy: boolean) => setState({ isEditBusy }),
    onEdited() {
      setState({ managed: undefined });
      return reload();
    },
    setSearch: (search: string) => setState({ search }),
    toggleSearch: () => setState(({ isSearchOpen }) => ({ isSearchOpen: !isSearchOpen })),
    toggleMenu: () => setState(({ isMenuOpen }) => ({ isMenuOpen: !isMenuOpen })),
    closePreview: () => setState({ preview: undefined }),
  };
}

export type LibraryFlow = ReturnType<typeof createLibraryFlow>;

const placeOf = ({ id, name }: CloudFile): Place => ({ id, name });
const rootPlace = ({ root }: CloudSummary): Place => ({ id: root.id, name: "团队素材" });
