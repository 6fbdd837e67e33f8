import { addVideoReaders, type VideoReader } from "@/films/historyReaders";
import { readNativeReferenceTask } from "@/videos/reference/referenceTask";

const reference: VideoReader = (value, teamId, requestId, profileId) =>
  readNativeReferenceTask(value, teamId, profileId, requestId);

/** Tools that read their films themselves: a list of all films has to know how, whichever page it stands on. */
addVideoReaders({
  300: reference,
  427: reference,
  428: reference,
});
