/*
 * Fetches a signed preview of a library file on demand and plays it in a sheet. The fetched media
 * is the component's one piece of state and also decides whether the sheet is open: setting it
 * opens the sheet, clearing it closes it.
 */
import { useState } from "react";
import type { Steps } from "@/core/flow/steps";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";

interface ListenButtonProps {
  flow: { steps: Steps; accountId: string; teamId: number };
  file: CloudFile;
  title: string;
  kind?: "main";
  /** Of the page on which it is heard. */
  page: { title: string; backLabel?: string };
}

/** Plays a sound of the team's library. */
export function ListenButton({ flow, file, title, kind, page }: ListenButtonProps) {
  const { accountId, teamId, steps } = flow;
  const [heard, setHeard] = useState<SignedMedia>();
  const disabled = useWaiting(flow);
  // If the preview can't be fetched, `setHeard` isn't reached and the sheet stays shut. Each press
  // fetches again.
  const listen = () =>
    steps.run(async () => setHeard(await cloudPreview(teamId, file.id, accountId)));
  // Shared by the sheet and the player, so closing either one also unmounts the player.
  const leave = () => setHeard(undefined);
  return (
    <>
      <Button kind={kind} icon="play" title={title} disabled={disabled} onPress={listen} />
      <VoiceSheet {...page} visible={heard !== undefined} onClose={leave}>
        {heard && <MediaPreview playsAtOnce accountId={accountId} {...heard} onClose={leave} />}
      </VoiceSheet>
    </>
  );
}
