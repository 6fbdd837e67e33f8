import { SoundPlayer } from "@/library/media/SoundPlayer";
import type { RecorderLabels } from "./RecordingControls";
import type { RecordedSample } from "./voiceRecording";

interface RecordedSoundProps {
  sample: RecordedSample;
  labels: RecorderLabels;
}

const words = {
  play: "试听录音",
  pause: "暂停试听",
  loading: "正在读取录音…",
  noSession: "录音暂时无法试听",
  notPlayed: "录音暂时无法试听",
  broken: "录音暂时无法试听，请重新录制",
};

/** Lets users hear what they have recorded, before they decide about it. */
export const RecordedSound = ({ sample: { asset }, labels }: RecordedSoundProps) => (
  <SoundPlayer key={asset.uri} address={asset.uri} words={{ ...words, labels }} />
);
