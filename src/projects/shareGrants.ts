/*
 * Joins two things for one account and team: a control that ends grants and keeps its operations
 * in a journal, and a paged list of the grants themselves. Nothing here reads the list again after
 * a grant has ended, so whoever shows it has to load it then.
 */
import { createPagedList } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import {
  type DoneGrantControl,
  type GrantControlIntent,
  type GrantControlResult,
  type GrantDirection,
  grantHistory,
  grantInput,
  grantIntent,
  grantList,
  grantResult,
  type ShareGrant,
  type TeamPlace,
} from "./grantRecords";
import { operationJournal } from "./operationJournal";
import { createProjectControl } from "./projectControl";
import { queryOf } from "./projectFields";

/** The projects that teams let each other read, and how either side ends that. */
export function createShareGrants(place: TeamPlace, first?: GrantDirection, projectId?: string) {
  const { accountId, teamId } = place;
  const journalName = "project-grant";
  // The journal is named by account and team, and its values are checked by `grantIntent` against
  // this team.
  const control = createProjectControl<GrantControlIntent, GrantControlResult, DoneGrantControl>(
    place,
    {
      journalName,
      journal: operationJournal(journalName, [accountId, teamId], (value) =>
        grantIntent(value, teamId),
      ),
      path: "project-grants",
      words: {
        fallback: "共享授权结果待核对",
        pending: "请先核对原共享授权操作",
        unsettled: "请先核对或停止当前原授权操作",
      },
      readResult: grantResult,
      readHistory: grantHistory,
      inputOf: grantInput,
    },
  );

  const list = createPagedList<ShareGrant, GrantDirection>({
    idOf: ({ grantId }) => grantId,
    async read(page, direction = "outgoing") {
      // The project narrows outgoing grants alone; incoming ones are listed for all projects. The
      // same value goes to `grantList`, so the reply is read against what was asked.
      const only = direction === "outgoing" ? projectId : undefined;
      const query = queryOf({ teamId, direction, page, projectId: only });
      const path = `mobile/desktop/project-grants?${query}`;
      const { value } = await requestForAccount(accountId, path);
      return grantList(value, place, direction, only);
    },
  });

  return {
    ...control,
    list,
    open: () =>
      control.open(async () => {
        if (first) await list.load(first);
      }),
    /** Ends a grant: its own team revokes it, the other one quits. */
    end: ({ canControl, available, ...grant }: ShareGrant) =>
      control.submit(() => {
        // `canControl` and `available` describe the row and are kept out of the intent.
        demand(canControl, "请先核对原共享授权操作");
        // For team 7, a grant whose source is team 7 is revoked, and one whose source is team 9 is
        // quit.
        const action = grant.sourceTeamId === teamId ? "revoke" : "quit";
        const intent = { version: 1, teamId, requestId: randomUuid(), action, ...grant };
        return grantIntent(intent, teamId);
      }),
  };
}
export type ShareGrants = ReturnType<typeof createShareGrants>;
