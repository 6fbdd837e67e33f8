/*
 * Joins one order, its pictures and the list of earlier films into a single object for a page. The
 * pictures and the list are built on the same order, so a change of picture reaches the form that
 * gets priced. A small store beside them says whether the user is to choose a model.
 */
import { createStore } from "zustand/vanilla";
import { latestVideoTask, type VideoTask } from "@/films/videoTask";
import { createTaskHistory } from "@/paid/taskHistory";
import { taskService } from "@/paid/taskService";
import { createReferencePictures } from "./pictureSlots";
import { createReferenceOrder } from "./referenceOrder";
import type { ReferenceScope } from "./referenceStores";
import { readNativeReferenceTask } from "./referenceTask";

/** One film with the user's own pictures, from the form to the library, beside those made before. */
export function createReferenceFlow(scope: ReferenceScope) {
  const { accountId, teamId, profileId } = scope;
  const order = createReferenceOrder(scope);
  const { models, modelsFor } = order.catalogue;
  const choice = createStore(() => ({ needsModelChoice: false }));
  const showModels = () => choice.setState({ needsModelChoice: true });
  const dismissModelChoice = () => choice.setState({ needsModelChoice: false });
  const list = createTaskHistory(order, {
    service: taskService({
      accountId,
      teamId,
      path: "mobile/video",
      noun: "原视频",
      listed: "tasks",
      deadline: 30_000,
    }),
    owner: { teamId, profileId },
    readTask: (record, requestId) => readNativeReferenceTask(record, teamId, profileId, requestId),
    acceptRow: latestVideoTask,
  });

  // Where names are the same, a later spread replaces an earlier one, so the order of these
  // entries matters.
  return {
    ...order,
    ...createReferencePictures(order),
    ...list,
    models,
    modelsFor,
    choice,
    showModels,
    dismissModelChoice,
    // The choice closes first, so it doesn't stay open while the new price is on its way.
    chooseModel(modelId: string) {
      dismissModelChoice();
      return order.chooseModel(modelId);
    },
    /** Takes over what was heard of a film elsewhere. */
    updateHistory(fresh: VideoTask) {
      // A film that isn't among the rows adds none. A matching row is merged by latestVideoTask as
      // the known state, just as rows from the service are.
      const { rows } = list.history.getState();
      const isRow = ({ requestId }: VideoTask) => requestId === fresh.requestId;
      list.history.setState({
        rows: rows.map((row) => (isRow(row) ? latestVideoTask(row, fresh) : row)),
      });
    },
  };
}

export type ReferenceFlow = ReturnType<typeof createReferenceFlow>;
