import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import type { MatrixFlow } from "./matrixFlow";

/** Leads on where the computer has not told what it has. */
export function CatalogueCheck({ flow }: { flow: MatrixFlow }) {
  const asked = useStore(flow.catalogue.store, ({ state }) => state);
  const steps = useStore(flow.steps.state);
  // After a failure nothing is asked about by itself.
  const isHeldUp = asked === "pending" && steps.failed;
  if (asked !== "expired" && asked !== "unconfirmed" && !isHeldUp) return null;
  return (
    <Button
      kind="link"
      title="核对原项目目录"
      disabled={isUserBusy(steps)}
      onPress={flow.checkCatalogue}
    />
  );
}
