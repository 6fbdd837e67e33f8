import { homeTools } from "@/home/tools";
import type { EditTool } from "../edits/editTool";
import {
  defaultOutpaintOptions,
  outpaintDescription,
  readOutpaintGeometry,
  readOutpaintOptions,
} from "./outpaintOptions";

export const outpaintTool = {
  profileId: 315,
  title: homeTools[315].title,
  noun: "扩图",
  options: {
    first: defaultOutpaintOptions,
    read: readOutpaintOptions,
    describe: outpaintDescription,
  },
  readCanvas: readOutpaintGeometry,
} satisfies EditTool;
