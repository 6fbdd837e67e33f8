import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { cloudFileInfo, cloudPreview } from "../cloudCalls";
import type { CloudFile } from "../cloudRecords";

interface TeamMediaInputs {
  accountId: string;
  teamId: number;
  fileId: number;
  /** The record, where the caller has it. */
  file?: CloudFile;
  /** A signed address to begin with. An empty one means: read the whole file at once. */
  initialUrl?: string;
  /** Refuse what the view can't show, with the reason. */
  demandSigned?(file: CloudFile): void;
  demandWhole?(file: CloudFile): void;
  /** Said where an error has no words of its own. */
  failure: string;
}

interface TeamMediaState {
  attempt: number;
  /** Shows the file from the media store. */
  url: string;
  /** Set when the file has to be read to the phone instead. */
  whole?: CloudFile;
  error: string;
}

/** Finds a way to show a file: by a signed address, which may have expired, else read in full. */
export function createTeamMedia(inputs: TeamMediaInputs) {
  const { accountId, teamId, fileId, file, demandSigned, demandWhole, failure } = inputs;
  const store = createStore<TeamMediaState>(() => ({ attempt: 0, url: "", error: "" }));
  const { getState, setState } = store;
  let isOpen = false;

  /** What an earlier attempt still brings is dropped. */
  const showFor = (attempt: number) => (change: Partial<TeamMediaState>) => {
    if (isOpen && getState().attempt === attempt) setState(change);
  };

  async function start(initialUrl?: string) {
    const attempt = getState().attempt + 1;
    setState({ attempt, url: initialUrl ?? "", whole: undefined, error: "" });
    if (initialUrl === "") return readWhole();
    if (initialUrl !== undefined) return;
    const show = showFor(attempt);
    const signed = await cloudPreview(teamId, fileId, accountId).catch(() => undefined);
    if (!isOpen || getState().attempt !== attempt) return;
    if (!signed) return readWhole();
    try {
      demandSigned?.(signed.file);
      show({ url: signed.url });
    } catch (error) {
      show({ error: errorText(error, failure) });
    }
  }

  async function readWhole() {
    const show = showFor(getState().attempt);
    show({ url: "" });
    try {
      const record = file ?? (await cloudFileInfo(teamId, fileId, accountId));
      demandWhole?.(record);
      // A record of its own for each attempt, so that each fetches the file again.
      show({ whole: { ...record } });
    } catch (error) {
      show({ error: errorText(error, failure) });
    }
  }

  return {
    store,
    open() {
      isOpen = true;
      start(inputs.initialUrl);
      return () => {
        isOpen = false;
      };
    },
    retry: () => start(),
    /** The view could not show what it was given. `lastWord` is the error if that was the file itself. */
    giveUp(lastWord: string) {
      if (getState().whole) setState({ error: lastWord });
      else readWhole();
    },
  };
}
