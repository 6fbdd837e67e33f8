import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { formDrafts } from "@/core/storage/drafts";
import { clipboard } from "@/platform/clipboard";
import {
  defaultNovelForm,
  type NovelForm,
  type NovelRoot,
  novelConfig,
  novelRatio,
  readNovelForm,
  switchNovelMode,
  switchNovelTab,
} from "../novelForm";
import {
  novelStorageSuffix,
  readTemplateNovelDraft,
  type StoryTemplateSeed,
} from "../storyTemplates";

export interface StoryFormScope {
  accountId: string;
  teamId: number;
  root: NovelRoot;
  /** The tab to begin in, where that isn't the last one. */
  tab?: number;
  /** What was written elsewhere to be filmed here. */
  story?: string;
  template?: StoryTemplateSeed;
  /** The template gives the text of the story too, not only its kind. */
  isOneClick?: boolean;
}

interface StoryFormState {
  form: NovelForm;
  /** What was written before has been read. */
  ready: boolean;
  message: string;
}

/** A story and the settings of its film, as the user leaves them. */
export function createStoryForm({ accountId, teamId, root, tab, ...start }: StoryFormScope) {
  const { template, isOneClick, story } = start;
  const store = createStore<StoryFormState>(() => ({
    form: defaultNovelForm(root, undefined, isOneClick ? template?.content : ""),
    ready: false,
    message: "",
  }));
  const place = `${accountId}:${teamId}:${novelStorageSuffix(root, template?.id)}`;
  const read = (value: unknown) => readTemplateNovelDraft(value, root, template?.id);
  const drafts = formDrafts(`tarvo.mobile.novel-form.v1:${place}`, read);
  let isOpen = false;

  const say = (message: string) => store.setState({ message });

  /** Keeps what the user has changed; nobody changes a form that is still being read. */
  function replace(change: (form: NovelForm) => NovelForm) {
    const { form, ready } = store.getState();
    if (!ready) return;
    try {
      const next = read(change(form));
      store.setState({ form: next, message: "" });
      drafts.save(next).catch((error) => say(errorText(error, "故事设置保存未确认")));
    } catch (error) {
      say(errorText(error));
    }
  }

  const edit = (change: Partial<NovelForm>) => replace((form) => ({ ...form, ...change }));

  /** Takes a text that was written elsewhere. Whatever the user writes meanwhile stays. */
  async function adopt(content: string, isWanted: (form: NovelForm) => boolean): Promise<boolean> {
    const { form, ready } = store.getState();
    if (!isOpen || !ready || !isWanted(form)) return false;
    const next = readNovelForm({ ...form, content }, root);
    await drafts.save(next);
    if (!isOpen || store.getState().form !== form) return false;
    store.setState({ form: next });
    return true;
  }

  /** Takes the story that was brought along; another one that is here stays. */
  async function bring() {
    const { content } = store.getState().form;
    if (!story || content === story) return;
    if (content.trim() === "") return edit({ content: story });
    const isCopied = await clipboard.write(story).catch(() => false);
    const way = isCopied ? "新故事已复制，清空后点“粘贴”即可带入。" : "清空后可再从原页面带入。";
    say(`这里已有另一个故事，没有替换。${way}`);
  }

  return {
    store,
    root,
    template,
    edit,
    say,
    adopt,
    async open() {
      isOpen = true;
      say("");
      try {
        const { form: last = store.getState().form, notice } = await drafts.read();
        const form = tab && tab !== last.insId ? switchNovelTab(last, tab) : last;
        if (!isOpen) return;
        store.setState({ form, ready: true, message: notice });
        await bring();
      } catch (error) {
        say(errorText(error, "原故事草稿暂时无法读取"));
      }
    },
    close() {
      isOpen = false;
    },
    form: () => store.getState().form,
    chooseTab: (insId: number) => replace((form) => switchNovelTab(form, insId)),
    chooseMode: (modeId: number) => replace((form) => switchNovelMode(form, modeId)),
    chooseRatio: (proportionId: number) => replace((form) => novelRatio(form, proportionId)),
    async paste() {
      try {
        const content = await clipboard.read();
        const { maxToken } = novelConfig(store.getState().form);
        if (content.length > maxToken) say(`内容超过${maxToken}字，请在全屏编辑中调整后使用`);
        else if (isOpen) edit({ content });
      } catch (error) {
        say(errorText(error, "无法读取剪贴板，请手动输入"));
      }
    },
  };
}

export type StoryForm = ReturnType<typeof createStoryForm>;

/** What to tell of a text that is too long for a film; empty otherwise. */
export function overLimit(form: NovelForm): string {
  const { maxToken } = novelConfig(form);
  if (form.content.length <= maxToken) return "";
  return `当前故事正文超过${maxToken}字，请精简后生成，草稿已保留`;
}
