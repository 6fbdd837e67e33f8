import { useEffect, useState } from "react";
import { useStore } from "zustand";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile } from "@/library/cloudRecords";
import { unlessGone } from "@/library/upload/knownUploads";
import type { ToolFlow } from "./toolControls";

/** Whether the library has a form's file no more. That may be why a step failed, so it is asked then. */
export function useDeleted(
  { steps }: Pick<ToolFlow, "steps">,
  accountId: string,
  file?: CloudFile,
): boolean {
  const hasFailed = useStore(steps.state, ({ failed }) => failed);
  const [deletedId, setDeleted] = useState<number>();
  const { id, workspaceId } = file ?? {};
  useEffect(() => {
    if (!hasFailed || id === undefined || workspaceId === undefined) return;
    cloudPreview(workspaceId, id, accountId)
      .catch(unlessGone)
      .then(
        (found) => !found && setDeleted(id),
        () => {},
      );
  }, [hasFailed, id, workspaceId, accountId]);
  return id !== undefined && id === deletedId;
}
