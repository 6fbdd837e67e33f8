import { useEffect, useState } from "react";
import { errorText } from "@/core/errorText";
import { cloudFileInfo, cloudPreview } from "@/library/cloudCalls";
import { readWorkPreview, type WorkPreview } from "../workPreview";
import type { WorkRecord } from "../workRecords";

interface Shown {
  preview?: WorkPreview;
  error?: string;
}

/** What there is to see of a work, read again whenever its result changes. */
export function useWorkPreview(
  accountId: string,
  work: WorkRecord,
): Shown & { isReading: boolean } {
  const { id, teamId, status, fileId, imageUrl, videoUrl, mediaKind } = work;
  const key = JSON.stringify([
    accountId,
    teamId,
    id,
    status,
    fileId,
    imageUrl,
    videoUrl,
    mediaKind,
  ]);
  const [shown, setShown] = useState<Shown & { key: string }>();

  // The key stands for all that is read of the work.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another record of the same state changes nothing
  useEffect(() => {
    const { signal, abort } = abortable();
    readWorkPreview(work, { accountId, teamId }, cloudPreview, signal, cloudFileInfo).then(
      (preview) => !signal.aborted && setShown({ key, ...(preview && { preview }) }),
      (error) => !signal.aborted && setShown({ key, error: errorText(error, "结果预览暂不可用") }),
    );
    return abort;
  }, [key]);

  return shown?.key === key
    ? { ...shown, isReading: false }
    : { isReading: status === "completed" };
}

function abortable() {
  const controller = new AbortController();
  return { signal: controller.signal, abort: () => controller.abort() };
}
