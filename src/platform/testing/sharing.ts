/*
 * Notes the name of each shared file on the test device; both ways of sharing go through handOver.
 */
import type { SharedFile, Sharing } from "../sharing";
import { reachDevice, reading } from "./link";

export const sharing: Sharing = {
  allowPhotoLibrary: async () => true,
  addToPhotoLibrary: async (file) => {
    await handOver(file);
    return "done";
  },
  canShare: async () => true,
  share: async (file) => {
    await handOver(file);
    return "still read";
  },
};

function handOver({ address }: SharedFile) {
  // The last part of the address, decoded: "Audio/my%20clip.m4a" gives "my clip.m4a".
  const name = decodeURIComponent(address.split("/").at(-1) ?? "");
  return reachDevice(reading("hand over"), ({ handedOver }) => void handedOver.push(name));
}
