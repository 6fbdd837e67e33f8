import { type ComponentType, createElement, type ReactNode } from "react";
import { avatarTemplate, photoAvatarTemplate } from "@/templates/avatarTemplateHelpers";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { templateText } from "@/templates/templateTexts";
import { lazyScreen } from "@/ui/lazyScreen";
import { ComingScreen } from "../ComingScreen";

/** What every tool's screen is given. */
type Page = {
  accountId: string;
  teamId: number;
  onBack(): void;
};

type Billing = {
  onBilling(): void;
};

type Opening = {
  profileId: number;
  initialTemplate?: OrlimTemplate;
};

/** Works out once what a screen starts from, which may be refused, and gives what shows the screen. */
type ToolScreen = (opening: Opening) => (page: Page & Billing) => ReactNode;

const paid =
  <Start extends object>(
    Screen: ComponentType<Start & Page & Billing>,
    begin: (opening: Opening) => Start,
  ): ToolScreen =>
  (opening) => {
    const start = begin(opening);
    return (page) => createElement(Screen, { ...start, ...page });
  };

/** For screens that never lead to plans and points. */
const free =
  <Start extends object>(
    Screen: ComponentType<Start & Page>,
    begin: (opening: Opening) => Start,
  ): ToolScreen =>
  (opening) => {
    const start = begin(opening);
    return ({ onBilling, ...page }) => createElement(Screen, { ...start, ...page });
  };

const nothing = () => ({});
const whole = (opening: Opening) => opening;
const template = ({ initialTemplate }: Opening) => ({ initialTemplate });
const initialText = ({ initialTemplate }: Opening) => ({
  initialText: initialTemplate ? templateText(initialTemplate.id) : "",
});

const PortraitServiceScreen = lazyScreen(
  async () => (await import("@/pictures/portrait/PortraitServiceScreen")).PortraitServiceScreen,
);

const ApkMuscleScreen = lazyScreen(
  async () => (await import("@/pictures/muscle/ApkMuscleScreen")).ApkMuscleScreen,
);

const ApkPosterScreen = lazyScreen(
  async () => (await import("@/pictures/poster/ApkPosterScreen")).ApkPosterScreen,
);

const referenceVideo = paid(ComingScreen, whole);
const imageEdit = paid(ComingScreen, whole);
const music = paid(ComingScreen, whole);
const digitalSong = paid(ComingScreen, whole);

/** The screen of every tool that has a page of its own. */
export const toolScreens: Record<number, ToolScreen | undefined> = {
  231: free(ComingScreen, nothing),
  300: referenceVideo,
  304: paid(ComingScreen, whole),
  305: paid(ComingScreen, template),
  307: paid(PortraitServiceScreen, template),
  308: paid(ApkMuscleScreen, nothing),
  309: free(ComingScreen, () => ({ quality: false })),
  310: free(ComingScreen, () => ({ quality: true })),
  311: imageEdit,
  312: paid(ComingScreen, nothing),
  314: paid(ApkPosterScreen, template),
  315: paid(ComingScreen, nothing),
  316: paid(ComingScreen, nothing),
  317: free(ComingScreen, template),
  318: music,
  319: music,
  320: music,
  323: free(ComingScreen, initialText),
  324: free(ComingScreen, initialText),
  327: paid(ComingScreen, ({ initialTemplate }) => ({
    template: initialTemplate && avatarTemplate(initialTemplate),
  })),
  329: digitalSong,
  330: digitalSong,
  331: digitalSong,
  332: paid(ComingScreen, ({ initialTemplate }) => ({ root: 339, initialTemplate })),
  334: free(ComingScreen, nothing),
  338: paid(ComingScreen, nothing),
  346: paid(ComingScreen, ({ initialTemplate }) => ({
    template: initialTemplate && photoAvatarTemplate(initialTemplate),
  })),
  347: paid(ComingScreen, template),
  419: imageEdit,
  420: imageEdit,
  427: referenceVideo,
  428: referenceVideo,
};
