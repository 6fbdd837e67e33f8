/*
 * Connects the script sheet to the flow: the sheet gets the form's picture, template and settings,
 * and hands its result to applyScript.
 */
import { useStore } from "zustand";
import { orlimPresetUrl } from "../profiles/orlimPreset";
import { OrlimScriptSheet } from "../scripts/OrlimScriptSheet";
import type { VideoFormPartProps } from "./videoFlow";

/** Where the words of the film can be written by a model. */
export function VideoScript({ flow, profileId }: VideoFormPartProps) {
  const isOpen = useStore(flow.script, (state) => state.isOpen);
  const form = useStore(flow.store, (state) => state.form);
  const { duration, resolution, ratio, preset, references, template } = form;
  // The preset comes before the first reference as the source, the same order that editVideoForm
  // checks a script against. A preview address exists just for a preset.
  return (
    <OrlimScriptSheet
      visible={isOpen}
      accountId={flow.accountId}
      teamId={flow.teamId}
      profileId={profileId}
      templateId={template?.id}
      source={preset ?? references[0]}
      referencePreviewUrl={preset && orlimPresetUrl(preset)}
      videoContext={{ duration, resolution, ratio }}
      onClose={flow.closeScript}
      onApply={flow.applyScript}
    />
  );
}
