import { useState } from "react";
import type { Steps } from "@/core/flow/steps";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { Button } from "@/ui/Button";
import { useWaiting } from "./toolControls";

interface FinishedMediaProps {
  flow: { accountId: string; teamId: number; steps: Steps };
  file: CloudFile;
  /** Of the button that plays it. */
  title: string;
  kind?: "main" | "plain";
  /** Of a film. */
  height?: number;
  /** Said where it can't be played. */
  failure: string;
}

/** A finished sound or film in the library: to be played, and to be kept outside it. */
export function FinishedMedia(props: FinishedMediaProps) {
  const { flow, file, title, kind, height, failure } = props;
  const { accountId, teamId, steps } = flow;
  const [played, setPlayed] = useState<SignedMedia>();
  const disabled = useWaiting(flow);
  const play = () =>
    steps
      .hold(() => cloudPreview(teamId, file.id, accountId))
      .then(setPlayed, (error) => steps.setError(error, failure));
  if (played) {
    const stop = () => setPlayed(undefined);
    return (
      <MediaPreview {...played} accountId={accountId} height={height} playsAtOnce onClose={stop} />
    );
  }
  return (
    <>
      <Button kind={kind} icon="play" title={title} disabled={disabled} onPress={play} />
      <MediaSaveActions accountId={accountId} file={file} />
    </>
  );
}
