import { useState } from "react";
import { Button } from "@/ui/Button";

interface StepButtonProps {
  text: string;
  primary?: boolean;
  disabled: boolean;
  onPress(): unknown;
}

/** Starts a step of a flow, and shows for as long as it lasts that it is the one at work. */
export function StepButton({ text, primary = false, disabled, onPress }: StepButtonProps) {
  const [isAtWork, setAtWork] = useState(false);
  async function press() {
    setAtWork(true);
    await onPress();
    setAtWork(false);
  }
  return (
    <Button
      kind={primary ? "main" : "link"}
      title={text}
      disabled={disabled}
      faded={disabled && !isAtWork}
      isAtWork={isAtWork}
      onPress={press}
    />
  );
}
