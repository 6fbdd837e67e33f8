import { createStore } from "zustand/vanilla";
import type { PosterExample } from "./poster";
import type { PosterFlow } from "./posterFlow";

interface PosterPageState {
  /** The user writes the prompt. A quote or another sheet may cover the editor meanwhile. */
  isComposing: boolean;
  example?: PosterExample;
}

/** What lies over the poster page. */
export function createPosterPage(flow: PosterFlow) {
  const store = createStore<PosterPageState>(() => ({ isComposing: false }));

  // A request that was just sent is what the user wants to see.
  flow.store.subscribe(({ receipt }, before) => {
    if (receipt && receipt.requestId !== before.receipt?.requestId)
      store.setState({ isComposing: false, example: undefined });
  });

  function show(change: Partial<PosterPageState>) {
    flow.steps.clearError();
    store.setState(change);
  }

  return {
    store,
    compose: (isComposing: boolean) => show({ isComposing }),
    showExample: (example?: PosterExample) => show({ example }),
    /** The picture goes up, and its user goes on writing. */
    useImage: () => flow.photo.upload(() => show({ isComposing: true })),
  };
}

export type PosterPage = ReturnType<typeof createPosterPage>;

/** What each part of the page is given. */
export interface PosterPartProps {
  flow: PosterFlow;
  page: PosterPage;
}
