import type { Drawing } from "./drawings/drawing";
import type { Film } from "./films/reel";
import type { Tune } from "./films/sound";
import type { Bill } from "./pages/bills";
import type { CoverName } from "./pages/covers";
import type { IconName } from "./pages/icons";
import type { LayoutName } from "./pages/layouts";
import type { Poster } from "./pages/poster";
import type { Portrait } from "./photos/portrait";
import type { Training } from "./photos/training";
import type { Wish } from "./picture/brief";

type Size = Pick<Wish, "width" | "height">;

/** What the studio makes on request. Photos are the bytes of a picture file. */
export type Job =
  | (Wish & { kind: "picture" })
  | (Wish & Drawing & { kind: "drawing" })
  | (Wish & { kind: "page"; layout: LayoutName; title: string })
  | (Wish & Portrait & { kind: "portrait" })
  | (Wish & Poster & { kind: "poster" })
  | (Wish & Bill & { kind: "bill" })
  | (Film & { kind: "film" })
  | (Tune & { kind: "music" })
  | (Size & Training & { kind: "athlete" })
  | (Training & { kind: "train"; photo: Uint8Array })
  | (Size & { kind: "cover"; name: CoverName })
  | (Size & { kind: "lettering"; title: string })
  | (Size & { kind: "badge"; title: string; hue: number })
  | { kind: "icon"; name: IconName; size: number };

/** What a thread is told. A film comes in parts, and is then put together. */
export type Order =
  | Exclude<Job, { kind: "film" }>
  | { kind: "shoot"; film: Film; part: number; parts: number }
  | { kind: "cut"; film: Film; parts: Uint8Array[] };

/** Pictures that something shines through are png, the others jpeg; films are mp4, music is wav. */
export function fileType(job: Job | Order): "jpg" | "png" | "mp4" | "wav" {
  switch (job.kind) {
    case "film":
      return "mp4";
    case "music":
      return "wav";
    case "lettering":
    case "badge":
    case "icon":
      return "png";
    default:
      return "jpg";
  }
}
