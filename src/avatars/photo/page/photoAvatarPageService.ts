import type { PhotoInput } from "@/paid/photoInput";
import type { CharacterFlow } from "../character/characterFlow";
import type { PhotoAvatarFlow } from "../film/photoAvatarFlow";
import type { PhotoAvatarForm } from "../film/photoAvatarForm";
import type { TeamSpeechFlow } from "../speech/teamSpeechFlow";

/** What stands behind the page of the photo that speaks, and where the page leads. */
export interface PhotoAvatarPageService {
  flow: PhotoAvatarFlow;
  character: CharacterFlow;
  teamSpeech: TeamSpeechFlow;
  /** A photo of the phone that is to become a character. */
  ownPhoto: PhotoInput;
  /** The page was opened with the description of a template's character. */
  isFromTemplate: boolean;
  /** The form can't be changed now. */
  disabled: boolean;
  /** The user waits for a price. */
  isAtWork: boolean;
  /** Something that was paid for waits to be looked at. */
  isPending: boolean;
  error: string;
  onEdit(change: Partial<PhotoAvatarForm>): unknown;
  /** Reads which voices the team has. */
  onTeamVoices(): unknown;
  onPickAudio(): void;
  onMyAudio(): void;
  /** Calls back when nothing was recorded. */
  onRecording(cancel: () => void): unknown;
  /** These three show what is still on its way; false where there is nothing. */
  showWriting(): boolean;
  showLink(): boolean;
  showAudioLink(): boolean;
  onWriting(topic: string, limit: number): unknown;
  /** True once the words or the sound of a film are being read. */
  onExtractText(link: string): Promise<boolean>;
  onExtractAudio(link: string): Promise<boolean>;
  onGenerateCharacter(): unknown;
  onGenerate(): unknown;
  onRecords(): void;
}
