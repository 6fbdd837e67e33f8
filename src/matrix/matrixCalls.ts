import { requestForAccount } from "@/core/net/accountClient";
import type { RelayPlace } from "@/desktop/relay/relayRecords";
import { queryOf } from "@/projects/projectFields";

interface Named {
  requestId: string;
  draftRequestId: string;
}

/** The calls about what is being published. The computer is reached through the relay. */
export function matrixCalls({ accountId, teamId }: RelayPlace) {
  const get = async (path: string, query = {}) =>
    requestForAccount(accountId, `mobile/matrix/tasks${path}?${queryOf({ teamId, ...query })}`);
  const post = async (path: string, body = {}) =>
    requestForAccount(accountId, `mobile/matrix/tasks${path}`, { ...body, teamId });
  return {
    get,
    post,
    submit: ({ requestId, draftRequestId }: Named) =>
      post("", { requestId, draftRequestId, publishConsent: true }),
    ofDraft: (draftRequestId: string) => get(`/by-draft/${draftRequestId}`),
    read: (requestId: string) => get(`/${requestId}`),
    cancel: ({ requestId, draftRequestId }: Named) =>
      post(`/${requestId}/cancel`, { draftRequestId }),
    confirmAgain: (taskId: string, requestId: string) => post(`/${taskId}/retry`, { requestId }),
    list: (page: number) => get("", { page }),
  };
}
