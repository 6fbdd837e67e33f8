import type { Family } from "../orders/family";
import { talkingAvatar } from "./avatars/talkingAvatar";
import { music } from "./music/music";
import { pictures } from "./pictures/pictures";
import { scripts } from "./scripts/scripts";
import { slides } from "./slides/slides";
import { filmSound } from "./sources/filmSound";
import { stories } from "./stories/stories";
import { videos } from "./videos/videos";
import { writing } from "./writing/writing";

/** All that a team can pay for. */
export const tools: Family[] = [
  pictures,
  videos,
  music,
  scripts,
  writing,
  slides,
  stories,
  filmSound,
  talkingAvatar,
];
