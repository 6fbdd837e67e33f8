import { createService } from "@service/service";
import { openSession } from "@service/testing/signIn";
import { createDevice, type Device } from "@/platform/testing/device";

type Service = ReturnType<typeof createService>;

export const newService = () => createService({ now: Date.now });

let people = 0;

/** The session of someone new, with a team and a library of their own. */
export const newSession = (service: Service) =>
  openSession(service, `136${String(++people).padStart(8, "0")}`);

export function signedInDevice(service: Service, token: string): Device {
  const device = createDevice((request) => service.fetch(request));
  device.secrets.set("tarvo.mobile.session.v1", token);
  return device;
}

/** Does what the app does at its start, in the phone that was started last. */
export async function openApp() {
  const { recoverNativeCache } = await import("@/core/media/nativeCache");
  const { restoreSession, session } = await import("@/core/session/session");
  const { request } = await import("@/core/net/accountClient");
  await recoverNativeCache();
  await restoreSession();
  await request("session");
  const { value } = await request("commerce/workspace");
  const teamId = Number(Reflect.get(Object(value), "teamId"));
  return { accountId: session.accountId, teamId };
}

/** Breaks off every content that is sent, until it is told to stop. */
export function cutOff(device: Device, whileSending = () => {}): () => void {
  const { network } = device;
  device.network = (request) => {
    if (request.method !== "PUT") return network(request);
    whileSending();
    throw new Error("cut off");
  };
  return () => {
    device.network = network;
  };
}

/** The smallest picture, made different by its last byte. */
export function picture(mark = 0): Uint8Array<ArrayBuffer> {
  const pixel =
    "iVBORw0KGgoAAAANSUhEUgAAAEAAAABAAQAAAACCEkxzAAAAD0lEQVR42mNgGAWjgHwAAAJAAAHgTR1EAAAAAElFTkSuQmCC";
  return Uint8Array.from([...Buffer.from(pixel, "base64"), mark]);
}
