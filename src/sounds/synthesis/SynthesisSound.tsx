import { useState } from "react";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import type { SynthesisFlow } from "./synthesisFlow";

interface SynthesisSoundProps {
  flow: SynthesisFlow;
  file: CloudFile;
  /** There is nothing more important to do with it than to hear it. */
  isMain: boolean;
}

/** A finished speech: to be heard, and to be kept outside the library. */
export function SynthesisSound({ flow, file, isMain }: SynthesisSoundProps) {
  const { accountId, teamId, steps } = flow;
  const [heard, setHeard] = useState<SignedMedia>();
  const disabled = useWaiting(flow);
  const play = () =>
    steps
      .hold(() => cloudPreview(teamId, file.id, accountId))
      .then(setHeard, (error) => steps.setError(error, "原配音暂不可播放"));
  if (heard)
    return <MediaPreview {...heard} accountId={accountId} onClose={() => setHeard(undefined)} />;
  return (
    <>
      <Button
        kind={isMain ? "main" : "plain"}
        icon="play"
        title="播放配音"
        disabled={disabled}
        onPress={play}
      />
      <MediaSaveActions accountId={accountId} file={file} />
    </>
  );
}
