import type { ComponentType } from "react";
import { PhotoAvatarServiceScreen } from "@/avatars/photo/PhotoAvatarServiceScreen";
import { VideoAvatarServiceScreen } from "@/avatars/talking/VideoAvatarServiceScreen";
import { FashionServiceScreen } from "@/fashion/FashionServiceScreen";
import { OneClickStory } from "@/novels/OneClickStory";
import { CutoutServiceScreen } from "@/pictures/cutout/CutoutServiceScreen";
import { ApkImageEditScreen } from "@/pictures/instruction/ApkImageEditScreen";
import { InteriorServiceScreen } from "@/pictures/interior/InteriorScreen";
import { ApkMuscleScreen } from "@/pictures/muscle/MuscleScreen";
import { OutpaintServiceScreen } from "@/pictures/outpaint/OutpaintScreen";
import { PortraitServiceScreen } from "@/pictures/portrait/PortraitScreen";
import { ApkPosterScreen } from "@/pictures/poster/PosterScreen";
import { ApkRepairScreen } from "@/pictures/repair/RepairScreen";
import { PhotoTranslationServiceScreen } from "@/pictures/translation/PhotoTranslationServiceScreen";
import { RealtimeVoiceScreen } from "@/sounds/call/RealtimeVoiceScreen";
import { MusicServiceScreen } from "@/sounds/music/MusicServiceScreen";
import { TextSpeechServiceScreen } from "@/sounds/speech/TextSpeechServiceScreen";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { DanceServiceScreen } from "@/videos/dance/DanceServiceScreen";
import { NativeEffectVideoServiceScreen } from "@/videos/effects/NativeEffectVideoServiceScreen";
import { NativeReferenceVideoServiceScreen } from "@/videos/reference/NativeReferenceVideoServiceScreen";
import { ApkLyricWritingScreen } from "@/writing/ApkLyricWritingScreen";
import { PptServiceScreen } from "@/writing/slides/PptServiceScreen";

/** What every tool's screen is given. */
export interface ToolInputs {
  /** The id under which the tool was opened: some screens serve several. */
  profileId: number;
  accountId: string;
  teamId: number;
  /** The template in whose style the work is to be made. */
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  /** Leads to plans and points. */
  onBilling(): void;
}

/**
 * The screens of the tools that have a page of their own. A module runs when it is first named, so each
 * row waits until its tool is opened.
 */
export const toolScreens: Record<number, (() => ComponentType<ToolInputs>) | undefined> = {
  231: () => RealtimeVoiceScreen,
  300: () => NativeReferenceVideoServiceScreen,
  304: () => NativeEffectVideoServiceScreen,
  305: () => NativeEffectVideoServiceScreen,
  307: () => PortraitServiceScreen,
  308: () => ApkMuscleScreen,
  309: () => ApkRepairScreen,
  310: () => ApkRepairScreen,
  311: () => ApkImageEditScreen,
  312: () => FashionServiceScreen,
  314: () => ApkPosterScreen,
  315: () => OutpaintServiceScreen,
  316: () => CutoutServiceScreen,
  317: () => ApkLyricWritingScreen,
  318: () => MusicServiceScreen,
  319: () => MusicServiceScreen,
  320: () => MusicServiceScreen,
  324: () => TextSpeechServiceScreen,
  323: () => PptServiceScreen,
  327: () => VideoAvatarServiceScreen,
  329: () => NativeEffectVideoServiceScreen,
  330: () => NativeEffectVideoServiceScreen,
  331: () => NativeEffectVideoServiceScreen,
  332: () => OneClickStory,
  334: () => PhotoTranslationServiceScreen,
  338: () => InteriorServiceScreen,
  346: () => PhotoAvatarServiceScreen,
  347: () => DanceServiceScreen,
  419: () => ApkImageEditScreen,
  420: () => ApkImageEditScreen,
  427: () => NativeReferenceVideoServiceScreen,
  428: () => NativeReferenceVideoServiceScreen,
};
