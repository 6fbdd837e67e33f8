import { lazyScreen as screen } from "@/ui/lazyScreen";

export const LumoBar = screen(async () => (await import("./LumoBar")).LumoBar);
export const GuestLibrary = screen(async () => (await import("./pages/GuestLibrary")).GuestLibrary);
export const TeamListPage = screen(async () => (await import("./pages/TeamListPage")).TeamListPage);
export const PhoneLogin = screen(
  async () => (await import("@/account/signIn/PhoneLogin")).PhoneLogin,
);
export const MyAccountScreen = screen(
  async () => (await import("@/account/MyAccountScreen")).MyAccountScreen,
);
export const AccountSettingsScreen = screen(
  async () => (await import("@/account/settings/AccountSettingsScreen")).AccountSettingsScreen,
);
export const AccountErasureScreen = screen(
  async () => (await import("@/account/erasure/AccountErasureScreen")).AccountErasureScreen,
);
export const OrlimCategoryScreen = screen(
  async () => (await import("@/home/OrlimCategoryScreen")).OrlimCategoryScreen,
);
export const OrlimAllToolsSheet = screen(
  async () => (await import("@/home/OrlimAllToolsSheet")).OrlimAllToolsSheet,
);
export const OrlimTemplatesScreen = screen(
  async () => (await import("@/templates/OrlimTemplatesScreen")).OrlimTemplatesScreen,
);
export const ApkToolScreen = screen(
  async () => (await import("./features/ApkToolScreen")).ApkToolScreen,
);
export const ApkAssistantScreen = screen(
  async () => (await import("@/assistant/ApkAssistantScreen")).ApkAssistantScreen,
);
export const CloudScreen = screen(async () => (await import("@/library/CloudScreen")).CloudScreen);
export const ImageGenerationScreen = screen(
  async () => (await import("@/pictures/drawing/ImageGenerationScreen")).ImageGenerationScreen,
);

/** Stands for those that are still to come. */
const ComingScreen = screen(async () => (await import("./ComingScreen")).ComingScreen);

export const VideoGenerationScreen = ComingScreen;
export const NativeReferenceRecordScreen = ComingScreen;
export const WorksScreen = ComingScreen;
export const OrlimMessagesScreen = ComingScreen;
export const MoreWritingScreen = ComingScreen;
export const WritingScreen = ComingScreen;
export const ScriptEditor = ComingScreen;
export const NovelCreationScreen = ComingScreen;
export const VoiceCloneScreen = ComingScreen;
export const LumoCommerceScreen = ComingScreen;
export const LumoCreationScreen = ComingScreen;
export const LumoVideoRecordScreen = ComingScreen;
export const TeamScreen = ComingScreen;
export const BillingScreen = ComingScreen;
export const StoresScreen = ComingScreen;
export const CoursesScreen = ComingScreen;
export const AIClipScreen = ComingScreen;
export const AvatarCompositionScreen = ComingScreen;
export const AvatarReferenceScreen = ComingScreen;
export const AnalysisScreen = ComingScreen;
export const MatrixScreen = ComingScreen;
