import * as v from "valibot";
import type { Page } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, reader, wholeNumber } from "@/core/records";
import {
  type CreatedShare,
  type ShareDays,
  type WorkShareIntent,
  workShareResult,
} from "./workShareRecords";

interface ShareSettings {
  name: string;
  allowDownload: boolean;
  validDays: ShareDays | "keep";
  pinAction: "keep" | "set" | "remove";
  pin?: string;
}

const readOwner = (accountId: string, teamId: number) =>
  reader(
    v.object({ accountId: v.literal(accountId), teamId: v.literal(teamId) }),
    "分享记录不属于当前账号与团队",
  );

const readPage = (page: number) =>
  reader(
    v.object({
      page: v.literal(page),
      items: v.array(v.looseObject({})),
      total: wholeNumber(),
    }),
    "分享记录列表无效",
  );

/** What the app asks of the service about a team's shared links. */
export function workShareCalls(accountId: string, teamId: number) {
  const owner = { accountId, teamId };
  const call = async (path: string, body?: object) => {
    const place = `mobile/work-shares${path}`;
    return (await requestForAccount(accountId, place, body && { ...body, teamId })).value;
  };
  const ask = async (path: string, body?: object) =>
    workShareResult(await call(path, body), accountId, teamId);

  /** How many links the service puts on a page: as many as on the first. */
  let size = 0;

  return {
    async list(page: number): Promise<Page<CreatedShare>> {
      const value = await call(`?page=${page}&teamId=${teamId}`);
      readOwner(accountId, teamId)(value);
      const { items, total } = readPage(page)(value);
      const shares = items.map((item) => {
        const share = workShareResult({ ...item, ...owner }, accountId, teamId);
        demand(share.state === "created", "分享列表状态无效");
        return share;
      });
      if (page === 1) size = shares.length;
      return { items: shares, total, size };
    },
    async read(id: string) {
      const share = await ask(`/${id}?teamId=${teamId}`);
      demand(!("id" in share) || share.id === id, "分享编号已变化");
      return share;
    },
    query: (requestId: string) => ask(`/requests/${requestId}?teamId=${teamId}`),
    create({ requestId, workIds, name, allowDownload, validDays }: WorkShareIntent, pin: string) {
      const wish = { requestId, workIds, name, allowDownload, validDays };
      return ask("", { ...wish, pin, shareConsent: true });
    },
    update: ({ id, version }: CreatedShare, settings: ShareSettings) =>
      ask(`/${id}/update`, { expectedVersion: version, ...settings }),
    revoke: ({ id, version }: CreatedShare) => ask(`/${id}/revoke`, { expectedVersion: version }),
    /** Withdraws the link if there is one, and bars the request if it comes late. */
    stop: (requestId: string) => ask(`/requests/${requestId}/cancel`, { revokeExisting: true }),
  };
}
