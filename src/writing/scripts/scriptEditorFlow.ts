import { createStore } from "zustand/vanilla";
import {
  readScriptDrafts,
  type ScriptDraft,
  saveScriptDraft,
  scriptsKey,
} from "@/core/storage/scriptDrafts";

interface Fields {
  /** Of the draft that is being edited; empty for a new one. */
  id: string;
  title: string;
  body: string;
}

interface EditorState extends Fields {
  drafts: ScriptDraft[];
  /** The stored drafts were read; nothing is saved before. */
  ready: boolean;
  isSaving: boolean;
  /** Why the list starts afresh, if it does. */
  notice: string;
  /** To be edited next, once the user agrees to lose what was typed. */
  next?: ScriptDraft;
  /** What the user has to know before going on. */
  alert?: { title: string; note: string };
}

const empty: Fields = { id: "", title: "", body: "" };
/** Who looks something up elsewhere finds what was typed as it was. */
const unsaved = new Map<string, Fields>();

/** The scripts that a team's writer keeps on this phone. */
export function createScriptEditorFlow(member: { accountId: string; teamId: number }) {
  const key = scriptsKey(member);
  const store = createStore<EditorState>(() => ({
    ...(unsaved.get(key) ?? empty),
    drafts: [],
    ready: false,
    isSaving: false,
    notice: "",
  }));

  const say = (title: string, note: string) => store.setState({ alert: { title, note } });

  async function open() {
    store.setState({ alert: undefined });
    try {
      store.setState({ ...(await readScriptDrafts(key)), ready: true });
    } catch {
      say("脚本读取失败", "为保护本地数据，已禁止覆盖，请重试。");
    }
  }

  function write(fields: Partial<Fields>) {
    store.setState(fields);
    const { id, title, body } = store.getState();
    unsaved.set(key, { id, title, body });
  }

  /** Whether something was typed that no draft holds. */
  function isUnsaved() {
    const { id, title, body, drafts } = store.getState();
    const stored = drafts.find((draft) => draft.id === id) ?? empty;
    return title !== stored.title || body !== stored.body;
  }

  function edit(draft: ScriptDraft) {
    if (isUnsaved() && !store.getState().next) return store.setState({ next: draft });
    const { id, title, body } = draft;
    store.setState({ next: undefined });
    write({ id, title, body });
  }

  async function save() {
    const { ready, isSaving, id, title, body } = store.getState();
    if (!ready || isSaving) return;
    if (title.trim() === "" || body.trim() === "") return say("请补全脚本", "填写标题与正文后保存");
    const updatedAt = Date.now();
    const draft = { id: id || String(updatedAt), title: title.trim(), body, updatedAt };
    store.setState({ isSaving: true });
    try {
      store.setState({ drafts: await saveScriptDraft(key, draft) });
      const written = store.getState();
      const isSame = written.id === id && written.title === title && written.body === body;
      // Who wrote on meanwhile goes on with the same draft.
      write(isSame ? empty : { id: written.id || draft.id });
    } catch {
      say("保存失败", "正文仍保留，请重试");
    }
    store.setState({ isSaving: false });
  }

  return {
    store,
    open,
    close() {},
    write,
    edit,
    /** Goes on with what was typed. */
    stay: () => store.setState({ next: undefined }),
    cancel: () => write(empty),
    save,
    dismiss: () => store.setState({ alert: undefined }),
  };
}

export type ScriptEditorFlow = ReturnType<typeof createScriptEditorFlow>;
