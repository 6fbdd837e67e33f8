import type { Tool } from "../../orders/family";
import { expanding } from "./expanding";
import { repairs } from "./repairing";

/** The tools that change a photo of the team. */
export const edits: Tool[] = [expanding, ...repairs];
