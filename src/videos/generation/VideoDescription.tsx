import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { FormPart } from "../page/FormPart";
import { PromptBox, PromptStyles } from "../page/PromptBox";
import { orlimPromptLimit, profileOf } from "./rules/orlimVideoRules";
import type { VideoFormPartProps } from "./videoFlow";

/** What happens in the film, in the user's words or written for them. */
export function VideoDescription({ flow, profileId }: VideoFormPartProps) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const disabled = useLocked(flow);
  const profile = profileOf(profileId);
  const { hint, descriptionTitle, description, aiScript, maxCharacters, styles } = profile;
  return (
    <FormPart icon="book" title={descriptionTitle} note={description}>
      <PromptBox
        flow={flow}
        label="视频提示词"
        placeholder={hint.replaceAll("绿色文字", "蓝色文字")}
        maxLength={orlimPromptLimit(profileId, prompt)}
        most={maxCharacters}
        isTall={profile.photos === 0}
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
      {styles.length > 0 && (
        <PromptStyles flow={flow} rows={styles} isWrapped={profile.wrapsStyles} />
      )}
    </FormPart>
  );
}
