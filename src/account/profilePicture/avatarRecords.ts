import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, type RecordOf, reader, secureAddress, sha256, wholeNumber } from "@/core/records";
import { mediaHostPattern } from "@/core/settings";

const requestId = v.custom<string>(cacheUuid);

/** Only a picture has bytes to name. */
const hasFittingHash = ({ action, sourceHash }: { action: string; sourceHash: string }) =>
  action === "image" ? v.is(sha256, sourceHash) : sourceHash === "";

const readState = reader(
  v.pipe(
    v.object({
      accountId: v.string(),
      requestId,
      action: v.picklist(["image", "reset", "cancel"]),
      /** The version of the avatar that the request was made against. */
      expectedVersion: wholeNumber(),
      sourceHash: v.string(),
      state: v.picklist(["processing", "retry", "saved", "failed", "cancelled", "conflict"]),
      appliedVersion: wholeNumber(),
      /** The result is still the account's avatar. */
      isCurrent: v.boolean(),
      error: v.pipe(
        v.optional(v.unknown()),
        v.transform((error) => (typeof error === "string" ? error.slice(0, 200) : undefined)),
      ),
    }),
    v.check((save) => hasFittingHash(save)),
  ),
  "头像保存状态无法核验",
);

/** How one request to change the avatar stands at the service. */
export type AvatarState = RecordOf<typeof readState>;

export function avatarState(
  value: unknown,
  accountId: string,
  receipt?: AvatarReceipt,
): AvatarState {
  const state = readState(value);
  demand(state.accountId === accountId, "头像保存状态无法核验");
  if (receipt) {
    const isOfReceipt = state.action === "cancel" || isSameSave(state, receipt);
    demand(state.requestId === receipt.requestId && isOfReceipt, "原头像图片或操作不一致");
  }
  const isClosed = state.action !== "cancel" || state.state === "cancelled";
  const isNext = state.state !== "saved" || state.appliedVersion === state.expectedVersion + 1;
  demand(isClosed && isNext, "头像保存版本无效");
  return state;
}

type Save = Pick<AvatarState, "action" | "expectedVersion" | "sourceHash">;

const isSameSave = (one: Save, other: Save) =>
  one.action === other.action &&
  one.expectedVersion === other.expectedVersion &&
  one.sourceHash === other.sourceHash;

export const avatarTerminal = ({ state }: AvatarState) =>
  state !== "processing" && state !== "retry";

/** Whether a state just read may take the place of the one held: an end never changes. */
export function avatarForward(held: AvatarState | undefined, next: AvatarState): boolean {
  if (!held) return true;
  if (next.requestId !== held.requestId) return false;
  return !avatarTerminal(held) || next.state === held.state;
}

const readReceipt = reader(
  v.pipe(
    v.object({
      accountId: v.string(),
      requestId,
      action: v.picklist(["image", "reset"]),
      expectedVersion: wholeNumber(),
      sourceHash: v.string(),
      closing: v.optional(v.unknown()),
    }),
    v.check((save) => hasFittingHash(save)),
    v.transform(({ closing, ...receipt }) =>
      closing === true ? { ...receipt, closing: true as const } : receipt,
    ),
  ),
  "原头像保存回执无法核验",
);

/** What the phone keeps of a save from before it is sent until its end is known. */
export type AvatarReceipt = Omit<RecordOf<typeof readReceipt>, "closing"> & {
  /** The user asked to close the request. */
  closing?: true;
};

export function avatarReceipt(value: unknown, accountId: string): AvatarReceipt {
  const receipt = readReceipt(value);
  demand(receipt.accountId === accountId, "原头像保存回执无法核验");
  return receipt;
}

const readAvatar = reader(
  v.object({
    version: wholeNumber(),
    /** The user has set a picture. */
    custom: v.boolean(),
    /** The service takes new pictures at the moment. */
    available: v.boolean(),
    url: v.optional(v.unknown()),
    expiresAt: v.optional(v.unknown()),
    defaultUrl: v.optional(v.unknown()),
    activeRequest: v.optional(v.unknown()),
  }),
  "账号头像资料无效",
);

const readPicture = reader(
  v.object({
    url: v.pipe(
      secureAddress,
      v.check((address) => {
        const { hostname, pathname } = new URL(address);
        return mediaHostPattern.test(hostname) && picturePath.test(pathname);
      }),
    ),
    expiresAt: wholeNumber(1),
  }),
  "头像图片地址无效",
);

const picturePath = /^\/user-cloud\/v1\/[0-9a-f]{64}\/[0-9a-f-]{36}$/;

export interface ProfileAvatar {
  version: number;
  custom: boolean;
  available: boolean;
  /** The signed address of the user's own picture. */
  url?: string;
  expiresAt?: number;
  defaultUrl?: string;
  /** The request that the service holds, running or ended. */
  activeRequest?: AvatarState;
}

/** Reads the avatar that comes with an account's profile. */
export function profileAvatar(value: unknown, accountId: string): ProfileAvatar {
  const { version, custom, available, url, expiresAt, ...rest } = readAvatar(value);
  const { defaultUrl, activeRequest } = rest;
  const picture = custom && typeof url === "string" ? readPicture({ url, expiresAt }) : {};
  return {
    version,
    custom,
    available,
    ...picture,
    ...(typeof defaultUrl === "string" && isPublicAddress(defaultUrl) && { defaultUrl }),
    ...(activeRequest != null && { activeRequest: avatarState(activeRequest, accountId) }),
  };
}

function isPublicAddress(address: string): boolean {
  demand(v.is(v.pipe(v.string(), v.url()), address), "头像图片地址无效");
  const { protocol, username, password } = new URL(address);
  return protocol === "https:" && !username && !password;
}

/** What to show for an avatar; without an address the app shows its own picture. */
export const avatarImageUri = (avatar?: ProfileAvatar): string | undefined =>
  avatar?.custom ? avatar.url : avatar?.defaultUrl;
