import { type ComponentProps, useState } from "react";
import { Button } from "@/ui/Button";

interface StepButtonProps extends Pick<ComponentProps<typeof Button>, "title" | "kind"> {
  disabled: boolean;
  onPress(): unknown;
}

/** Starts a step of a flow, and shows for as long as it lasts that it is the one at work. */
export function StepButton({ disabled, onPress, ...button }: StepButtonProps) {
  const [isAtWork, setAtWork] = useState(false);
  async function press() {
    setAtWork(true);
    await onPress();
    setAtWork(false);
  }
  return (
    <Button
      {...button}
      disabled={disabled}
      faded={disabled && !isAtWork}
      isAtWork={isAtWork}
      onPress={press}
    />
  );
}
