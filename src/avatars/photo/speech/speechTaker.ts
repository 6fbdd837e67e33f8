import type { CloudFile } from "@/library/cloudRecords";

/** Whose speech it is: a template has a script of its own. */
export interface PhotoSpeechScope {
  accountId: string;
  teamId: number;
  template?: { id: number };
}

/** What was spoken, and by whom: a voice of the catalog, or one of the team. */
export interface SpokenScript {
  text: string;
  speakerId?: number;
  teamVoiceId?: string;
  rate?: number;
  pitch?: number;
}

/** The photo that a finished speech is for. */
export interface SpeechTaker {
  /** Refuses a speech of what the form no longer says. */
  onSelect(file: CloudFile, requestId: string, script: SpokenScript): Promise<unknown>;
  /** The speech was taken: its film comes next. */
  onContinue(): unknown;
}
