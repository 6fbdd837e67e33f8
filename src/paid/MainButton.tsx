import type { ComponentProps } from "react";
import { Button } from "@/ui/Button";
import { type ToolFlow, useLasting, useWaiting } from "./toolControls";

interface MainButtonProps
  extends Pick<ComponentProps<typeof Button>, "title" | "disabled" | "onPress"> {
  flow: Pick<ToolFlow, "steps">;
}

/** What a page is for. While a step of its flow runs it takes no tap, and shows that if it lasts. */
export function MainButton({ flow, disabled = false, ...button }: MainButtonProps) {
  const isWaiting = useWaiting(flow);
  const isLong = useLasting(isWaiting, 400);
  return (
    <Button
      {...button}
      kind="main"
      disabled={isWaiting || disabled}
      faded={disabled}
      isAtWork={isLong}
    />
  );
}
