import { useEffect, useState } from "react";
import { errorText } from "@/core/errorText";
import { localVideoOriginLookup } from "@/films/localVideoOrigins";
import { requestVideo } from "@/films/videoRequests";
import { canOpenVideoWork, type WorkRecord } from "../workRecords";
import { readVideoWorkLink, type VideoWorkLink } from "./videoWorkLink";

interface Origin {
  key: string;
  link?: VideoWorkLink;
  error?: string;
}

/** Where a film was made. Its key is empty for works that don't lead back to a film's request. */
export function useVideoWorkOrigin(accountId: string, teamId: number, work?: WorkRecord) {
  const [attempt, setAttempt] = useState(0);
  const [found, setFound] = useState<Origin & { attempt: number }>();
  const originKey = work && canOpenVideoWork(work) ? keyOf(accountId, teamId, work) : "";

  // The key stands for all that is read of the work.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another record of the same state changes nothing
  useEffect(() => {
    if (!work || originKey === "" || accountId === "" || work.teamId !== teamId) return;
    let isWanted = true;
    const show = (origin: Omit<Origin, "key">) => {
      if (isWanted) setFound({ key: originKey, attempt, ...origin });
    };
    const read = (path: string) => requestVideo(accountId, path);
    readVideoWorkLink(work, read, localVideoOriginLookup(accountId, teamId)).then(
      (link) => show({ link }),
      (error) => show({ error: errorText(error, "原任务读取失败") }),
    );
    return () => {
      isWanted = false;
    };
  }, [originKey, attempt]);

  const isCurrent = found?.key === originKey && found.attempt === attempt;
  return {
    originKey,
    origin: isCurrent ? found : undefined,
    retryOrigin: () => setAttempt((count) => count + 1),
  };
}

const keyOf = (accountId: string, teamId: number, work: WorkRecord) => {
  const { id, requestId, model, status, fileId } = work;
  return JSON.stringify([accountId, teamId, id, requestId, model, status, fileId]);
};
