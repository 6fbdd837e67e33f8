import { drawing } from "./drawing";
import type { ImageTool } from "./imageTool";
import { muscle } from "./muscle";
import { portrait } from "./portrait";
import { poster } from "./poster";

/** Every picture tool of the service. */
const tools: ImageTool[] = [drawing, muscle, portrait, poster];

/** How a request names its tool, as one text. */
export const toolName = ({ profileId, purpose }: ImageTool["name"]) =>
  JSON.stringify({ profileId, purpose });

export const toolNamed = (name: string) => tools.find((tool) => toolName(tool.name) === name);
