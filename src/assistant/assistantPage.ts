import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { chooseReferenceImage } from "@/library/chooseReferenceImage";
import type { AssistantCard } from "./assistantCatalog";

type AssistantMode = "chat" | "settings" | "voices" | "font" | "model";

interface PageState {
  mode: AssistantMode;
  /** The mode was reached by going back. */
  isReturning: boolean;
  /** The list of models was opened from the editor, and leads back there. */
  isModelForEditor: boolean;
  isEditorOpen: boolean;
  isDrawerOpen: boolean;
  isMenuOpen: boolean;
  isVoiceInput: boolean;
  card?: AssistantCard["key"];
  instruction: string;
  /** The address of a picture, or nothing. */
  attachment: string;
  /** A new object each time, so that a notice that comes again is seen again. */
  notice: { text: string };
  editedField?: "nickname" | "address";
}

const silence = { text: "" };

/** What each account and team has written and not sent, for when the page is opened again. */
const unsent = new Map<string, string>();

/** What the user sees and holds on the assistant's page. */
export function createAssistantPage(accountId: string, teamId: number) {
  const writer = `${accountId}:${teamId}`;
  const store = createStore<PageState>(() => ({
    mode: "chat",
    isReturning: false,
    isModelForEditor: false,
    isEditorOpen: false,
    isDrawerOpen: false,
    isMenuOpen: false,
    isVoiceInput: false,
    instruction: unsent.get(writer) ?? "",
    attachment: "",
    notice: silence,
  }));
  store.subscribe(({ instruction }) => unsent.set(writer, instruction));
  const show = store.setState;
  const say = (text: string) => show({ notice: { text } });

  const openSetting = (mode: AssistantMode) => show({ mode, isReturning: false, notice: silence });

  const pick = async (source: "camera" | "library", use: (address: string) => void) => {
    show({ isMenuOpen: false });
    try {
      const [picture] = (await chooseReferenceImage(source)).assets ?? [];
      if (picture) use(picture.uri);
    } catch (error) {
      say(errorText(error, "暂时无法读取图片"));
    }
  };

  return {
    store,
    show,
    say,
    selectCard: (card: AssistantCard["key"]) => show({ card, notice: silence }),
    suggest: (instruction: string) => show({ instruction, card: undefined }),
    openEditor: () => show({ isEditorOpen: true, notice: silence }),
    send() {
      const isBlank = store.getState().instruction.trim() === "";
      say(isBlank ? "请输入指令" : "当前助手任务服务暂不可用，请稍后再试");
    },
    attach: (source: "camera" | "library") => pick(source, (attachment) => show({ attachment })),
    changeAvatar: () => pick("library", () => say("当前助手头像保存服务暂不可用，请稍后再试")),
    startTask: () =>
      show({
        mode: "chat",
        isDrawerOpen: false,
        instruction: "",
        attachment: "",
        card: undefined,
        notice: silence,
      }),
    openSettings() {
      show({ isDrawerOpen: false });
      openSetting("settings");
    },
    openSetting,
    openModelsFromEditor() {
      show({ isModelForEditor: true, isEditorOpen: false });
      openSetting("model");
    },
    edit: (editedField: PageState["editedField"]) => show({ editedField, notice: silence }),
    /** Gives whether there was a way back within the page. */
    goBack(): boolean {
      const { mode, isModelForEditor } = store.getState();
      if (mode === "chat") return false;
      const isLeaving = mode === "settings" || isModelForEditor;
      show({
        mode: isLeaving ? "chat" : "settings",
        isReturning: true,
        isEditorOpen: isModelForEditor,
        isModelForEditor: false,
        notice: silence,
      });
      return true;
    },
  };
}

export type AssistantPage = ReturnType<typeof createAssistantPage>;
