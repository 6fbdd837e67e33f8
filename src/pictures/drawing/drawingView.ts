import { createStore, type StoreApi } from "zustand/vanilla";
import type { ReferenceImage } from "@/library/chooseReferenceImage";
import type { DrawingExample } from "./drawingProfile";

export type DrawingSheet = "composer" | "options" | "models" | "example" | "upload";

interface DrawingViewState {
  /** What lies over the page. */
  sheet?: DrawingSheet;
  example?: DrawingExample;
  /** Chosen on the phone, not yet in the team's library. */
  picked?: ReferenceImage;
  /** The request that the service says it never received. */
  missing?: string;
}

/** What the page shows beside the drawing itself. */
export type DrawingView = StoreApi<DrawingViewState>;

export const createDrawingView = (): DrawingView => createStore(() => ({}));
