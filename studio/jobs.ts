import type { Performance } from "./dancing/order";
import type { Drawing } from "./drawings/drawing";
import type { Laid } from "./fashion/flat";
import type { Guide } from "./fashion/guide";
import type { TryOn } from "./fashion/tryOn";
import type { Showcase } from "./films/goods/showcase";
import type { Montage } from "./films/montage";
import type { Film } from "./films/order";
import type { Bill } from "./pages/bills";
import type { LayoutName } from "./pages/layouts";
import type { Poster } from "./pages/posterShown";
import type { Portrait } from "./photos/portrait";
import type { Training } from "./photos/training";
import type { Wish } from "./picture/brief";
import type { Readings } from "./readings";
import type { Retouching } from "./retouching/retouch";
import type { Format } from "./sounds/files";
import type { SoundJob } from "./sounds/sounds";
import type { Live } from "./talking/live";
import type { Talk } from "./talking/talk";

type Size = Pick<Wish, "width" | "height">;

/** What the studio makes on request. Photos are the bytes of a picture file. */
export type Job =
  | (Wish & { kind: "picture" })
  | (Wish & Drawing & { kind: "drawing" })
  /** Whether one would see on it all that its words name; fails in words for the user if not. */
  | (Wish & Drawing & { kind: "drawable" })
  | (Wish & { kind: "page"; layout: LayoutName; title: string })
  | (Wish & Portrait & { kind: "portrait" })
  /** Whether a photo can be made into one; fails in words for the user if not. */
  | (Portrait & Pick<Wish, "text"> & { kind: "portrayable" })
  | (Wish & Poster & { kind: "poster" })
  | (Wish & Bill & { kind: "bill" })
  | (Film & { kind: "film" })
  /** One picture of a film, so many seconds after its beginning. */
  | { kind: "frame"; film: Film; second: number }
  /** Films and pictures that were brought, cut and joined under a sound. */
  | (Montage & { kind: "montage" })
  /** Something for sale, whole and sharp, and who shows it. */
  | (Wish & Showcase & { kind: "showcase" })
  /** The person of a film says something else. */
  | (Talk & { kind: "talk" })
  /** In which part of a film someone can be seen who could speak. */
  | { kind: "face"; film: string }
  /** Whether a photo shows one clear face that could speak. */
  | { kind: "speaker"; photo: Uint8Array }
  /** Whether it is a man or a woman, for a voice that fits. */
  | { kind: "sex"; photo: Uint8Array }
  /** The face of a photo says something. */
  | (Live & { kind: "live" })
  /** Someone does what an example shows: a painted figure, or whoever is on the photos. */
  | (Performance & { kind: "performance" })
  /** One picture of it, so many seconds after its beginning. */
  | (Performance & { kind: "moment"; second: number })
  /** Whether the photos can take part in it; fails in words for the user if not. */
  | (Performance & { kind: "performable" })
  /** A few pictures of a film on one sheet, or those that it will be made from. */
  | { kind: "strip"; of: JobOf<"film" | "performance"> | readonly Uint8Array[] }
  /** A picture as it is shown to those who haven't paid for it. */
  | { kind: "proof"; picture: Uint8Array }
  | SoundJob
  | (Size & Training & { kind: "athlete" })
  | (Training & { kind: "train"; photo: Uint8Array })
  /** Whether a photo shows someone who can be trained; fails in words for the user if not. */
  | { kind: "trainable"; photo: Uint8Array }
  /** Someone to be dressed, whole and from the front. */
  | (Wish & { kind: "model" })
  /** Their mannequin, on which clothes are shown. */
  | (Wish & { kind: "mannequin" })
  /** Clothes as shops show them, without anyone in them. */
  | (Laid & { kind: "garments" })
  /** Which pictures of them and of clothes can be used, and which can't. */
  | (Guide & { kind: "fashionGuide" })
  /** Someone in other clothes. */
  | (TryOn & { kind: "tryOn" })
  /** Whether the photos can be used for that; fails in words for the user if not. */
  | (TryOn & { kind: "wearable" })
  /** Something that is found out about a text, in the form of `node:v8`. */
  | { kind: "reading"; name: keyof Readings; given: readonly unknown[] }
  /** What a photo shows. */
  | { kind: "sight"; photo: Uint8Array }
  /** A photo, changed as wished. */
  | (Retouching & { kind: "retouch" })
  /** Whether a photo can be changed so; fails in words for the user if not. */
  | (Retouching & { kind: "retouchable" });

export type JobOf<Kind extends Job["kind"]> = Extract<Job, { kind: Kind }>;

/** What several threads make together. */
export type Shooting = JobOf<"film" | "live" | "performance">;

export const isShooting = (job: Job): job is Shooting =>
  job.kind === "film" || job.kind === "live" || job.kind === "performance";

/** What a thread is told. A film comes in parts, and is then put together. */
export type Order =
  | Exclude<Job, Shooting>
  | { kind: "shoot"; film: Shooting; part: number; parts: number }
  | { kind: "cut"; film: Shooting; parts: Uint8Array[] };

/** Pictures are jpeg, films mp4; a sound is what was asked for, and what is told of one is json. */
export function fileType(job: Job): "jpg" | "png" | "mp4" | "json" | Format {
  switch (job.kind) {
    case "film":
    case "montage":
    case "talk":
    case "live":
    case "performance":
      return "mp4";
    case "speech":
    case "music":
    case "song":
    case "mix":
      return job.format ?? "wav";
    case "track":
      return "wav";
    case "cues":
    case "voice":
    case "reading":
    case "sight":
    case "face":
    case "speaker":
    case "sex":
    case "retouchable":
    case "performable":
    case "wearable":
    case "trainable":
    case "portrayable":
    case "drawable":
      return "json";
    case "retouch":
      return job.change.kind === "cutout" ? "png" : "jpg";
    default:
      return "jpg";
  }
}
