import type { Tool } from "../../orders/family";
import { decorating } from "./decorating";
import { expanding } from "./expanding";
import { instructions } from "./instructing";
import { repairs } from "./repairing";
import { translating } from "./translating";

/** The tools that change a photo of the team. */
export const edits: Tool[] = [expanding, decorating, translating, ...instructions, ...repairs];
