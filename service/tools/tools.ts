import type { ToolParts, ToolRow } from "../orders/toolRow";
import { photoAvatar } from "./avatars/photoAvatar";
import { talkingAvatar } from "./avatars/talkingAvatar";
import { callTool } from "./calls/callsApi";
import { voiceTools } from "./clones/voices";
import { goodsCopy } from "./commerce/copyFamily";
import { goodsOperations } from "./commerce/goodsApi";
import { cutout } from "./edits/cutout";
import { fashionMaterials } from "./fashion/materials";
import { linkTools } from "./links/linksApi";
import { music } from "./music/music";
import { novelTools } from "./novels/novelsApi";
import { pictures } from "./pictures/pictures";
import { scripts } from "./scripts/scripts";
import { slides } from "./slides/slides";
import { filmSound } from "./sources/filmSound";
import { soundLibrary } from "./sources/soundLibrary";
import { speechTools } from "./speech/speech";
import { stories } from "./stories/stories";
import { videos } from "./videos/videos";
import { writing } from "./writing/writing";

/** All that a team can pay for, and what phones ask beside. */
export const tools = (parts: ToolParts): ToolRow[] => [
  pictures,
  cutout,
  videos,
  goodsCopy,
  goodsOperations(parts),
  music,
  scripts,
  writing,
  slides,
  stories,
  filmSound,
  soundLibrary(parts),
  talkingAvatar,
  photoAvatar(parts),
  ...voiceTools(parts),
  ...speechTools(parts),
  ...linkTools(parts),
  ...novelTools(parts),
  fashionMaterials(parts),
  callTool(parts),
];
