import type { ReactNode } from "react";
import { createStore } from "zustand/vanilla";
import type { RecordsView } from "@/paid/records/useRecords";
import { findPortrait, type PortraitTemplate, portrait } from "./portrait";
import type { PortraitFlow } from "./portraitFlow";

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
}

/** Where the user is in the gallery. */
export function createPortraitPage(flow: PortraitFlow, initialTemplate?: PortraitTemplate) {
  const store = createStore<PortraitPageState>(() => ({
    view: initialTemplate ? "detail" : "home",
    channelId: portrait.detailList[0]?.id ?? 0,
    openings: 0,
    template: initialTemplate,
    from: "home",
  }));
  const { getState, setState } = store;
  /** How far each view was scrolled. */
  const places = { home: { current: 0 }, library: { current: 0 }, detail: { current: 0 } };

  // A draft that is taken up again brings its template.
  flow.store.subscribe(({ ready, form }, before) => {
    const isNew = !before.ready || form.templateId !== before.form.templateId;
    const template = findPortrait(form.templateId);
    if (ready && isNew && template) setState({ view: "detail", template });
  });

  /** Gives whether there was a view to go back to. */
  function back(): boolean {
    const { view, from } = getState();
    flow.steps.clearError();
    if (view === "home" || (view === "detail" && initialTemplate)) return false;
    setState({ view: view === "detail" ? from : "home" });
    return true;
  }

  function openTemplate(template: PortraitTemplate) {
    // Choosing a template already shows it.
    const { view, from } = getState();
    const isTaken = flow.selectTemplate(template.id);
    // What keeps the form from changing shows beside the template before.
    const shown = isTaken ? template : getState().template;
    if (shown) setState({ view: "detail", template: shown, from: view === "detail" ? from : view });
  }

  function openChannel(channelId: number) {
    places.library.current = 0;
    const openings = getState().openings + 1;
    setState({ view: "library", channelId, openings, sheet: undefined });
  }

  const showSheet = (sheet?: PortraitPageState["sheet"]) => setState({ sheet });

  return { store, places, back, openTemplate, openChannel, showSheet };
}

type PortraitPage = ReturnType<typeof createPortraitPage>;

/** What each view of the gallery is given. */
export interface PortraitViewProps {
  flow: PortraitFlow;
  page: PortraitPage;
  records: RecordsView;
  /** Tells of portraits that are pending on the pages of templates. */
  templateOrders: ReactNode;
  onBack(): void;
  onBilling(): void;
}
