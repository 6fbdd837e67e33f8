import { useEffect, useState } from "react";
import { errorText } from "@/core/errorText";
import type { CloudFile } from "../cloudRecords";
import { withNativeCloudFile } from "./teamFile";

interface ShownFile {
  /** The file on the phone; empty until it is there. */
  uri: string;
  error: string;
}

/**
 * Fetches a team's file and keeps it on the phone for as long as the view shows it; without a file it
 * does nothing. Each record given is fetched once, so pass the same one at every rendering. `failure`
 * is said where an error has no words of its own.
 */
export function useTeamFile(accountId: string, file: CloudFile | undefined, failure: string) {
  const [attempt, setAttempt] = useState(0);
  const [shown, setShown] = useState<ShownFile & { file: CloudFile; attempt: number }>();

  useEffect(() => {
    if (!file) return;
    const controller = new AbortController();
    const { signal } = controller;
    const show = (change: Partial<ShownFile>) =>
      setShown({ uri: "", error: "", ...change, file, attempt });
    const keep = (uri: string) => {
      show({ uri });
      return new Promise<"done">((resolve) => {
        signal.addEventListener("abort", () => resolve("done"), { once: true });
      });
    };
    withNativeCloudFile(accountId, file, controller, () => {}, keep).catch((error) => {
      if (!signal.aborted) show({ error: errorText(error, failure) });
    });
    return () => controller.abort();
  }, [accountId, file, failure, attempt]);

  const isCurrent = shown?.file === file && shown?.attempt === attempt;
  const { uri, error } = isCurrent && shown ? shown : { uri: "", error: "" };
  return { uri, error, retry: () => setAttempt(attempt + 1) };
}
