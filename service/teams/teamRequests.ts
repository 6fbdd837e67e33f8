import type { Account } from "../account/accounts";
import type { Database } from "../database";
import { Refusal, refusalOf, refuse } from "../refusal";
import type { Invites } from "./invites";

export type TeamRequests = ReturnType<typeof createTeamRequests>;

interface TeamRequest {
  requestId: string;
  operation: string;
  state: "confirmed" | "cancelled" | "refused";
  /** Why it was refused. */
  message: string;
}

/**
 * What became of each change that an account asked for. A request belongs to the account, not to its
 * place in a team: it can still be asked about after leaving. It takes effect once or never; what was
 * refused or stopped does nothing when it comes again.
 */
export function createTeamRequests(database: Database, invites: Invites) {
  database.define(`
    create table if not exists team_requests (
      account_id text not null references accounts, request_id text not null,
      operation text not null, state text not null, message text not null default '',
      primary key (account_id, request_id)
    )`);

  const find = (accountId: string, requestId: string) =>
    database.find<TeamRequest>("team_requests", { accountId, requestId });

  function note(accountId: string, { requestId, operation, state, message }: TeamRequest) {
    database.insert("team_requests", { accountId, requestId, operation, state, message });
  }

  /** What the phone is told. The code of an invitation is shown for as long as it opens the team. */
  function answer(accountId: string, { requestId, operation, state, message }: TeamRequest) {
    if (state === "refused") refuse(409, message, "not_applied");
    const invite = invites.byRequest(accountId, requestId);
    if (state === "cancelled" || invite?.state !== "pending" || invite.isDirect)
      return { requestId, operation, state };
    const { teamId, expiresAt } = invite;
    return {
      requestId,
      operation,
      state,
      result: { code: invites.codeFor(invite), teamId, expiresAt },
    };
  }

  return {
    /** Carries a change out, unless its request is known. */
    apply({ id }: Account, request: Pick<TeamRequest, "requestId" | "operation">, act: () => void) {
      const known = find(id, request.requestId);
      if (known) return answer(id, known);
      const confirmed = { ...request, state: "confirmed", message: "" } as const;
      try {
        database.whole(() => {
          act();
          note(id, confirmed);
        });
      } catch (error) {
        const refusal = refusalOf(error);
        if (!refusal) throw error;
        const { status, message } = refusal;
        note(id, { ...request, state: "refused", message });
        throw new Refusal(status, message, "not_applied");
      }
      return answer(id, confirmed);
    },

    /** A request that never came may still be on its way, so nothing is said of its end. */
    read({ id }: Account, requestId: string) {
      const known = find(id, requestId);
      return answer(id, known ?? refuse(404, "尚未收到这项操作，可重试或停止后重新提交"));
    },

    /** Bars a request that hasn't come. What was done stays done. */
    stop({ id }: Account, request: Pick<TeamRequest, "requestId" | "operation">) {
      const known = find(id, request.requestId);
      if (known) return answer(id, known);
      const stopped = { ...request, state: "cancelled", message: "" } as const;
      note(id, stopped);
      return answer(id, stopped);
    },
  };
}
