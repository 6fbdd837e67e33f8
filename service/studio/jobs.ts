import type { Drawing } from "./drawings/drawing";
import type { Tune } from "./films/sound";
import type { Action } from "./films/takes";
import type { Bill } from "./pages/bills";
import type { CoverName } from "./pages/covers";
import type { IconName } from "./pages/icons";
import type { LayoutName } from "./pages/layouts";
import type { Poster } from "./pages/poster";
import type { Edit } from "./photos/edits";
import type { Portrait } from "./photos/portrait";
import type { Training } from "./photos/training";

type Size = { width: number; height: number };
/** What to show; the seed decides all that the words leave open. */
type Wish = Size & { text: string; seed: number };

/** What the studio makes on request. Photos are the bytes of a picture file. */
export type Job =
  | (Wish & {
      kind: "picture" /** A photo of clothes, whose colours are worn. */;
      clothes?: Uint8Array;
    })
  | (Wish & Drawing & { kind: "drawing" })
  | (Wish & { kind: "page"; layout: LayoutName; title: string })
  | (Wish & Portrait & { kind: "portrait" })
  | (Wish & Poster & { kind: "poster" })
  | (Wish & Bill & { kind: "bill" })
  | (Wish & Action & { kind: "film" })
  | (Tune & { kind: "music" })
  | (Size & Training & { kind: "athlete" })
  | { kind: "edit"; photo: Uint8Array; edit: Edit }
  | (Size & { kind: "cover"; name: CoverName })
  | (Size & { kind: "lettering"; title: string })
  | (Size & { kind: "badge"; title: string; hue: number })
  | { kind: "icon"; name: IconName; size: number };

/** Pictures that something shines through are png, the others jpeg; films are mp4, music is wav. */
export function fileType(job: Job): "jpg" | "png" | "mp4" | "wav" {
  switch (job.kind) {
    case "film":
      return "mp4";
    case "music":
      return "wav";
    case "edit":
      return job.edit.name === "cutOut" ? "png" : "jpg";
    case "lettering":
    case "badge":
    case "icon":
      return "png";
    default:
      return "jpg";
  }
}
