/*
 * Notes opened and sent addresses in the device's `handedOver`. Sending is opening plus a yes, and
 * drops the words.
 */
import { reachDevice, reading } from "./link";

export const openLink = (address: string) =>
  reachDevice(reading("open link"), ({ handedOver }) => void handedOver.push(address));

export const publicAddress = (address: string) => address;

export const sendLink = async (_words: string, address: string) => {
  await openLink(address);
  return true;
};
