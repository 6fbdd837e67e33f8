import type { Socket } from "../sockets";

/** What can go wrong with one call from the app to the phone or the network. */
export type Mishap = "killed before" | "killed after" | "lost" | "reply lost" | "late" | "503";

/** One call of the app, with what is worth trying to go wrong with it. */
export interface Call {
  name: string;
  mishaps: readonly Mishap[];
}

/** All that outlasts an app on a phone, and the world around the phone. */
export interface Device {
  storage: Map<string, string>;
  secrets: Map<string, string>;
  /** The contents of files, under their addresses. */
  files: Map<string, Uint8Array<ArrayBuffer>>;
  clipboard: string;
  /** What the user picks, photographs or records next; nothing means that the user cancels. */
  offers: { name: string; type: string; content: Uint8Array<ArrayBuffer> }[];
  /** What the user was handed: saved pictures, shared files. */
  handedOver: string[];
  /** Every host that the app can reach. */
  network(request: Request): Response | Promise<Response>;
  openSocket(address: string, protocols: string[]): Socket;
  /** Every call so far, over all starts of the app. */
  calls: Call[];
  /** Happens to the call with this index in `calls`. */
  mishap?: { at: number; kind: Mishap };
}

export const createDevice = (network: Device["network"], mishap?: Device["mishap"]): Device => ({
  storage: new Map(),
  secrets: new Map(),
  files: new Map(),
  clipboard: "",
  offers: [],
  handedOver: [],
  network,
  openSocket: () => {
    throw new Error("this test has no socket");
  },
  calls: [],
  mishap,
});
