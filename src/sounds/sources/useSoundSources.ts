import { useLinkExtraction } from "@/links/useLinkExtraction";
import { useFlow } from "@/ui/useFlow";
import { createVideoAudio } from "./film/videoAudioFlow";
import { createRecordedSound } from "./recorded/recordedSoundFlow";
import type { SoundPlace } from "./soundPlace";

/** The ways to a sound that isn't in the team's library yet. `SoundSources` shows what they come to. */
export function useSoundSources(place: SoundPlace, templateId?: number) {
  const { accountId, teamId, profileId } = place;
  const link = useLinkExtraction(accountId, {
    teamId,
    profileId,
    purpose: "audio",
    consumer: profileId === 327 ? "avatar-audio" : "photo-audio",
    templateId,
  });
  const recorded = useFlow(() => createRecordedSound(place));
  const film = useFlow(() => createVideoAudio(place));
  return { link, recorded, film };
}

export type SoundSourceFlows = ReturnType<typeof useSoundSources>;
