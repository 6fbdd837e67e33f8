import { readLumoVideoTask } from "@/commerce/lumoVideoTask";
import { addVideoReaders, type VideoReader } from "@/films/historyReaders";
import { readDanceTask } from "@/videos/dance/danceRecords";
import { readEffectTask } from "@/videos/effects/effectRecords";
import { readNativeReferenceTask } from "@/videos/reference/referenceTask";

const reference: VideoReader = (value, teamId, requestId, profileId) =>
  readNativeReferenceTask(value, teamId, profileId, requestId);

/** Tools that read their films themselves: a list of all films has to know how, whichever page it stands on. */
addVideoReaders({
  300: reference,
  304: readEffectTask,
  305: readEffectTask,
  329: readEffectTask,
  330: readEffectTask,
  331: readEffectTask,
  347: readDanceTask,
  427: reference,
  428: reference,
  commerce: readLumoVideoTask,
});
