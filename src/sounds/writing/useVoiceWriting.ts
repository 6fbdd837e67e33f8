import { useEffect, useRef } from "react";
import { useFlow } from "@/ui/useFlow";
import {
  createVoiceWritingFlow,
  type ScriptField,
  type VoiceWritingOptions,
} from "./voiceWritingFlow";

/** A script for the text field of a page. Another account, team or template needs another key. */
export function useVoiceWriting({
  content,
  apply,
  ...scope
}: Omit<VoiceWritingOptions, "field"> & ScriptField) {
  const field = useRef({ content, apply });
  useEffect(() => {
    field.current = { content, apply };
  });
  return useFlow(() => createVoiceWritingFlow({ ...scope, field: () => field.current }));
}
