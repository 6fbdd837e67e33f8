import type { CloudFile } from "@/library/cloudRecords";

/** Where a sound is wanted: by the talking avatar or by the photo that speaks. */
export interface SoundPlace {
  accountId: string;
  teamId: number;
  profileId: 327 | 346;
}

/** How many seconds can be spoken there. */
export const longestSound = { 327: 119, 346: 180 };

/** Takes a ready sound of the team; it may close the page by itself. */
export type SelectSound = (file: CloudFile) => Promise<unknown>;
