import { readPlace, type TaskRequests } from "./taskRequests";
import type { Tasks } from "./tasks";

interface Parts {
  requests: TaskRequests;
  tasks: Tasks;
}

/** How phones ask what became of an analysis that broke off. A result that never arrived is found so. */
export const addRecoveries = ({ requests, tasks }: Parts) =>
  requests.add({
    path: "analysis-recovery",
    readWish: readPlace,
    isAskedAnew: true,
    answer(task) {
      if (task.state === "lost") tasks.change(task, { state: "made" });
      return {};
    },
    show(task, { answer }) {
      if (!answer) return { status: "pending" };
      // It was lost after the search, so that has to be made again.
      return { status: task.state === "lost" ? "unconfirmed" : tasks.remainsOf(task) };
    },
  });
