import type { Call, Device, Mishap } from "./device";

let device: Device | undefined;
let isDead = false;
let tellDeath = () => {};

export const died = new Promise<void>((resolve) => {
  tellDeath = resolve;
});

export function connect(to: Device) {
  device = to;
}

export function die() {
  isDead = true;
  tellDeath();
}

export const isAlive = () => !isDead;

export function currentDevice(): Device {
  if (!device) throw new Error("the app runs outside a phone: see startPhone");
  return device;
}

/** A call that only reads: dying at it is the same as dying at the next one. */
export const reading = (name: string): Call => ({ name, mishaps: ["lost"] });
export const changing = (name: string): Call => ({
  name,
  mishaps: ["killed before", "killed after", "lost", "reply lost"],
});

/**
 * The one way from the app to the device. Once the phone is dead nothing gets through any more, and
 * whoever waits for an answer waits for ever, as code that was killed would.
 */
export async function reachDevice<T>(
  call: Call,
  act: (device: Device, mishap: Mishap | undefined) => T | Promise<T>,
): Promise<T> {
  if (isDead) return never;
  const device = currentDevice();
  const { calls, mishap } = device;
  const kind = mishap?.at === calls.push(call) - 1 ? mishap.kind : undefined;
  if (kind === "killed before") die();
  if (isDead) return never;
  if (kind === "lost") throw new Error(`${call.name} failed`);
  const result = await act(device, kind);
  if (kind === "killed after") die();
  if (isDead) return never;
  if (kind === "reply lost") throw new Error(`the answer to ${call.name} was lost`);
  return result;
}

const never = new Promise<never>(() => {});
