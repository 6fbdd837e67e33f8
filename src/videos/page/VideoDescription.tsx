/*
 * Joins the prompt box with the texts and limits of the tool's profile. The box, the script button
 * and the style chips work on the same flow, so a chip's text appears in the box at once.
 */
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { orlimPromptLimit, profileOf } from "../rules/orlimVideoRules";
import { FormPart } from "./FormPart";
import { PromptBox, PromptStyles } from "./PromptBox";
import type { VideoFormPartProps } from "./videoFlow";

/**
 * Profiles that offer style chips: 302 and 408 show them wrapped, 348 and 417 in a line that
 * scrolls.
 */
const withStyles = [302, 348, 408, 417];

/** What happens in the film, in the user's words or written for them. */
export function VideoDescription({ flow, profileId }: VideoFormPartProps) {
  // Read here too because the length limit is worked out from the current prompt, and the script
  // button is offered only while the prompt is blank; spaces alone count as blank.
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const disabled = useLocked(flow);
  const profile = profileOf(profileId);
  const { hint, descriptionTitle, description, aiScript, maxCharacters } = profile;
  return (
    <FormPart icon="book" title={descriptionTitle} note={description}>
      <PromptBox
        flow={flow}
        label="视频提示词"
        placeholder={hint.replaceAll("绿色文字", "蓝色文字")}
        maxLength={orlimPromptLimit(profileId, prompt)}
        most={maxCharacters}
        isTall={profileId === 301 || profileId === 405}
      >
        {aiScript.title !== "" && prompt.trim() === "" && (
          <Button
            kind="link"
            title={aiScript.title}
            disabled={disabled}
            onPress={flow.openScript}
          />
        )}
      </PromptBox>
      {withStyles.includes(profileId) && (
        <PromptStyles
          flow={flow}
          rows={profile.styles}
          isWrapped={profileId === 302 || profileId === 408}
        />
      )}
    </FormPart>
  );
}
