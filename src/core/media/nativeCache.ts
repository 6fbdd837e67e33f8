/*
 * Gives the app its single cache manager and joins it to the phone's files and storage. An adapter
 * turns a folder and name into a file address and back, and refuses names that don't fit the app's
 * pattern. Upload receipts in account storage decide whether a source from an earlier run has to
 * stay. Staging, recovery and erasure go through the one manager, which is built at the first
 * call.
 */
import * as v from "valibot";
import { files } from "@/platform/files";
import { randomUuid } from "@/platform/random";
import { demand, parseJson } from "../records";
import { asideKey } from "../storage/accountKeys";
import {
  accountStorage,
  isLocalAccountErased,
  nativeCacheJournalStorage,
} from "../storage/accountStorage";
import type { NativeCacheAdapter } from "./cacheAdapter";
import {
  type CacheDirectory,
  type CacheLease,
  type CacheRef,
  cacheDirectories,
  cacheFilename,
} from "./nativeCacheJournal";
import { createNativeCacheManager, type NativeCacheManager } from "./nativeCacheManager";

/**
 * Relative to the cache root. The picker-root entry is the root itself, so an address in another
 * folder here starts with it as well, and reference has to tell them apart.
 */
const folders: Record<CacheDirectory, string> = {
  document: "DocumentPicker/",
  picker: "ImagePicker/",
  "picker-root": "",
  manipulator: "ImageManipulator/",
  download: "tarvo-media-save/",
  audio: "Audio/",
  export: "tarvo-export/",
};

/** The recorder puts this before the names that it makes. */
const prefixOf = (directory: CacheDirectory) => (directory === "audio" ? "recording-" : "");

