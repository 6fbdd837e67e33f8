import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import { createAudition } from "@/paid/voices/audition";
import { type Speaker, speakers } from "../photoAvatarCatalog";
import type { PhotoAvatarPageService } from "./photoAvatarPageService";

type PhotoAvatarSheet =
  "characters" | "add" | "photoGuide" | "writing" | "speakers" | "audio" | "link" | "audioLink";

interface PhotoAvatarPageState {
  /** The form, or the description of a character that is to be made. */
  view: "main" | "character";
  sheet?: PhotoAvatarSheet;
  message: string;
  /** Which group the sheets show; 0 for what the team has itself. */
  characterGroup: number;
  speakerGroup: number;
  /** Whose card shows how fast and how high the voice is. */
  openSpeaker: number;
  isGuideKnown: boolean;
}

export const ownGroup = 0;

/** Where the user is on the page, and what lies over it. */
export function createPhotoAvatarPage() {
  const store = createStore<PhotoAvatarPageState>(() => ({
    view: "main",
    message: "",
    characterGroup: ownGroup,
    speakerGroup: ownGroup,
    openSpeaker: 0,
    isGuideKnown: false,
  }));
  const { setState } = store;
  const say = (message: string) => setState({ message });
  const audition = createAudition({ say, check: ownSample });

  /** What was heard or went wrong before has nothing to do with what comes. */
  function show(change: Partial<PhotoAvatarPageState>) {
    audition.stop();
    setState({ message: "", ...change });
  }

  return {
    store,
    say,
    show,
    openSheet: (sheet: PhotoAvatarSheet) => show({ sheet }),
    closeSheet: () => show({ sheet: undefined }),
    /** Leads back to where a character is chosen. */
    backToCharacters: () => show({ view: "main", sheet: "characters" }),
    playing: audition.store,
    stop: audition.stop,
    hear(speaker: Speaker) {
      setState({ openSpeaker: speaker.id, message: "" });
      audition.audition(speaker);
    },
    open: audition.open,
    close: audition.close,
  };
}

type PhotoAvatarPage = ReturnType<typeof createPhotoAvatarPage>;

/** What each part of the page is given. */
export interface PhotoAvatarPartProps {
  page: PhotoAvatarPage;
  service: PhotoAvatarPageService;
}

/** Only the anchors of this page are played. */
function ownSample(address: string): string {
  demand(
    speakers.some(({ tryUrl }) => tryUrl === address),
    "试听链接不属于原配音员",
  );
  return address;
}
