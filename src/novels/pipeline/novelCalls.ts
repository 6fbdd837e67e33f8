import { requestForAccount, type ServiceReply } from "@/core/net/accountClient";

export interface NovelScope {
  accountId: string;
  teamId: number;
}

type Fields = Record<string, unknown>;

const deadline = 120_000;

/** The calls of everything that becomes of a story. The team always goes last into what is sent. */
export function novelCalls({ accountId, teamId }: NovelScope) {
  const get = (path: string) => requestForAccount(accountId, path, undefined, deadline);
  const post =
    (service: string) =>
    (action: string, fields: Fields = {}): Promise<ServiceReply> =>
      requestForAccount(accountId, `${service}/${action}`, { ...fields, teamId }, deadline);
  return {
    planModels: (profileId: number) =>
      get(`mobile/novel-plan/models?teamId=${teamId}&profileId=${profileId}`),
    planQuery: (requestId: string) =>
      get(`mobile/novel-plan/requests/${requestId}?teamId=${teamId}`),
    /** Quotes and submits the division of a story into scenes. */
    plan: post("mobile/novel-plan"),
    /** Every other call, also one that only reads. */
    workflow: post("mobile/novel-workflows"),
  };
}

export type NovelCalls = ReturnType<typeof novelCalls>;
