import { templateText } from "@/templates/templateTexts";
import { WritingScreen } from "./WritingScreen";

interface ApkLyricWritingScreenProps {
  accountId: string;
  teamId: number;
  /** The template in whose style the words are to be written. */
  initialTemplate?: { id: number };
  onBack(): void;
}

export const ApkLyricWritingScreen = ({
  accountId,
  teamId,
  initialTemplate,
  onBack,
}: ApkLyricWritingScreenProps) => (
  <WritingScreen
    accountId={accountId}
    teamId={teamId}
    profileId={317}
    initialTopic={initialTemplate && templateText(initialTemplate.id)}
    onBack={onBack}
    onOpen={() => {}}
  />
);
