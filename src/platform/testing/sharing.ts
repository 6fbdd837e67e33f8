import type { SharedFile, Sharing } from "../sharing";
import { reachDevice, reading } from "./link";

export const sharing: Sharing = {
  allowPhotoLibrary: async () => true,
  addToPhotoLibrary: handOver,
  canShare: async () => true,
  share: handOver,
};

function handOver({ name }: SharedFile) {
  return reachDevice(reading("hand over"), ({ handedOver }) => void handedOver.push(name));
}
