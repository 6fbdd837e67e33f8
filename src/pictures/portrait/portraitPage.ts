import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { demand } from "@/core/records";
import { chooseReferenceImage, type ReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";
import { portrait } from "./portrait";
import type { PortraitFlow } from "./portraitFlow";

/** A style as the gallery shows it. */
export interface PortraitTemplate {
  id: number;
  title: string;
  imageUrl: string;
}

interface PortraitPageState {
  view: "home" | "library" | "detail";
  /** The one that the library shows. */
  channelId: number;
  /** How often a channel was opened. Each time it begins at its top. */
  openings: number;
  template?: PortraitTemplate;
  /** Where the template was chosen. */
  from: "home" | "library";
  /** What lies over the page. */
  sheet?: "channels" | "notice";
  isShowingRecords: boolean;
  /** Chosen on the phone, not yet in the team's library. */
  picked?: ReferenceImage;
  /** The phone's own copy of the photo, which shows at once. */
  photo: string;
  error: string;
}

const templates = portrait.detailList.flatMap(({ detailList }) => detailList);

/** Where the user is in the gallery, and the way of a photo from the phone into the form. */
export function createPortraitPage(flow: PortraitFlow, initialTemplate?: PortraitTemplate) {
  const store = createStore<PortraitPageState>(() => ({
    view: initialTemplate ? "detail" : "home",
    channelId: portrait.detailList[0]?.id ?? 0,
    openings: 0,
    template: initialTemplate,
    from: "home",
    isShowingRecords: false,
    photo: "",
    error: "",
  }));
  const { getState, setState } = store;
  /** How far each view was scrolled. */
  const places = { home: { current: 0 }, library: { current: 0 }, detail: { current: 0 } };

  // A draft that is taken up again brings its template, and a request that is pending its card.
  flow.store.subscribe(({ ready, form, receipt }, before) => {
    const isNew = !before.ready || form.templateId !== before.form.templateId;
    const template = templates.find(({ id }) => id === form.templateId);
    if (ready && isNew && template) setState({ view: "detail", template });
    if (receipt && receipt.requestId !== before.receipt?.requestId)
      setState({ isShowingRecords: true, picked: undefined });
  });

  /** Gives whether there was a view to go back to. */
  function back(): boolean {
    const { view, from } = getState();
    setState({ error: "" });
    if (view === "home" || (view === "detail" && initialTemplate)) return false;
    setState({ view: view === "detail" ? from : "home" });
    return true;
  }

  function openTemplate(template: PortraitTemplate) {
    // Choosing a template already shows it.
    const { view, from } = getState();
    if (!flow.selectTemplate(template.id)) return;
    const origin = view === "detail" ? from : view;
    setState({ view: "detail", template, from: origin, photo: "", error: "" });
  }

  async function choosePhoto() {
    if (flow.isLocked()) return;
    setState({ sheet: undefined });
    try {
      const [picked] = (await chooseReferenceImage("library")).assets ?? [];
      if (!picked) return;
      demand(!getState().picked, "请先核对原照片上传");
      setState({ picked });
    } catch (error) {
      setState({ error: errorText(error, "暂时无法读取图片") });
    }
  }

  /** Takes the uploaded photo over, unless the user has turned to something else meanwhile. */
  async function takePhoto(picked: ReferenceImage | undefined, file: CloudFile) {
    const isWanted = () => picked !== undefined && getState().picked === picked;
    demand(isWanted(), "原写真页面已变化，上传回执已保留");
    await flow.selectSource(file, isWanted);
    setState({ photo: picked?.uri, picked: undefined, error: "" });
  }

  return {
    store,
    places,
    back,
    openTemplate,
    choosePhoto,
    takePhoto,
    cancelUpload: () =>
      setState({ picked: undefined, error: "本次选择已取消，原上传回执仍可核对" }),
    openChannel(channelId: number) {
      places.library.current = 0;
      const openings = getState().openings + 1;
      setState({ view: "library", channelId, openings, sheet: undefined });
    },
    showSheet: (sheet?: PortraitPageState["sheet"]) => setState({ sheet }),
    showRecords: (isShowingRecords: boolean) => setState({ isShowingRecords }),
  };
}

export type PortraitPage = ReturnType<typeof createPortraitPage>;

/** What each view of the gallery is given. */
export interface PortraitViewProps {
  flow: PortraitFlow;
  page: PortraitPage;
  onBack(): void;
  onBilling(): void;
}
