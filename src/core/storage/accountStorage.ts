import type { DeviceStorage, KeyValueStore } from "@/platform/storage";
import { createSerial } from "../flow/serial";
import { demand } from "../records";
import {
  accountLocalScope,
  erasedAccountOf,
  localAccountId,
  localErasureMarker,
  nativeCacheJournalKey,
} from "./accountKeys";
import { deviceRecords } from "./deviceRecords";
import { sayLater, setAside } from "./setAside";

const refusedForErased = "该账号已注销，本机旧数据不会重新写入";

interface AccountWrite {
  commit?(): void;
  discard?(): Promise<void>;
}

/**
 * The only way to the device's store. It knows from each key whose data it holds, takes writes one
 * after another, and lets nothing of an account that was erased on this device come back.
 */
function createAccountLocalStorage(device: DeviceStorage) {
  const erased = new Set<string>();
  const serial = createSerial();
  const inOrder = <T>(operation: () => Promise<T>) => serial("writes", operation);

  async function isLocalAccountErased(id: string): Promise<boolean> {
    localAccountId(id);
    if (erased.has(id)) return true;
    const marker = await device.read(localErasureMarker(id));
    if (marker !== null) erased.add(id);
    return erased.has(id);
  }

  async function isErased(key: string): Promise<boolean> {
    const scope = accountLocalScope(key);
    return scope.kind === "account" && isLocalAccountErased(scope.accountId);
  }

  /** Whether an account that was there when an operation began has been erased since. */
  function isErasedMeanwhile(key: string): boolean {
    const scope = accountLocalScope(key);
    return scope.kind === "account" && erased.has(scope.accountId);
  }

  async function getItem(key: string): Promise<string | null> {
    const { kind } = accountLocalScope(key);
    if (kind === "marker" || kind === "session" || kind === "cache") return null;
    if (await isErased(key)) return null;
    const value = await device.read(key);
    return isErasedMeanwhile(key) ? null : value;
  }

  async function writeKey(key: string, value: string) {
    demandWritable(key);
    demand(!(await isErased(key)), refusedForErased);
    try {
      await device.write(key, value);
    } catch (error) {
      if (isErasedMeanwhile(key)) await device.remove(key);
      throw error;
    }
    if (isErasedMeanwhile(key)) {
      await device.remove(key);
      throw new Error("账号已注销，已阻止迟到缓存写入");
    }
  }

  const accountStorage = {
    getItem,
    setItem: (key: string, value: string) => inOrder(() => writeKey(key, value)),
    removeItem: (key: string) =>
      inOrder(async () => {
        demandWritable(key);
        await device.remove(key);
      }),
    async getAllKeys(): Promise<string[]> {
      const keys = await device.keys();
      return keys.filter((key) => accountLocalScope(key).kind !== "marker");
    },
    multiGet: (keys: string[]) =>
      Promise.all(
        keys.map(async (key): Promise<[string, string | null]> => [key, await getItem(key)]),
      ),
    multiSet: (pairs: [string, string][]) =>
      inOrder(async () => {
        for (const [key] of pairs) {
          demandWritable(key);
          demand(!(await isErased(key)), refusedForErased);
        }
        for (const [key, value] of pairs) await writeKey(key, value);
      }),
    multiRemove: (keys: string[]) =>
      inOrder(async () => {
        for (const key of keys) demandWritable(key);
        for (const key of keys) await device.remove(key);
      }),
    async mergeItem(_key: string, _value: string): Promise<never> {
      throw new Error("当前缓存不支持合并");
    },
    async clear(): Promise<never> {
      throw new Error("不能清空其他账号和恢复凭据，请按账号处理");
    },
  };

  /**
   * Runs a step that keeps something for an account. It counts only if the account is still there
   * afterwards: then `commit` follows, in every other case `discard` undoes the step.
   */
  const withLocalAccountWrite = <T>(
    accountId: string,
    step: () => Promise<T>,
    { commit, discard }: AccountWrite = {},
  ): Promise<T> =>
    inOrder(async () => {
      demand(!(await isLocalAccountErased(accountId)), refusedForErased);
      try {
        const result = await step();
        demand(!erased.has(accountId), refusedForErased);
        commit?.();
        return result;
      } catch (error) {
        await discard?.();
        throw error;
      }
    });

  async function erasedLocalAccounts(): Promise<string[]> {
    const keys = await device.keys();
    const markers = keys.filter((key) => accountLocalScope(key).kind === "marker");
    const ids = markers.map(erasedAccountOf);
    for (const id of ids) erased.add(id);
    return ids;
  }

  async function keysOf(accountId: string): Promise<string[]> {
    const keys = await device.keys();
    return keys.filter((key) => {
      const scope = accountLocalScope(key);
      return scope.kind === "account" && scope.accountId === accountId;
    });
  }

  async function removeAllOf(accountId: string) {
    for (const key of await keysOf(accountId)) await device.remove(key);
    const left = await keysOf(accountId);
    demand(left.length === 0, "本机原账号草稿与回执清理尚未确认");
  }

  /**
   * Marks the account as erased for good and removes all that it stored, also when `cleanUp` fails.
   * That runs between the two writes and not inside one, because it may wait for work that itself
   * waits to write.
   */
  async function eraseLocalAccount(accountId: string, cleanUp?: () => Promise<void>) {
    demand(/^[\w-]{1,200}$/.test(accountId), "本机旧账号数据范围需核对");
    erased.add(accountId);
    await inOrder(async () => {
      const key = localErasureMarker(accountId);
      const marker = JSON.stringify({ version: 1, accountId });
      if ((await device.read(key)) === marker) return;
      await device.write(key, marker);
      demand((await device.read(key)) === marker, "本机账号隔离标记保存尚未确认");
    });
    try {
      await cleanUp?.();
    } finally {
      await inOrder(() => removeAllOf(accountId));
    }
  }

  return {
    accountStorage,
    isLocalAccountErased,
    withLocalAccountWrite,
    /** Runs in order with all writes, without any check. */
    sessionStorageOperation: inOrder,
    erasedLocalAccounts,
    eraseLocalAccount,
  };
}

function demandWritable(key: string) {
  const { kind } = accountLocalScope(key);
  const isProtected = kind === "marker" || kind === "session" || kind === "cache";
  demand(!isProtected, "本机隔离标记、媒体日志及会话不能通过普通缓存修改");
}

export const {
  accountStorage,
  isLocalAccountErased,
  withLocalAccountWrite,
  sessionStorageOperation,
  erasedLocalAccounts,
  eraseLocalAccount,
} = createAccountLocalStorage(deviceRecords);

/** The same store under the names that the device's own stores have. */
export const accountTexts: KeyValueStore = {
  read: accountStorage.getItem,
  write: accountStorage.setItem,
  remove: accountStorage.removeItem,
};

/** The media cache keeps its journal itself, past the order of writes. */
export const nativeCacheJournalStorage = {
  load: () => deviceRecords.read(nativeCacheJournalKey),
  save: (journal: string) => deviceRecords.write(nativeCacheJournalKey, journal),
  setAside: async (journal: string) =>
    sayLater(await setAside(nativeCacheJournalKey, journal, "媒体缓存日志", deviceRecords)),
};
