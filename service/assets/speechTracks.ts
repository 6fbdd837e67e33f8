import { tracks } from "@/sounds/speech/tracks";
import type { Job } from "../../studio/studio";
import { trackTune } from "./trackTune";

/** The music that can be heard under a speech, by its address below "/tracks/". */
export const speechTracks = new Map<string, Job>(
  tracks.map((track) => [`${track.id}.mp3`, { kind: "music", ...trackTune(track), format: "mp3" }]),
);
