import type { CaseRow } from "../profileRow";

/** A tool that puts the user's own pictures into a film that is shown as an example. */
export interface ReferenceTool {
  profileId: number;
  title: string;
  /** Stands in the empty prompt. */
  hint: string;
  description: string;
  /** The longest prompt. */
  maxCharacters: number;
  /** In seconds; a new form has the first. */
  durations: number[];
  /** By the numbers under which cases and templates name them; a new form has the first. */
  ratios: { id: number; name: string }[];
  modes?: { title: string; quality: number; resolution: string }[];
  /** The film takes the shape of its picture. */
  sourceAspect?: boolean;
  /** Ready prompts. */
  styles?: { title: string; prompt: string }[];
  groups: { id: number; name: string; cases: CaseRow[] }[];
}

export const storyRatios = [
  { id: 1017, name: "16:9" },
  { id: 1016, name: "9:16" },
  { id: 1022, name: "1:1" },
];
