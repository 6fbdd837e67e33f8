import type { Device } from "./device";

export interface Phone {
  kill(): void;
  isAlive(): boolean;
  died: Promise<void>;
}

/**
 * Starts the app afresh on a device: what a test imports with `await import()` from now on belongs to
 * this phone, down to the variables of its modules. One phone at a time.
 */
export function startPhone(device: Device): Phone {
  jest.resetModules();
  const link: typeof import("./link") = require("./link");
  link.connect(device);
  return { kill: link.die, isAlive: link.isAlive, died: link.died };
}
