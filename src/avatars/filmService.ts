import { taskService } from "@/paid/taskService";

/** Makes the films of one kind of avatar. It has one tool only, so no call names it. */
export function filmService(options: Parameters<typeof taskService>[0]) {
  const service = taskService(options);
  return {
    ...service,
    list: (page: number) => service.list(page),
    hide: (requestIds: string[]) => service.hide(requestIds),
  };
}
