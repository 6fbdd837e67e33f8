/*
 * Draws one of four states of the lookup in useVideoWorkOrigin: nothing for a work without an
 * origin, a waiting button, a button that opens the link, or an error with a retry.
 */
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { useVideoWorkOrigin } from "@/works/detail/useVideoWorkOrigin";
import type { VideoWorkLink } from "@/works/detail/videoWorkLink";
import type { WorkRecord } from "../workRecords";

interface VideoOriginProps {
  accountId: string;
  work: WorkRecord;
  onOpen(link: VideoWorkLink): void;
}

/** Leads from a film back to where it was made. */
export function VideoOrigin({ accountId, work, onOpen }: VideoOriginProps) {
  const { originKey, origin, retryOrigin } = useVideoWorkOrigin(accountId, work.teamId, work);
  if (originKey === "") return null;
  // A retry raises the attempt number, which makes the earlier answer out of date, so this waiting
  // button comes back until the new one arrives.
  if (!origin)
    return (
      <Button
        title="查看原创作记录"
        label="读取原创作记录"
        disabled
        isAtWork
        onPress={retryOrigin}
      />
    );
  const { link, error = "" } = origin;
  if (link) return <Button title="查看原创作记录" onPress={() => onOpen(link)} />;
  return <Notice text={error} action={{ title: "重新读取原记录", onPress: retryOrigin }} />;
}
