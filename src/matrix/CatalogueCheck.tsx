import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import type { MatrixFlow } from "./matrixFlow";

/** Leads on where the computer has not told what it has. */
export function CatalogueCheck({ flow }: { flow: MatrixFlow }) {
  const asked = useStore(flow.catalogue.store, ({ state }) => state);
  const busy = useStore(flow.steps.state, isUserBusy);
  if (asked !== "expired" && asked !== "unconfirmed") return null;
  return (
    <Button kind="link" title="核对原项目目录" disabled={busy} onPress={flow.checkCatalogue} />
  );
}
