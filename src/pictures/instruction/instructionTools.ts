import type { EditTool } from "../edits/editTool";

/** The tools whose users write what is to be done. */
export const instructionTools = {
  311: { profileId: 311, title: "AI修图", noun: "改图" },
  419: {
    profileId: 419,
    title: "电商详情页",
    noun: "改图",
    sheet: { width: 1080, height: 3080 },
  },
  420: {
    profileId: 420,
    title: "形象改造",
    noun: "改图",
    sheet: { width: 1080, height: 1720 },
  },
} satisfies Record<number, EditTool>;
