/*
 * Keeps the state behind the record of a picture work and loads it on demand. Reading asks the
 * service, checks the answer against the work and only then stores it, so a failed read leaves the
 * store as it was. Opening, toggling and retrying share that one read.
 */
import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { cloudFileInfo } from "@/library/cloudCalls";
import { imageRequest } from "@/paid/imageService";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import type { WorkRecord } from "../workRecords";
import {
  type ImageWorkRequest,
  readImageWorkRecord,
  restoreDrawingInput,
} from "./imageWorkRequest";

/** Asks for the picture task behind a work. */
export function readPictureTask(accountId: string, { teamId, imageRequestId, id }: WorkRecord) {
  // The request number is used where the work has one; otherwise the work's own id has to find the
  // task.
  const { query, poll } = imageRequest(accountId, teamId);
  return imageRequestId ? query({ requestId: imageRequestId }) : poll({ id });
}

/** How a picture was made, read when it is first looked at. */
export function createPictureRecord(accountId: string, work: WorkRecord, isOpen: boolean) {
  const steps = createSteps("原图片记录暂时无法读取");
  const store = createStore<{ isOpen: boolean; record?: ImageWorkRequest }>(() => ({ isOpen }));
  const { getState, setState } = store;
  // Tells whether the flow is on screen, which is separate from isOpen, the unfolded state of the
  // record.
  let isShown = false;

  const read = () =>
    steps.run(async () => {
      const { value } = await readPictureTask(accountId, work);
      setState({ record: readImageWorkRecord(value, work) });
    });

  return {
    store,
    steps,
    read,
    open() {
      isShown = true;
      // A record that starts folded is not read here but on the first toggle.
      if (getState().isOpen) read();
    },
    close() {
      isShown = false;
    },
    toggle() {
      const { isOpen, record } = getState();
      setState({ isOpen: !isOpen });
      // The isOpen tested is the value before the change, so this reads on unfolding. A record
      // already loaded is kept, while a failed read is tried again the next time.
      if (!isOpen && !record) read();
    },
    editAgain: (onEdit: (restore: DrawingRestore) => void) =>
      steps.run(async () => {
        const { drawing } = getState().record ?? {};
        if (!drawing) return;
        const readFile = (fileId: number) => cloudFileInfo(work.teamId, fileId, accountId);
        const restore = await restoreDrawingInput(accountId, drawing, readFile);
        // Restoring may wait for the reference file. If the flow was closed meanwhile, the result
        // is dropped and no editor opens over another page.
        if (isShown) onEdit(restore);
      }),
  };
}
