import { homeTools } from "@/home/tools";
import type { EditTool } from "../edits/editTool";
import {
  defaultInteriorOptions,
  interiorDescription,
  readInteriorOptions,
} from "./interiorOptions";

export const interiorTool = {
  profileId: 338,
  title: homeTools[338].pageTitle,
  noun: "装修",
  options: {
    first: defaultInteriorOptions,
    read: readInteriorOptions,
    describe: interiorDescription,
  },
  mostCharacters: 100_100,
} satisfies EditTool;
