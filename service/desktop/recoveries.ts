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
    answer(task) {
      if (task.state === "lost") tasks.change(task, { state: "made" });
      return {};
    },
    show: (task, { answer }) => ({ status: answer ? tasks.remainsOf(task) : "pending" }),
  });
