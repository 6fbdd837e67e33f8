import { requestForAccount, type ServiceReply } from "@/core/net/accountClient";

interface TaskServiceOptions {
  accountId: string;
  teamId: number;
  /** What all its operations begin with: "mobile/music". */
  path: string;
  /** What it makes, as messages call it. */
  noun: string;
  /** How long a call may take, in milliseconds. */
  deadline?: number;
  /** The same for those that may take longer. */
  deadlines?: Partial<Record<"quote" | "submit" | "poll" | "archive", number>>;
  /** Where the earlier tasks are listed. */
  listed?: "requests" | "tasks";
}

/** How a service knows the tool that a request is for. Some have one tool only. */
interface ToolName {
  profileId?: number;
  purpose?: string;
}

type Fields = Record<string, unknown>;

/** The calls of one service that makes things for points. No service answers all of them. */
export function taskService({ accountId, teamId, path, noun, ...options }: TaskServiceOptions) {
  const { deadline = 120_000, deadlines = {}, listed = "requests" } = options;

  function get(operation: string, fields: Fields = {}, limit = deadline): Promise<ServiceReply> {
    const query = Object.entries({ teamId, ...fields })
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`);
    return requestForAccount(
      accountId,
      `${path}/${operation}?${query.join("&")}`,
      undefined,
      limit,
    );
  }

  const post = (operation: string, fields: Fields = {}, limit = deadline): Promise<ServiceReply> =>
    requestForAccount(accountId, `${path}/${operation}`, { teamId, ...fields }, limit);

  return {
    noun,
    /** For what only this service has. */
    get,
    post,
    models: (fields?: Fields) => get("models", fields),
    quote: (fields: Fields) => post("quote", fields, deadlines.quote),
    submit: ({ requestId, quoteToken }: { requestId: string; quoteToken: string }) =>
      post("submit", { requestId, quoteToken }, deadlines.submit),
    query: ({ requestId }: { requestId: string }) => get(`requests/${requestId}`),
    /** Reads a task by the service's own id for it. */
    poll: ({ id }: { id?: string | null }) => get(`tasks/${id}`, {}, deadlines.poll),
    /** Closes a request that was never taken up. */
    cancel: ({ requestId, profileId, purpose }: { requestId: string } & ToolName) =>
      post(`requests/${requestId}/cancel`, { profileId, purpose }),
    /** Ends a task that the user is done with. */
    finish: ({ requestId }: { requestId: string }) => post(`requests/${requestId}/finish`),
    /** Saves the result in the team's library, once more if need be. */
    archive: ({ id }: { id?: string | null }) => post(`tasks/${id}/archive`, {}, deadlines.archive),
    list: (page: number, { profileId, purpose }: ToolName = {}) =>
      get(listed, { page, profileId, purpose }),
    hide: (requestIds: string[], { profileId, purpose }: ToolName = {}) =>
      post("history/hide", { profileId, purpose, requestIds }),
  };
}

export type TaskService = ReturnType<typeof taskService>;
