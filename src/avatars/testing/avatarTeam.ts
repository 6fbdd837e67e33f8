/*
 * Brings up a service, a signed-in device and an opened app for avatar tests. The order counts:
 * the phone starts with the signed-in device before the app opens and tells who the member is.
 */
import { createService } from "@service/service";
import { caller } from "@service/testing/signIn";
import type { Painter } from "@studio/studio";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

/** Someone with a team of their own, on a phone that has just started. */
export async function openAvatarTeam(painter: Painter = quickPainter) {
  const service = createService({ now: Date.now, painter });
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  // In the order that the file helpers take their arguments, so a test can write
  // addPerson(...team).
  const team = [service, token, member.teamId] as const;
  return { service, device, member, team, call: caller(service, token) };
}
