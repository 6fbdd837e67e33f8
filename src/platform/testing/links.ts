import { reachDevice, reading } from "./link";

export const openLink = (address: string) =>
  reachDevice(reading("open link"), ({ handedOver }) => void handedOver.push(address));
