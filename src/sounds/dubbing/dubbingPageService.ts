/** What stands behind the dubbing page. */
export interface DubbingPageService {
  form?: { text: string; speakerId?: number };
  /** The text and the voice can't be changed now. */
  disabled?: boolean;
  /** The user waits for a price. */
  isAtWork?: boolean;
  /** A speech that was paid for waits to be looked at. */
  hasReceipt?: boolean;
  /** The same of a voice that is being cloned. */
  hasCloneReceipt?: boolean;
  /** The user's own voices, and the chosen one. */
  voices?: { id: string; name: string }[];
  voiceId?: string;
  /** They are being read, and take their time. */
  areVoicesLate?: boolean;
  /** Asks for them again, where they couldn't be read. */
  onReadVoices?(): unknown;
  error?: string;
  /** May refuse a text by failing. */
  onText(text: string): void;
  onSpeaker?(speakerId: number): void;
  onCloneVoice?(voiceId: string): void;
  onCreateVoice?(): void;
  /** Shows a script that was ordered before; false where there is none. */
  showWriting?(): boolean;
  /** Lets a script be written that is shorter than the limit. */
  onWriting?(requirement: string, limit: number): void;
  /** Shows a film that is still being read; false where there is none. */
  showLink?(): boolean;
  /** True once the words of a film are being read. */
  onExtractText?(link: string): Promise<boolean>;
  onGenerate(): void;
}
