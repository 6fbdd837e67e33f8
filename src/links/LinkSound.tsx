import type { CloudFile } from "@/library/cloudRecords";
import { FinishedMedia } from "@/paid/FinishedMedia";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import type { LinkExtractionFlow } from "./linkFlow";

interface LinkSoundProps {
  flow: LinkExtractionFlow;
  file: CloudFile;
  onSelect?(file: CloudFile): unknown;
}

/** The sound of a video: to be heard, to be kept outside the library, and to be worked with. */
export function LinkSound({ flow, file, onSelect }: LinkSoundProps) {
  const { accountId, context, steps } = flow;
  const disabled = useWaiting(flow);
  return (
    <>
      <FinishedMedia
        flow={{ accountId, teamId: context.teamId, steps }}
        file={file}
        title="试听完整链接音频"
        failure="原链接音频暂不可播放"
      />
      {onSelect && (
        <Button
          kind="main"
          title="使用此链接音频"
          disabled={disabled}
          onPress={() => flow.takeAudio(onSelect)}
        />
      )}
    </>
  );
}
