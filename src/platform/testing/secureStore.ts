/*
 * Keeps secrets in a map of the test device, apart from its plain storage; a missing key reads as
 * null.
 */
import type { KeyValueStore } from "../storage";
import { changing, reachDevice, reading } from "./link";

export const secureStore: KeyValueStore = {
  read: (key) =>
    reachDevice(reading(`read secret ${key}`), ({ secrets }) => secrets.get(key) ?? null),
  write: (key, value) =>
    reachDevice(changing(`write secret ${key}`), ({ secrets }) => void secrets.set(key, value)),
  remove: (key) =>
    reachDevice(changing(`remove secret ${key}`), ({ secrets }) => void secrets.delete(key)),
};
