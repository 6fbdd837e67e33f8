import { secureStore } from "@/platform/secureStore";
import { type DeviceStorage, type KeyValueStore, storage } from "@/platform/storage";

const say = (message: string) => (cause: unknown) => {
  throw new Error(message, { cause });
};
const unreadable = say("本机记录暂时无法读取，请解锁设备后重试");
const unsaved = say("本机暂时无法保存记录，请检查剩余空间后重试");

/** What the device itself says of a failure is not for users. */
const inOurWords = (store: KeyValueStore): KeyValueStore => ({
  read: (key) => store.read(key).catch(unreadable),
  write: (key, value) => store.write(key, value).catch(unsaved),
  remove: (key) => store.remove(key).catch(unsaved),
});

export const deviceRecords: DeviceStorage = {
  ...inOurWords(storage),
  keys: () => storage.keys().catch(unreadable),
};

export const deviceSecrets = inOurWords(secureStore);
