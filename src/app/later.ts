/**
 * All that is read when something is first opened. For a browser this is one script: of several, what they
 * share would be loaded at the start. A phone runs no more of it than what is opened.
 */

import "./features/videoReaders";

export { AccountErasureScreen } from "@/account/erasure/AccountErasureScreen";
export { MyAccountScreen } from "@/account/MyAccountScreen";
export { PhoneLogin } from "@/account/signIn/PhoneLogin";
export { AndroidUpdatePanel } from "@/account/update/AndroidUpdatePanel";
export { ApkAssistantScreen } from "@/assistant/ApkAssistantScreen";
export { BillingScreen } from "@/billing/BillingScreen";
export { LumoCommerceScreen } from "@/commerce/feed/LumoCommerceScreen";
export { CoursesScreen } from "@/courses/CoursesScreen";
export { AnalysisScreen } from "@/desktop/analysis/AnalysisScreen";
export { AvatarCompositionScreen } from "@/desktop/avatarFilms/AvatarCompositionScreen";
export { AIClipScreen } from "@/desktop/clips/AIClipScreen";
export { AvatarReferenceScreen } from "@/desktop/references/AvatarReferenceScreen";
export { OrlimAllToolsSheet } from "@/home/OrlimAllToolsSheet";
export { OrlimCategoryScreen } from "@/home/OrlimCategoryScreen";
export { CloudScreen } from "@/library/CloudScreen";
export { MatrixScreen } from "@/matrix/MatrixScreen";
export { ImageGenerationScreen } from "@/pictures/drawing/DrawingScreen";
export { imageTemplateSeed } from "@/pictures/drawing/drawingForm";
export { VoiceCloneScreen } from "@/sounds/clones/team/VoiceCloneScreen";
export { StoresScreen } from "@/stores/StoresScreen";
export { TeamScreen } from "@/teams/TeamScreen";
export { OrlimTemplatesScreen } from "@/templates/OrlimTemplatesScreen";
export { orlimTemplateSeed, orlimTemplates } from "@/templates/orlimTemplateCatalog";
export { VideoGenerationScreen } from "@/videos/generation/VideoGenerationScreen";
export { WorksScreen } from "@/works/gallery/WorksScreen";
export { OrlimMessagesScreen } from "@/works/messages/OrlimMessagesScreen";
export { MoreWritingScreen } from "@/writing/MoreWritingScreen";
export { ScriptEditor } from "@/writing/scripts/ScriptEditor";
export { ApkToolScreen } from "./features/ApkToolScreen";
export { CommerceFeature } from "./features/CommerceFeature";
export { CommerceVideoFeature } from "./features/CommerceVideoFeature";
export { NovelFeature } from "./features/NovelFeature";
export { ReferenceVideoFeature } from "./features/ReferenceVideoFeature";
export { SettingsFeature } from "./features/SettingsFeature";
export { WritingFeature } from "./features/WritingFeature";
