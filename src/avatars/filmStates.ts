import type { CloudFile } from "@/library/cloudRecords";
import { isOver, type SynthesisStatus } from "@/sounds/synthesis/synthesisTask";

interface FilmState {
  requestId: string;
  status: SynthesisStatus;
  segmentsReady?: number;
  file?: CloudFile;
}

/** Whether a film can stand so after it stood as known: it never steps back, nor becomes another one. */
export function canFollow(known: FilmState, fresh: FilmState): boolean {
  const isRemoved = fresh.status === "removed";
  const isFinal = isOver(known) && !(known.status === "ready" && isRemoved);
  const isOnward = isRemoved || (known.segmentsReady ?? 0) <= (fresh.segmentsReady ?? 0);
  const isSameFile = !known.file || !fresh.file || known.file.id === fresh.file.id;
  const isSame = known.requestId === fresh.requestId && isSameFile;
  return isSame && isOnward && (!isFinal || known.status === fresh.status);
}
