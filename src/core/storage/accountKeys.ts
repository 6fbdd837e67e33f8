import { demand } from "../records";

/**
 * Everything that the app ever stored for an account and a team. Never remove one: a stored key
 * outside this list stops every later reading of the keys.
 */
export const accountStorageNamespaces = [
  "ppt-chat.v1",
  "ppt-receipt.v1",
  "realtime-receipt.v1",
  "music-form.v1",
  "music-receipt.v1",
  "photo-character-form.v1",
  "photo-character-receipt.v1",
  "photo-avatar-team-speech-receipt.v1",
  "effect-video-form.v1",
  "effect-video-receipt.v1",
  "link-extract.v1",
  "video-audio-receipt.v1",
  "clone-dubbing-form.v1",
  "clone-dubbing-voice-receipt.v1",
  "clone-dubbing-speech-receipt.v1",
  "voice-writing-receipt.v1",
  "photo-avatar-speech-form.v1",
  "photo-avatar-speech-receipt.v1",
  "dubbing-form.v1",
  "dubbing-receipt.v1",
  "portrait-form.v1",
  "portrait-receipt.v1",
  "video-avatar-form.v1",
  "video-avatar-receipt.v1",
  "cutout-form.v1",
  "cutout-receipt.v1",
  "photo-avatar-form.v1",
  "photo-avatar-receipt.v1",
  "text-speech-form.v1",
  "text-speech-receipt.v1",
  "fashion-model-form.v1",
  "fashion-model-receipt.v1",
  "fashion-form.v1",
  "fashion-receipt.v1",
  "dance-form.v1",
  "novel-pipeline.v1",
  "reference-video-form.v1",
  "reference-video-receipt.v1",
  "muscle-form.v1",
  "muscle-receipt.v1",
  "image-edit-form.v1",
  "image-edit-receipt.v1",
  "photo-process-form.v1",
  "photo-process-receipt.v1",
  "poster-image-receipt.v1",
  "poster-image-form.v1",
  "assistant-preferences.v1",
  "novel-story-receipt.v1",
  "novel-form.v1",
  "project-settings.v1",
  "project-grant.v1",
  "project-copy.v1",
  "project-receive.v1",
  "project-share.v1",
  "project-rename.v1",
  "project-create.v1",
  "work-share.v1",
  "drafts.v2",
  "desktop-request.v1",
  "analysis.v1",
  "analysis-continuation.v1",
  "analysis-preview.v1",
  "analysis-recovery.v1",
  "analysis-script.v1",
  "avatar-reference.v1",
  "avatar-composition.v1",
  "desktop-budget.v1",
  "desktop-task.v1",
  "desktop-import.v1",
  "upload-receipts.v1",
  "folder-receipt.v1",
  "checkout.v1",
  "matrix.v1",
  "matrix-continue.v1",
  "matrix-retry.v1",
  "writing-receipt.v1",
  "writing-form.v1",
  "image-receipt.v1",
  "image-form.v1",
  "video-receipt.v1",
  "video-form.v1",
  "creation-script.v1",
  "speech-receipt.v1",
  "speech-form.v1",
  "voice-receipt.v1",
  "voice-form.v1",
  "template-favorites.v1",
] as const;

type LocalScope =
  | { kind: "unrelated" | "cache" | "marker" | "recovery" | "session" }
  | { kind: "account"; accountId: string };

export const nativeCacheJournalKey = "tarvo.mobile.native-cache.v1";
export const sessionKey = "tarvo.mobile.session.v1";
export const erasureReceiptKey = "tarvo.mobile.account-erasure.v1";
export const editionKey = "tarvo.mobile.edition.v1";
const markerPrefix = "tarvo.mobile.erased-account.v1.";
const avatarPrefix = "tarvo.mobile.avatar.v1.";
const phoneChangePrefix = "tarvo.mobile.phone-change.v1.";
const teamRequestPrefix = "tarvo.mobile.team-request.v1:";

const aside = ".unreadable";

/** Where a text is kept that made no sense under its own key. It is still of the same account. */
export const asideKey = (key: string) => key + aside;

/** Tells from a key alone what it holds, and of whom. */
export function accountLocalScope(stored: string): LocalScope {
  const key = stored.endsWith(aside) ? stored.slice(0, -aside.length) : stored;
  if (key === editionKey) return { kind: "unrelated" };
  if (key === nativeCacheJournalKey) return { kind: "cache" };
  if (key.startsWith(markerPrefix)) return { kind: "marker" };
  if (key === erasureReceiptKey) return { kind: "recovery" };
  if (key === sessionKey) return { kind: "session" };
  if (key.startsWith(avatarPrefix)) {
    const codes = decodeHex(key.slice(avatarPrefix.length), "-", 0x10ffff);
    return ofAccount(String.fromCodePoint(...codes));
  }
  if (key.startsWith(phoneChangePrefix)) {
    const codes = decodeHex(key.slice(phoneChangePrefix.length), "_", 0xffff);
    return ofAccount(String.fromCharCode(...codes));
  }
  if (key.startsWith(teamRequestPrefix)) return ofAccount(key.slice(teamRequestPrefix.length));
  if (!key.startsWith("tarvo.mobile.")) return { kind: "unrelated" };
  const namespace = accountStorageNamespaces.find((name) =>
    key.startsWith(`tarvo.mobile.${name}:`),
  );
  demand(namespace, "本机数据范围尚未分类，已暂停读写");
  const owner = key.slice(`tarvo.mobile.${namespace}:`.length);
  const [, accountId, teamId] = owner.match(/^([\w-]{1,200}):([1-9]\d*)(?::|$)/) ?? [];
  demand(accountId && Number(teamId) <= Number.MAX_SAFE_INTEGER, "本机账号与团队键需核对");
  return { kind: "account", accountId };
}

const ofAccount = (id: string): LocalScope => ({ kind: "account", accountId: localAccountId(id) });

function decodeHex(encoded: string, separator: string, most: number): number[] {
  const parts = encoded.split(separator);
  const codes = parts.map((part) =>
    /^[0-9a-f]{1,6}$/i.test(part) ? Number.parseInt(part, 16) : -1,
  );
  const isValid = parts.length <= 200 && codes.every((code) => code >= 0 && code <= most);
  demand(isValid, "本机账号键无法核验");
  return codes;
}

export function localAccountId(id: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
  demand(/^[^\u0000-\u001f\u007f]{1,200}$/.test(id), "本机账号标识无法核验");
  return id;
}

const hex = (code: number | undefined) => (code ?? 0).toString(16);

const encodedLocalAccount = (id: string) =>
  Array.from(id, (character) => hex(character.codePointAt(0))).join("-");

export const localErasureMarker = (id: string) => markerPrefix + encodedLocalAccount(id);

/** The key alone names the account, so that a damaged marker still counts. */
export const erasedAccountOf = (marker: string) =>
  localAccountId(
    String.fromCodePoint(...decodeHex(marker.slice(markerPrefix.length), "-", 0x10ffff)),
  );

export const avatarReceiptKey = (id: string) => avatarPrefix + encodedLocalAccount(id);
export const phoneReceiptKey = (id: string) =>
  phoneChangePrefix +
  id
    .split("")
    .map((unit) => hex(unit.charCodeAt(0)))
    .join("_");
