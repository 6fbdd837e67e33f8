import { LinkExtractionPanel } from "@/links/LinkExtractionPanel";
import { VideoAudioService } from "./film/VideoAudioService";
import { RecordedAudioService } from "./recorded/RecordedAudioService";
import type { SelectSound } from "./soundPlace";
import type { SoundSourceFlows } from "./useSoundSources";

interface SoundSourcesProps {
  sources: SoundSourceFlows;
  /** Takes the sound, wherever it comes from. */
  onSelect: SelectSound;
}

/** Stands on a page that takes sounds, and shows itself while one is on its way. */
export const SoundSources = ({ sources, onSelect }: SoundSourcesProps) => (
  <>
    <LinkExtractionPanel flow={sources.link} onSelect={onSelect} />
    <RecordedAudioService flow={sources.recorded} onSelect={onSelect} />
    <VideoAudioService flow={sources.film} onSelect={onSelect} />
  </>
);
