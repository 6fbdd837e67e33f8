import { createStore } from "zustand/vanilla";
import type { DrawingFlow, DrawingScope } from "./drawingFlow";
import type { DrawingExample } from "./drawingProfile";

interface DrawingPageState {
  /** What the user works with. A price or a pending drawing covers it meanwhile. */
  sheet?: "composer" | "options" | "example";
  example?: DrawingExample;
}

/** What lies over the drawing page. */
export function createDrawingPage(flow: DrawingFlow, { initialTemplate, restore }: DrawingScope) {
  const isBegun = initialTemplate !== undefined || restore !== undefined;
  const store = createStore<DrawingPageState>(() => (isBegun ? { sheet: "composer" } : {}));
  return {
    store,
    show: (sheet?: DrawingPageState["sheet"], example?: DrawingExample) =>
      store.setState({ sheet, example }),
    async next() {
      if (await flow.next()) store.setState({ sheet: "composer" });
    },
    async startFrom(example: DrawingExample) {
      if (await flow.chooseExample(example)) store.setState({ sheet: "composer" });
    },
  };
}

export type DrawingPage = ReturnType<typeof createDrawingPage>;

/** What each part of the page is given. */
export interface DrawingPartProps {
  flow: DrawingFlow;
  page: DrawingPage;
}
