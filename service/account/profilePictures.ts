import type {
  AvatarReceipt,
  AvatarState,
  ProfileAvatar,
} from "@/account/profilePicture/avatarRecords";
import type { Database } from "../database";
import { readPicture } from "../library/pictureSize";
import type { Arrival, MediaStore } from "../mediaStore";
import { refuse } from "../refusal";

export type Avatars = ReturnType<typeof createAvatars>;
type Save = Omit<AvatarReceipt, "closing">;

interface Current {
  version: number;
  /** Where the user's own picture lies; nothing while the app's shows. */
  picture: string | null;
}

type Outcome = Pick<AvatarState, "state" | "error">;

const biggest = 2 * 1024 ** 2;

/** The accounts' pictures, and every request that was ever made to change one. */
export function createAvatars(database: Database, media: MediaStore) {
  database.define(`
    create table if not exists avatars (
      account_id text primary key references accounts, version integer not null, picture text
    );
    create table if not exists avatar_requests (
      account_id text not null references accounts,
      request_id text not null,
      action text not null,
      expected_version integer not null,
      source_hash text not null,
      state text not null,
      applied_version integer not null,
      error text,
      primary key (account_id, request_id)
    )`);

  const current = (accountId: string): Current =>
    database.find<Current>("avatars", { accountId }) ?? { version: 0, picture: null };

  function shown(accountId: string): ProfileAvatar {
    const { version, picture } = current(accountId);
    const link = picture === null ? {} : media.link(picture, "image/jpeg");
    return { version, custom: picture !== null, available: true, ...link };
  }

  function find(accountId: string, requestId: string): AvatarState | undefined {
    const row = database.find<Omit<AvatarState, "isCurrent" | "error"> & { error: string | null }>(
      "avatar_requests",
      { accountId, requestId },
    );
    if (!row) return undefined;
    const isCurrent = row.state === "saved" && row.appliedVersion === current(accountId).version;
    return { ...row, isCurrent, error: row.error ?? undefined };
  }

  function remember(save: Omit<Save, "action"> & Pick<AvatarState, "action">, outcome: Outcome) {
    const { accountId, requestId, action, expectedVersion, sourceHash } = save;
    database.insert("avatar_requests", {
      accountId,
      requestId,
      action,
      expectedVersion,
      sourceHash,
      state: outcome.state,
      appliedVersion: current(accountId).version,
      error: outcome.error ?? null,
    });
  }

  /** The answer to a request that came in before. */
  function answered(save: Save): AvatarState | undefined {
    const known = find(save.accountId, save.requestId);
    const isSame =
      known?.action === "cancel" ||
      (known?.action === save.action &&
        known.expectedVersion === save.expectedVersion &&
        known.sourceHash === save.sourceHash);
    if (known && !isSame) refuse(409, "原头像图片或操作不一致");
    return known;
  }

  /** Carries a request out once, however often it comes. `image` holds a JPEG as base64. */
  async function save(wanted: Save, image = ""): Promise<AvatarState> {
    const known = answered(wanted);
    if (known) return known;
    if (wanted.action === "reset") return apply(wanted, { state: "saved" });
    const arrival = await media.receive([Buffer.from(image, "base64")]);
    try {
      return apply(wanted, await judge(wanted, arrival), arrival);
    } finally {
      media.drop(arrival);
    }
  }

  function apply(save: Save, wanted: Outcome, arrival?: Arrival): AvatarState {
    const { accountId, requestId, expectedVersion } = save;
    const { version, picture } = current(accountId);
    const state = database.whole(() => {
      const known = answered(save);
      if (known) return known;
      const outcome = version === expectedVersion ? wanted : overtaken;
      if (outcome.state === "saved") {
        const next = arrival ? media.keep(arrival, accountId) : null;
        database.replace("avatars", { accountId, version: version + 1, picture: next });
      }
      remember(save, outcome);
      return find(accountId, requestId);
    });
    if (picture !== null && current(accountId).picture !== picture) media.remove(picture);
    return state ?? refuse(503, "头像保存结果待核对，请稍后重试");
  }

  /** A request that never arrived is closed as well, so that it can't be carried out later. */
  function cancel(accountId: string, requestId: string): AvatarState | undefined {
    if (!find(accountId, requestId)) {
      const { version: expectedVersion } = current(accountId);
      const save = {
        accountId,
        requestId,
        action: "cancel" as const,
        expectedVersion,
        sourceHash: "",
      };
      remember(save, { state: "cancelled" });
    }
    return find(accountId, requestId);
  }

  /** Of an account that ends. */
  function remove(accountId: string) {
    const { picture } = current(accountId);
    database.update("avatars", { accountId }, { picture: null });
    if (picture !== null) media.remove(picture);
  }

  return { shown, find, save, cancel, remove };
}

const overtaken: Outcome = {
  state: "conflict",
  error: "头像已在其他设备上更新，请按当前头像重新选择。",
};

async function judge({ sourceHash }: Save, { path, size, sha256 }: Arrival): Promise<Outcome> {
  const isWhole = size <= biggest && sha256 === sourceHash;
  const isJpeg = isWhole && (await readPicture(path))?.mime === "image/jpeg";
  return isJpeg ? { state: "saved" } : { state: "failed", error: "图片未能完整送达，请重新选择。" };
}
