/*
 * Keeps key-value pairs in a map of the test device; a missing key reads as null.
 */
import type { DeviceStorage } from "../storage";
import { changing, reachDevice, reading } from "./link";

export const storage: DeviceStorage = {
  read: (key) => reachDevice(reading(`read ${key}`), ({ storage }) => storage.get(key) ?? null),
  write: (key, value) =>
    reachDevice(changing(`write ${key}`), ({ storage }) => void storage.set(key, value)),
  remove: (key) =>
    reachDevice(changing(`remove ${key}`), ({ storage }) => void storage.delete(key)),
  // Copied into an array, so later writes don't change a list already given out.
  keys: () => reachDevice(reading("all keys"), ({ storage }) => [...storage.keys()]),
};
