import * as v from "valibot";
import { label, type RecordOf, reader, uuid } from "@/core/records";
import type { Account } from "../account/accounts";
import type { Database } from "../database";
import type { addDesktop } from "../desktop/desktopApi";
import type { Library } from "../library/library";
import { idNumber, type Operations } from "../operations";
import type { TaskStore } from "../orders/taskStore";
import { refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { hashPin, isPin } from "./pins";
import type { Share, Shares } from "./shares";

interface Parts {
  database: Database;
  library: Library;
  shares: Shares;
  store: TaskStore;
  teams: Teams;
  filmsOf: ReturnType<typeof addDesktop>;
  now(): number;
}

const team = { teamId: idNumber };
const name = v.pipe(
  label(200),
  v.trim(),
  v.check((text) => text !== "" && [...text].length <= 100),
);
const days = v.picklist([0, 1, 7, 30]);
const pin = v.pipe(v.string(), v.regex(/^\d{4}$/));
const settings = { name, allowDownload: v.boolean() };

const readCreation = reader(
  v.object({
    ...team,
    ...settings,
    requestId: uuid,
    workIds: v.pipe(v.array(v.string()), v.minLength(1), v.maxLength(20)),
    validDays: days,
    pin: v.union([pin, v.literal("")]),
    shareConsent: v.literal(true),
  }),
  "请核对分享名称、有效期和访问密码",
);
const readUpdate = reader(
  v.intersect([
    v.object({
      ...team,
      ...settings,
      id: uuid,
      expectedVersion: idNumber,
      validDays: v.union([days, v.literal("keep")]),
    }),
    v.variant("pinAction", [
      v.object({ pinAction: v.picklist(["keep", "remove"]) }),
      v.object({ pinAction: v.literal("set"), pin }),
    ]),
  ]),
  "请核对分享名称、有效期和访问密码",
);
const readPage = reader(v.object({ ...team, page: idNumber }), "分享记录页码无效");
const readShare = reader(v.object({ ...team, id: uuid }), "分享编号无效");
const readChange = reader(
  v.object({ ...team, id: uuid, expectedVersion: idNumber }),
  "分享编号无效",
);
const readRequest = reader(v.object({ ...team, requestId: uuid }), "分享请求编号无效");

const day = 24 * 3600_000;
const changed = "分享设置已在其他设备更改，请核对当前设置后重试";

/** Members of a team hand out links to its works, change them and withdraw them. */
export function addShares({ get, post }: Operations, parts: Parts) {
  const { database, library, shares, store, teams, now } = parts;
  const path = "mobile/work-shares";

  /** What phones are told of a share. */
  function outcome({ id: accountId }: Account, teamId: number, share?: Share) {
    const owner = { accountId, teamId };
    if (!share) return { ...owner, state: "not_found" };
    const { state, id, version, code } = share;
    if (state === "cancelled") return { ...owner, state };
    if (state === "revoked") return { ...owner, state, id, version };
    return {
      ...owner,
      state,
      id,
      version,
      name: share.name,
      allowDownload: share.allowDownload === 1,
      hasPassword: share.pinHash !== "",
      expiresAt: share.expiresAt,
      expired: shares.isExpired(share),
      createdAt: share.createdAt,
      publicPath: `/shareVideo?link_code=${code}`,
      videoCount: shares.filesOf(share).length,
      downloadCount: share.downloads,
    };
  }

  const demandCreator = ({ id }: Account, teamId: number) =>
    teams.demandCreator(id, teamId, "not_applied");

  /** Who may not take files out of the team can't let others do it either. */
  function demandDownload({ id }: Account, teamId: number) {
    if (!teams.memberOf(id, teamId).canDownload)
      refuse(403, "当前成员没有素材下载权限，请关闭允许下载后重试", "not_applied");
  }

  /** Works are shared as the files that the team's library has of them. */
  function fileOf(teamId: number, workId: string): number {
    const id = workId.split(":").at(-1) ?? "";
    const film = parts.filmsOf(teamId).find((work) => work.id === workId);
    const { fileId } = film ?? store.findById(teamId, id) ?? store.find(teamId, id) ?? {};
    const isThere = fileId && library.items.isOpen(library.items.read(teamId, fileId));
    return isThere ? fileId : refuse(409, "所选成片尚未保存到团队素材或已被删除", "not_applied");
  }

  /** Whose wish it was asks about it, and nobody else. */
  function requested({ id }: Account, teamId: number, requestId: string): Share | undefined {
    teams.memberOf(id, teamId);
    const share = shares.byRequest(teamId, requestId);
    return !share || share.accountId === id
      ? share
      : refuse(409, "该分享请求属于其他成员，请从分享记录中核对");
  }

  const endOf = (validDays: number) => (validDays === 0 ? 0 : now() + validDays * day);

  function create(account: Account, wish: RecordOf<typeof readCreation>, pinHash: string): Share {
    const { teamId, requestId, workIds, validDays, allowDownload } = wish;
    const known = requested(account, teamId, requestId);
    if (known) return known;
    return shares.add({
      teamId,
      accountId: account.id,
      requestId,
      state: "created",
      name: wish.name,
      allowDownload: Number(allowDownload),
      expiresAt: endOf(validDays),
      pinHash,
      files: JSON.stringify([...new Set(workIds.map((workId) => fileOf(teamId, workId)))]),
    });
  }

  function openShare(teamId: number, id: string, expectedVersion: number): Share {
    const share = shares.find(teamId, id);
    if (share.state === "revoked") refuse(409, "分享链接已撤销，不能再修改设置");
    return share.version === expectedVersion ? share : refuse(409, changed);
  }

  const lastWishOf = ({ id }: Account, wish: RecordOf<typeof readUpdate>) =>
    JSON.stringify([id, { ...wish, pin: undefined }]);

  /** Whether the link is as this very wish has made it. */
  async function isMade(share: Share, account: Account, wish: RecordOf<typeof readUpdate>) {
    const isLast =
      share.version === wish.expectedVersion + 1 && share.lastWish === lastWishOf(account, wish);
    return isLast && (wish.pinAction !== "set" || (await isPin(wish.pin, share.pinHash)));
  }

  get(path, readPage, ({ teamId, page }, account) => {
    teams.memberOf(account.id, teamId);
    const { shares: items, total } = shares.list(teamId, page);
    const { id: accountId } = account;
    const told = items.map((share) => outcome(account, teamId, share));
    return { accountId, teamId, page, items: told, total };
  });

  get(`${path}/:id`, readShare, ({ teamId, id }, account) => {
    teams.memberOf(account.id, teamId);
    return outcome(account, teamId, shares.find(teamId, id));
  });

  get(`${path}/requests/:requestId`, readRequest, ({ teamId, requestId }, account) =>
    outcome(account, teamId, requested(account, teamId, requestId)),
  );

  post(path, readCreation, async (wish, account) => {
    const { teamId, requestId } = wish;
    // What was shared stays known, also to whoever may share no more.
    if (!requested(account, teamId, requestId)) {
      demandCreator(account, teamId);
      if (wish.allowDownload) demandDownload(account, teamId);
    }
    const pinHash = wish.pin && (await hashPin(wish.pin));
    const share = database.whole(() => create(account, wish, pinHash));
    return outcome(account, teamId, share);
  });

  post(`${path}/:id/update`, readUpdate, async (wish, account) => {
    const { teamId, id, expectedVersion, name, allowDownload, validDays } = wish;
    teams.memberOf(account.id, teamId);
    const known = shares.find(teamId, id);
    // Who asks again after a lost answer gets it, also without the right to share by now.
    if (await isMade(known, account, wish)) return outcome(account, teamId, known);
    demandCreator(account, teamId);
    if (allowDownload && known.allowDownload === 0) demandDownload(account, teamId);
    const newPin = wish.pinAction === "set" ? await hashPin(wish.pin) : "";
    const share = openShare(teamId, id, expectedVersion);
    const update = shares.change(share, {
      name,
      allowDownload: Number(allowDownload),
      ...(validDays !== "keep" && { expiresAt: endOf(validDays) }),
      ...(wish.pinAction !== "keep" && { pinHash: newPin }),
      lastWish: lastWishOf(account, wish),
    });
    return outcome(account, teamId, update);
  });

  post(`${path}/:id/revoke`, readChange, ({ teamId, id, expectedVersion }, account) => {
    teams.memberOf(account.id, teamId);
    const share = shares.find(teamId, id);
    if (share.state === "revoked") return outcome(account, teamId, share);
    demandCreator(account, teamId);
    const open = openShare(teamId, id, expectedVersion);
    return outcome(account, teamId, shares.change(open, { state: "revoked" }));
  });

  /** Nothing stays of a wish to share, also if it comes later. */
  post(`${path}/requests/:requestId/cancel`, readRequest, ({ teamId, requestId }, account) => {
    const share = requested(account, teamId, requestId);
    const cancelled = { teamId, accountId: account.id, requestId, state: "cancelled" } as const;
    const ended =
      share?.state === "created"
        ? shares.change(share, { state: "revoked" })
        : (share ?? shares.add(cancelled));
    return outcome(account, teamId, ended);
  });
}
