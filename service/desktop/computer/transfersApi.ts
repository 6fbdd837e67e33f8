import * as v from "valibot";
import { type Reader, reader } from "@/core/records";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { projectId, requestId } from "@/projects/projectFields";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import type { Asset } from "./assets";
import type { NewTransfer, Transfer, Transfers } from "./transfers";

/** What every request for a file names, beside what its project is for. */
export const transferFields = { teamId: idNumber, requestId, projectId, fileId: idNumber };
type Wish = Omit<NewTransfer, "accountId">;

interface Road<K extends Asset["kind"], W extends Wish> {
  desktop: Desktop;
  transfers: Transfers<K>;
  /** What the projects of these files are for. */
  capabilityId: v.GenericSchema<unknown, ProjectCapability>;
  readWish: Reader<W>;
  words: { wrongRequest: string; wrongPage: string; unknown: string };
  /** Takes a file that is new, or says what there is in its place. */
  begin(accountId: string, wish: W): unknown;
  /** As phones get it. */
  record(transfer: Transfer<K>): object;
}

/** How phones send files of one kind to the desktop client, and follow them. */
export function addTransfers<K extends Asset["kind"], W extends Wish>(
  { get, post }: Operations,
  { desktop, transfers, capabilityId, readWish, words, begin, record }: Road<K, W>,
) {
  const { forMembers } = desktop;
  const { path, find } = transfers;
  const readTarget = reader(v.object({ ...transferFields, capabilityId }), words.wrongRequest);
  const readQuery = reader(v.object({ teamId: idNumber, requestId }), words.wrongRequest);
  const page = v.optional(idNumber, 1);
  const readPage = reader(
    v.object({ teamId: idNumber, projectId, capabilityId, page }),
    words.wrongPage,
  );

  const open = (accountId: string, query: Pick<Wish, "teamId" | "requestId">) =>
    find(accountId, query.teamId, query.requestId) ?? refuse(404, words.unknown);

  post(
    path,
    readWish,
    forMembers(({ id }, wish) => {
      const known = find(id, wish.teamId, wish.requestId);
      if (known && (known.projectId !== wish.projectId || known.fileId !== wish.fileId))
        refuse(409, "该请求编号已用于另一项操作，请核对原记录");
      return (!known && begin(id, wish)) || record(open(id, wish));
    }),
  );

  get(
    `${path}/:requestId`,
    readQuery,
    forMembers(({ id }, query) => record(open(id, query))),
  );

  post(
    `${path}/:requestId/retry`,
    readQuery,
    forMembers(({ id }, query) => {
      transfers.resume(open(id, query));
      return record(open(id, query));
    }),
  );

  post(
    `${path}/:requestId/cancel`,
    readTarget,
    forMembers(({ id: accountId }, target) => {
      const known = find(accountId, target.teamId, target.requestId);
      if (known) transfers.stop(known);
      else transfers.addClosed({ ...target, accountId });
      return record(open(accountId, target));
    }),
  );

  get(
    path,
    readPage,
    forMembers(({ id }, { teamId, projectId, capabilityId, page }) => {
      const found = transfers.select({ accountId: id, teamId, projectId, capabilityId });
      return { teamId, projectId, page, ...pageOf(found, page, record) };
    }),
  );
}
