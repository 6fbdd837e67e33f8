import { storedRecord } from "@/core/storage/storedRecord";
import { workShareIntent } from "./workShareRecords";

/** Keeps the one link of a team that was asked for and whose making isn't confirmed yet. */
export const workShareJournal = (accountId: string, teamId: number) =>
  storedRecord(`tarvo.mobile.work-share.v1:${accountId}:${teamId}`, workShareIntent(teamId), {
    name: "分享操作记录",
    unsaved: "原分享记录保存未确认，尚未提交分享",
  });
