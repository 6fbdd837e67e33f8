import { type ImageRequest, queryOriginalImage } from "./imageRequests";
import { createTaskHistory, demandHidden, readTaskPage } from "./taskHistory";

interface Row {
  requestId: string;
  teamId: number;
  id: string | null;
}

interface ImageHistory<Task> {
  teamId: number;
  profileId: number;
  readTask(value: unknown, requestId?: string): Task;
  /** Refuses a newer reading that cannot be of the same task. */
  acceptRow(known: Task, fresh: Task): Task;
  words: { otherPage: string; repeated: string; stillPending: string; notHidden: string };
}

export function createImageHistory<Task extends Row>(
  flow: Parameters<typeof createTaskHistory>[0],
  request: ImageRequest,
  { teamId, profileId, readTask, acceptRow, words }: ImageHistory<Task>,
) {
  const { updateRow, hideRows, ...history } = createTaskHistory(flow, async (page) => {
    const reply = await request("list", { profileId, page });
    return readTaskPage(reply.value, { teamId, page }, (row) => readTask(row), words);
  });
  return {
    ...history,
    queryHistory: (row: Task, archive = false) =>
      updateRow(row, async () => {
        const reply = archive
          ? await request("archive", { id: row.id })
          : await queryOriginalImage(row, request);
        return acceptRow(row, readTask(reply.value, row.requestId));
      }),
    hideHistory: (requestIds: string[]) =>
      hideRows(
        requestIds,
        async () => {
          const reply = await request("history-hide", { profileId, requestIds });
          demandHidden(reply.value, { teamId, profileId }, requestIds, words.notHidden);
        },
        words.stillPending,
      ),
  };
}
