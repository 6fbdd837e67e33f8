import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";

/** The one change of teams that an account may have pending. What it says is not kept. */
export interface TeamRequest {
  requestId: string;
  operation: string;
  accountId: string;
  teamId?: number;
}

const uuid = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

export const unreadableRequest = "原团队操作回执无法核验，已暂停新提交";

export const TeamRequestJournal = (accountId: string) =>
  storedRecord<TeamRequest>(
    `tarvo.mobile.team-request.v1:${accountId}`,
    reader(
      v.object({
        requestId: v.pipe(v.string(), v.regex(uuid)),
        operation: v.string(),
        accountId: v.literal(accountId),
        teamId: v.optional(wholeNumber(1)),
      }),
      unreadableRequest,
    ),
    { name: "团队操作回执", unsaved: "团队操作回执保存未确认，尚未提交" },
  );
