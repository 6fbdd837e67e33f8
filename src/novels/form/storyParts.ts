import type { StoryForm } from "./storyForm";

/** What can come over the form. */
export type StorySheet = "ratio" | "voice" | "subtitle" | "music" | "story" | "editor";

/** What every part of the page is given. */
export interface StoryPartProps {
  story: StoryForm;
  /** The page for a template's own text, which stands above all. */
  isOneClick: boolean;
  open(sheet: StorySheet): void;
  /** Asks for a link to take the text from. */
  askForLink(): void;
}
