/*
 * Sends the history's two requests and checks what comes back before the flow may use it. A list
 * answer must fit the account, team and page asked for, then its items are read one by one; a
 * removal answer must name exactly the rows of its request. Between the two, novelHistorySelection
 * turns chosen ids into the items to hide. A mismatch throws with words for the user.
 */
import * as v from "valibot";
import { requestForAccount, type ServiceReply } from "@/core/net/accountClient";
import { demand, type RecordOf, reader, text, uuid, wholeNumber } from "@/core/records";
import { novelTab } from "../novelForm";

/**
 * Has to equal the service's page size, since hasMore is checked against it.
 */
const pageSize = 20;
const mostSelected = 50;

/**
 * The team id is spread in last, so fields can't replace it.
 */
export const novelHistoryRequest = (
  accountId: string,
  teamId: number,
  action: "list" | "hide",
  fields: object = {},
): Promise<ServiceReply> =>
  requestForAccount(
    accountId,
    `mobile/novel-workflows/history-${action}`,
    { ...fields, teamId },
    120_000,
  );

const statuses = {
  draft: "未完成",
  processing: "生成中",
  awaiting_resume: "待恢复",
  partial_unavailable: "部分功能未接通",
  completed: "已完成",
  failed: "生成失败",
  removed: "作品已移除",
  unavailable: "暂无访问权限",
};

/**
 * A status added here needs its words in statuses too, where novelHistoryStatusText looks them up.
 */
const status = v.picklist([
  "draft",
  "processing",
  "awaiting_resume",
  "partial_unavailable",
  "completed",
  "failed",
  "removed",
  "unavailable",
]);

const readItem = (teamId: number) =>
  reader(
    v.pipe(
      v.object({
        workflowId: uuid,
        revision: wholeNumber(1),
        teamId: v.literal(teamId),
        root: v.picklist([339, 404]),
        profileId: wholeNumber(),
        title: v.string(),
        textPreview: text(160),
        status,
        stage: v.picklist(["characters", "scenes", "compose"]),
        fileId: v.optional(wholeNumber(1)),
        createdAt: wholeNumber(1),
        updatedAt: wholeNumber(1),
        mediaReady: v.boolean(),
      }),
      v.check(({ status, fileId, mediaReady }) => {
        // Completed, media ready and a file id come together or not at all: a processing story
        // with a file id is refused, and so is a completed one without.
        const isCompleted = status === "completed";
        return isCompleted === mediaReady && isCompleted === (fileId !== undefined);
      }),
      v.check(({ root, profileId, title }) => novelTab(root, profileId).name === title),
    ),
    "生成记录身份、分类或状态无法核验",
  );

export type NovelHistoryItem = RecordOf<ReturnType<typeof readItem>>;

export const novelHistoryStatusText = ({ status }: NovelHistoryItem) => statuses[status];

/** A page of the team's stories, as far as the signed-in member made them. */
export function readNovelHistory(value: unknown, accountId: string, teamId: number, page: number) {
  // The comparison with total binds before the equality. With 41 stories, page 2 must say there is
  // more, as 40 < 41, and page 3 must not, as 60 isn't. Pages count from 1.
  const list = v.pipe(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      page: v.literal(page),
      total: wholeNumber(),
      hasMore: v.boolean(),
      items: v.pipe(v.array(v.unknown()), v.maxLength(pageSize)),
    }),
    v.check(
      ({ total, hasMore, items }) => hasMore === page * pageSize < total && items.length <= total,
    ),
  );
  const { hasMore, total, ...found } = reader(list, "生成记录不属于当前账号、团队或分页")(value);
  // One bad item or a repeated id fails the whole page, so no row is silently left out.
  const items = found.items.map(readItem(teamId));
  const ids = new Set(items.map(({ workflowId }) => workflowId));
  demand(ids.size === items.length, "生成记录身份、分类或状态无法核验");
  return { items, hasMore, total };
}

/** What is to be hidden, as the user saw it. */
export function novelHistorySelection(rows: NovelHistoryItem[], selected: string[]) {
  const isValid =
    selected.length > 0 &&
    selected.length <= mostSelected &&
    new Set(selected).size === selected.length;
  demand(isValid, "请选择有效的生成记录");
  // The items follow the order of the rows, not of the taps, and carry the revision that was on
  // screen. An id whose row has gone makes the list shorter than the selection, which is refused
  // below.
  const items = rows
    .filter(({ workflowId }) => selected.includes(workflowId))
    .map(({ workflowId, revision }) => ({ workflowId, expectedRevision: revision }));
  demand(items.length === selected.length, "所选生成记录已经变化，请重新读取");
  return items;
}

export interface HideRequest {
  requestId: string;
  items: ReturnType<typeof novelHistorySelection>;
}

export function readNovelHistoryRemoval(
  value: unknown,
  teamId: number,
  { requestId, items }: HideRequest,
): string[] {
  const ids = items.map(({ workflowId }) => workflowId);
  // Both counts are needed. For a and b, the answer a, a has the right length but one distinct id,
  // and a, b, a has two distinct ids but is too long.
  const receipt = v.object({
    teamId: v.literal(teamId),
    requestId: v.literal(requestId),
    removedFromHistory: v.literal(true),
    workflowIds: v.pipe(
      v.array(v.picklist(ids)),
      v.check((hidden) => new Set(hidden).size === ids.length && hidden.length === ids.length),
    ),
  });
  return reader(receipt, "生成记录删除回执与原选择不一致")(value).workflowIds;
}

/**
 * At 49 one more may be added, at 50 none, which matches the limit in novelHistorySelection.
 */
export const canSelectMore = (selected: string[]) => selected.length < mostSelected;
