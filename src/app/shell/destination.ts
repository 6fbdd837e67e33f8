import type { BillingSection } from "@/account/AccountCard";
import type { LumoVideoEntry } from "@/commerce/lumoVideoEntry";
import type { VideoOrigin } from "@/films/localVideoOrigins";
import type { VideoTask } from "@/films/videoTask";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import type { DrawingSeed } from "@/pictures/drawing/drawingForm";
import type { OrlimTemplate, TemplateSeed } from "@/templates/orlimTemplateCatalog";
import type { PlainFeature } from "../features/features";

export interface WritingProfile {
  id: number;
  title: string;
  otherSupport: number;
}

/** Whose something is that was ordered before. */
export interface WorkOwner {
  accountId?: string;
  teamId: number;
}

/** A feature by its kind, with what its screen starts from. */
type Feature =
  | { kind: PlainFeature }
  | { kind: "Tool"; profileId: number; initialTemplate?: OrlimTemplate }
  | { kind: "Drawing"; initialTemplate?: DrawingSeed; restore?: DrawingRestore }
  | {
      kind: "Video";
      profileId?: number;
      initialTemplate?: TemplateSeed;
      initialHistoryTask?: VideoTask;
      /** What this phone remembers of where an old task came from. */
      legacyOrigin?: VideoOrigin;
      /** Names the way back to where the task was found. */
      historyReturnLabel?: string;
    }
  | {
      kind: "ReferenceVideo";
      profileId: number;
      initialTemplate?: OrlimTemplate;
      original: VideoTask;
    }
  | { kind: "Novel"; root: number; tab?: number; story?: string; initialTemplate?: OrlimTemplate }
  /** The tools related to the root are offered beside the writing tool. */
  | { kind: "Writing"; profile: WritingProfile; relatedRootId: number }
  | ({ kind: "Commerce" } & LumoVideoEntry)
  | { kind: "CommerceVideo"; initialTask: VideoTask }
  | { kind: "Billing"; initialSection: BillingSection; initialBucket?: "basic" | "aigc" }
  | { kind: "Team"; initialTab: "团队" | "成员" };

/** Which feature to open, and with what. */
export type FeatureDestination = Feature & {
  /** Opened to see to this, which is possible only where it was ordered. */
  work?: WorkOwner;
};

export type FeatureKind = Feature["kind"];
export type FeatureOf<Kind extends FeatureKind> = Extract<Feature, { kind: Kind }>;

export type OpenFeature = FeatureDestination & {
  /** The team for which the feature runs. */
  teamId: number;
};
