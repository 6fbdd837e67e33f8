import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Arrival } from "@/ui/Arrival";
import { Notice } from "@/ui/Notice";

/**
 * What went wrong with the last step. It stands above what was tapped, so the page leads up to it; but not
 * for a timed read, of which the user knows nothing.
 */
export function StepError({ steps }: { steps: Steps }) {
  const { error, timed } = useStore(steps.state);
  if (error === "" || timed) return <Notice text={error} />;
  return (
    <Arrival key={error}>
      <Notice text={error} />
    </Arrival>
  );
}
