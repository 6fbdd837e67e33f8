import { homeTools } from "@/home/tools";
import type { EditTool } from "../edits/editTool";

/** The tools whose users write what is to be done. */
export const instructionTools = {
  311: { profileId: 311, title: homeTools[311].title, noun: "改图" },
  419: { profileId: 419, title: homeTools[419].title, noun: "改图", isPage: true },
  420: { profileId: 420, title: homeTools[420].pageTitle, noun: "改图", isPage: true },
} satisfies Record<number, EditTool>;