function cacheRoot(): string {
  const isPlain = /^file:\/\/\/[^?#]+$/.test(files.cache);
  demand(isPlain, "本机缓存目录无法核验");
  return files.cache.endsWith("/") ? files.cache : `${files.cache}/`;
}

function createAdapter(): NativeCacheAdapter {
  const root = cacheRoot();
  const addressOf = (directory: CacheDirectory) => root + folders[directory];

  function uri({ directory, name }: CacheRef): string {
    demand(cacheFilename(name), "本机缓存文件路径无法核验");
    // The encoding leaves dots alone, so for an export the first one can become a slash: with ID
    // for the UUID, ID.a b.pdf gives ID/a%20b.pdf.
    const path = prefixOf(directory) + encodeURIComponent(name);
    // Other apps show an exported file under its own name, so each has a folder to itself.
    return addressOf(directory) + (directory === "export" ? path.replace(".", "/") : path);
  }

  async function list(directory: CacheDirectory): Promise<string[]> {
    const folder = await files.info(addressOf(directory));
    if (!folder) return [];
    demand(folder.isFolder, "缓存目录类型已变化");
    const names = await files.list(addressOf(directory));
    const prefix = prefixOf(directory);
    return names.filter((name) => name.startsWith(prefix)).map((name) => name.slice(prefix.length));
  }

  function reference(address: string): CacheRef | null {
    // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
    demand(!/[?#\u0000-\u001f]/.test(address), "本机缓存来源无法核验");
    for (const directory of cacheDirectories) {
      const folder = addressOf(directory);
      const rest = address.startsWith(folder) ? address.slice(folder.length) : "";
      // Only a direct child counts: ImagePicker/a.jpg also starts with the cache root, but the
      // slash in the rest rules picker-root out.
      if (rest === "" || rest.includes("/")) continue;
      // Decoded before the name check, so that a slash written as %2F is seen and refused.
      const name = decodeName(rest);
      const prefix = prefixOf(directory);
      if (!name.startsWith(prefix)) return null;
      const ref = { directory, name: name.slice(prefix.length) };
      demand(cacheFilename(ref.name), "本机缓存名称不属于采集范围");
      return ref;
    }
    return null;
  }

  async function remove(ref: CacheRef) {
    const info = await files.info(uri(ref));
    demand(!info?.isFolder, "未递归删除缓存目录");
    await files.remove(uri(ref));
    // Cutting the last part leaves the folder that this export had to itself, ID/a.pdf giving ID/,
    // and it goes after its file.
    if (ref.directory === "export") await files.remove(uri(ref).replace(/[^/]*$/, ""));
  }

  return {
    ...nativeCacheJournalStorage,
    list,
    stat: (ref) => files.info(uri(ref)),
    remove,
    uri,
    reference,
    uuid: randomUuid,
    isErased: isLocalAccountErased,
    keepUpload,
    hasLostReceipts,
  };
}

function decodeName(encoded: string): string {
  try {
    return decodeURIComponent(encoded);
  } catch {
    throw new Error("缓存文件名编码无法核验");
  }
}

export const uploadReceiptKey = (accountId: string, teamId: number) =>
  `tarvo.mobile.upload-receipts.v1:${accountId}:${teamId}`;

/**
 * Looks for a receipt that names both the lease's team and its id; without a team or stored
 * receipts the answer is false. A text that is no list throws, since a false here would let
 * recovery delete a source that an unfinished upload may still need.
 */
async function keepUpload({ id, accountId, teamId }: CacheLease): Promise<boolean> {
  if (teamId === undefined) return false;
  const text = await accountStorage.getItem(uploadReceiptKey(accountId, teamId));
  if (text === null) return false;
  const receipts = parseJson(text);
  demand(Array.isArray(receipts), "原上传回执无法核验，临时文件仍保留");
  const receiptOfLease = v.object({ teamId: v.literal(teamId), cacheLeaseId: v.literal(id) });
  return receipts.some((receipt) => v.is(receiptOfLease, receipt));
}

/**
 * Receipts that were set aside can no longer tell which sources they named, so their mere
 * presence, even as an empty text, holds on to the upload leases of that account and team.
 */
async function hasLostReceipts({ purpose, accountId, teamId }: CacheLease): Promise<boolean> {
  if (purpose !== "upload" || teamId === undefined) return false;
  const lost = await accountStorage.getItem(asideKey(uploadReceiptKey(accountId, teamId)));
  return lost !== null;
}

/**
 * Bound leases and running work are tracked inside the manager, so a second one wouldn't know
 * them. If the cache folder can't be verified this stays unset, and the next call tries again.
 */
let manager: NativeCacheManager | undefined;

/** The one keeper of the app's files in the cache folders. */
export function nativeCache(): NativeCacheManager {
  manager ??= createNativeCacheManager(createAdapter());
  return manager;
}

/** Clears up after earlier runs; gives whether something is left for a later try. */
export const recoverNativeCache = async () => nativeCache().recover();

export const eraseNativeCache = async (accountId: string) => nativeCache().erase(accountId);

interface PickedAsset {
  uri: string;
  name: string;
  size?: number;
}

/** Takes a picked file over for an upload; the tool's own copy stays the tool's. */
export async function stageSelectedUpload(
  accountId: string,
  teamId: number,
  { uri, name, size = 0 }: PickedAsset,
) {
  demand(/^(file:\/\/\/|content:\/\/)/.test(uri), "请重新选择本机文件");
  const extension = name.slice(name.lastIndexOf(".") + 1).toLowerCase();
  const copy = (target: string) => files.copy(uri, target);
  return nativeCache().stageUpload(accountId, teamId, extension, size, copy);
}

interface Fingerprint {
  size: number;
  md5: string;
}

export async function nativeFileFingerprint(uri: string): Promise<Fingerprint> {
  const unreadable = "无法核验原上传文件，请重新选择";
  const info = await files.info(uri);
  // An empty file is refused like a folder or an absent one, and so, below, is a digest that isn't
  // 32 hexadecimal digits.
  demand(info && !info.isFolder && Number.isSafeInteger(info.size) && info.size >= 1, unreadable);
  const md5 = (await files.md5(uri)).toLowerCase();
  demand(/^[0-9a-f]{32}$/.test(md5), unreadable);
  return { size: info.size, md5 };
}

/** Of the first file of a lease. */
export const nativeUploadFingerprint = (accountId: string, leaseId: string): Promise<Fingerprint> =>
  nativeCache().use(accountId, leaseId, ([uri = ""]) => nativeFileFingerprint(uri));
