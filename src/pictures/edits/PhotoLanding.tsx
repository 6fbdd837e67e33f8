import type { ComponentProps } from "react";
import { useStore } from "zustand";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { pendingTitle } from "@/paid/toolWords";
import { ApkGuideLanding } from "@/ui/ApkGuideLanding";
import { Button } from "@/ui/Button";

interface PhotoLandingProps
  extends Omit<ComponentProps<typeof ApkGuideLanding>, "children" | "error"> {
  flow: ToolFlow & { addPhoto(): unknown };
}

/** The page of a tool that has no photo. One can also be deleted while its order is still open. */
export function PhotoLanding({ flow, ...page }: PhotoLandingProps) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const isLocked = useLocked(flow);
  return (
    <ApkGuideLanding {...page} error={error}>
      {isPending ? (
        <Button kind="main" title={pendingTitle} onPress={page.onRecords} />
      ) : (
        <Button kind="main" title="添加图片" disabled={isLocked} onPress={flow.addPhoto} />
      )}
    </ApkGuideLanding>
  );
}
