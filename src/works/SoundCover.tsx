import { Path, Svg } from "@/platform/svg";
import { useTheme } from "@/ui/theme";
import type { WorkRecord } from "./workRecords";

interface SoundCoverProps {
  work: WorkRecord;
  /** How wide it is drawn. */
  width: number;
  /** How many tones it shows. */
  tones: number;
}

const step = 6;
const middle = 24;

/** Tones in place of a picture: each sound has its own, by its id. */
export function SoundCover({ work, width, tones }: SoundCoverProps) {
  const { primary } = useTheme();
  const digits = work.id.replace(/[^0-9a-f]/g, "").slice(-tones);
  const lines = [...digits].map((digit, place) => {
    const height = 3 + Number.parseInt(digit, 16);
    return `M${step * (place + 0.5)} ${middle - height}v${2 * height}`;
  });
  return (
    <Svg width={width} height="100%" viewBox={`0 0 ${step * tones} ${2 * middle}`}>
      <Path d={lines.join("")} stroke={primary} strokeWidth={3} strokeLinecap="round" />
    </Svg>
  );
}
