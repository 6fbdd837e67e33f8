/*
 * Plays the phone's file system on the device's flat map from address to bytes. Folders aren't
 * stored: one exists as long as the address of some file begins with it. Lookups and changes go
 * through `reachDevice`, so a test can make them fail or kill the app at them.
 */
import { createHash } from "node:crypto";
import type { Files } from "../files";
import type { Device } from "./device";
import { changing, reachDevice, reading } from "./link";

export const files: Files = {
  cache: "file:///cache/",
  info: (address) =>
    reachDevice(reading("file info"), ({ files }) => {
      const content = files.get(address);
      // An empty file is found too, since an array of length 0 is still truthy.
      if (content) return { isFolder: false, size: content.length, changedAt: timeOf(content) };
      const isFolder = [...files.keys()].some((other) => other.startsWith(folderOf(address)));
      return isFolder ? { isFolder, size: 0, changedAt: 0 } : null;
    }),
  md5: (address) =>
    reachDevice(reading("file md5"), (device) =>
      createHash("md5").update(contentOf(device, address)).digest("hex"),
    ),
  list: (address) =>
    reachDevice(reading("file list"), ({ files }) => {
      const folder = folderOf(address);
      const inside = [...files.keys()].filter((other) => other.startsWith(folder));
      // Keeps the first part of each path below the folder, once: `b.txt`, `c/d.txt` and `c/e.txt`
      // give `b.txt` and `c`.
      return [...new Set(inside.map((other) => other.slice(folder.length).split("/")[0] ?? ""))];
    }),
  copy: (from, to) =>
    reachDevice(
      changing(`copy to ${to}`),
      (device) => void device.files.set(to, contentOf(device, from)),
    ),
  // Creating empties a file that is already there. Each append is a call of its own, so the app
  // can die between two of them and leave a partial file.
  write: async (address) => {
    await reachDevice(
      changing(`create ${address}`),
      ({ files }) => void files.set(address, new Uint8Array()),
    );
    return {
      append: (bytes) =>
        reachDevice(changing(`append to ${address}`), (device) => {
          // A copy shares its array with the original, so appending puts a new array in place
          // instead of changing the old one. The new array also gets a new time from `timeOf`.
          const whole = Buffer.concat([contentOf(device, address), bytes]);
          device.files.set(address, new Uint8Array(whole));
        }),
      close: async () => {},
    };
  },
  remove: (address) =>
    reachDevice(changing(`remove ${address}`), ({ files }) => void files.delete(address)),
  freeSpace: async () => 10e9,
};

/** When a file was first looked at, which is soon after it was written. */
const times = new WeakMap<Uint8Array, number>();

function timeOf(content: Uint8Array): number {
  const time = times.get(content) ?? Date.now();
  times.set(content, time);
  return time;
}

export function contentOf({ files }: Device, address: string): Uint8Array<ArrayBuffer> {
  const content = files.get(address);
  if (!content) throw new Error(`no such file: ${address}`);
  return content;
}

/**
 * The closing slash keeps a search for `/a` from finding files in `/ab`.
 */
const folderOf = (address: string) => (address.endsWith("/") ? address : `${address}/`);
