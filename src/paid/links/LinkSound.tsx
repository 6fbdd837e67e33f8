import { useState } from "react";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { Button } from "@/ui/Button";
import { useWaiting } from "../toolControls";
import type { LinkExtractionFlow } from "./linkFlow";

interface LinkSoundProps {
  flow: LinkExtractionFlow;
  file: CloudFile;
  onSelect?(file: CloudFile): unknown;
}

/** The sound of a video: to be heard, to be kept outside the library, and to be worked with. */
export function LinkSound({ flow, file, onSelect }: LinkSoundProps) {
  const { accountId, context, steps } = flow;
  const [heard, setHeard] = useState<SignedMedia>();
  const disabled = useWaiting(flow);
  const play = () =>
    steps
      .hold(() => cloudPreview(context.teamId, file.id, accountId))
      .then(setHeard, (error) => steps.setError(error, "原链接音频暂不可播放"));
  return (
    <>
      {heard ? (
        <MediaPreview {...heard} accountId={accountId} onClose={() => setHeard(undefined)} />
      ) : (
        <>
          <Button icon="play" title="试听完整链接音频" disabled={disabled} onPress={play} />
          <MediaSaveActions accountId={accountId} file={file} />
        </>
      )}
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
