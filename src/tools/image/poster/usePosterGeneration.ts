import { useEffect, useState } from "react";
import { createPosterFlow, type PosterScope } from "./posterFlow";
import { createPosterPage } from "./posterPage";

/** The paid poster and its page, for as long as the page is shown. */
export function usePosterGeneration(scope: PosterScope) {
  const [generation] = useState(() => {
    const flow = createPosterFlow(scope);
    return { flow, page: createPosterPage(flow) };
  });
  useEffect(() => {
    const { flow, page } = generation;
    const stopFollowing = page.open();
    flow.open();
    return () => {
      stopFollowing();
      flow.close();
    };
  }, [generation]);
  return generation;
}
