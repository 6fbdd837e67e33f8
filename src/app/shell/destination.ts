import type { EntryTarget } from "@/core/entryCheck";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import type { DrawingSeed } from "@/pictures/drawing/drawingForm";
import type { OrlimTemplate, TemplateSeed } from "@/templates/orlimTemplateCatalog";

export interface WritingProfile {
  id: number;
  title: string;
  otherSupport: number;
  /** Its texts can become videos, of which it keeps records. */
  txtToVideo?: boolean;
}

/** A video task that was sent before. */
interface VideoTask {
  teamId: number;
  requestId: string;
}

interface LumoVideoEntry {
  toolId: number;
  templateId?: number;
}

interface LumoVideoRecord extends VideoTask {
  lumoEntry: LumoVideoEntry;
}

/** How the works and messages pages ask for a video task to be opened again. */
export type VideoWorkLink =
  | { task: LumoVideoRecord; lumoEntry: LumoVideoEntry }
  | { task: VideoTask; nativeProfileId: number; apkTemplate?: OrlimTemplate }
  | { task: VideoTask; profileId: number; template?: TemplateSeed; legacyOrigin?: object };

/** Which feature to open, and with what. */
export interface FeatureDestination {
  target: EntryTarget;
  assistant?: boolean;
  drawing?: boolean;
  imageTemplate?: DrawingSeed;
  drawingRestore?: DrawingRestore;
  /** A tool that makes videos from a form. */
  profileId?: number;
  template?: TemplateSeed;
  historyTask?: VideoTask;
  /** What this phone remembers of where an old task came from. */
  legacyOrigin?: object;
  /** A tool with a page of its own. */
  apkProfileId?: number;
  apkTemplate?: OrlimTemplate;
  novelRoot?: number;
  writing?: WritingProfile;
  /** The writing tool whose related tools are offered. */
  writingRootId?: number;
  lumo?: LumoVideoEntry;
  lumoHistoryTask?: LumoVideoRecord;
}

export interface OpenFeature extends FeatureDestination {
  /** The team for which the entry check opened it. */
  teamId: number;
}
