import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Arrival } from "@/ui/Arrival";
import { Notice } from "@/ui/Notice";

/**
 * What went wrong last. It stands above what was tapped, so the page leads up to it; but not for a timed read
 * that failed, of which the user knows nothing.
 */
export function StepError({ steps }: { steps: Steps }) {
  const { error, timed, failed } = useStore(steps.state);
  if (error === "" || (timed && failed)) return <Notice text={error} />;
  return (
    <Arrival key={error}>
      <Notice text={error} />
    </Arrival>
  );
}
