import type { Family } from "../work/family";
import { pictures } from "./pictures/pictures";
import { scripts } from "./scripts/scripts";
import { slides } from "./slides/slides";
import { stories } from "./stories/stories";
import { videos } from "./videos/videos";
import { writing } from "./writing/writing";

/** All that a team can pay for. */
export const tools: Family[] = [pictures, videos, scripts, writing, slides, stories];
