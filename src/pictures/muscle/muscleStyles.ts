import { assetOrigin } from "@/core/settings";
import { muscleStrengths } from "./muscleTool";

const rowsOf = (sex: 1 | 2) =>
  muscleStrengths[sex].map((row) => ({
    ...row,
    url: `${assetOrigin}/muscle/${sex}-${row.id}.jpg`,
  }));

/** The strengths as the page shows them, each with an example. */
export const muscleStyles = { 1: rowsOf(1), 2: rowsOf(2) };
