import type { createService } from "@service/service";
import { caller, control } from "@service/testing/signIn";
import type { User } from "@/core/testing/killSweep";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";

type Member = Awaited<ReturnType<typeof openApp>>;

/** A page that sells texts, as someone uses it who wants one. */
interface Shop {
  isReady(): boolean;
  /** The text, once it is there. */
  text(): string | undefined;
  /** Does the next thing that the page offers. */
  tap(): Promise<unknown>;
  close(): void;
}

interface Errand {
  /** Opens the page in an app that has just started. */
  open(member: Member): Promise<Shop>;
  /** Whether the phone has kept the text where it should. */
  isKept?(device: Device, text: string): boolean;
}

const patience = 60;

/** Someone who wants one text, pays for it once, and opens the page again where only that helps. */
export async function wantText(
  service: ReturnType<typeof createService>,
  { open, isKept = () => true }: Errand,
): Promise<User> {
  const token = await newSession(service);
  const { teamId } = (await caller(service, token)("commerce/workspace")).value;
  const { network, secrets } = signedInDevice(service, token);
  let taps = 0;
  let text = "";

  async function use(device: Device, isOn: () => boolean) {
    device.secrets = secrets;
    const isWaiting = () => text === "" && isOn() && taps < patience;
    while (isWaiting()) await visit(isWaiting).catch(() => {});
  }

  async function visit(isWaiting: () => boolean) {
    taps += 1;
    const shop = await open(await openApp());
    while (shop.isReady() && isWaiting()) {
      taps += 1;
      text = shop.text() ?? "";
      if (text === "") await shop.tap();
    }
    shop.close();
  }

  async function complaint(device: Device) {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const charges = entries.filter(({ kind }: { kind: string }) => kind === "charge").length;
    const isPaidOnce = charges === 1 && entries.length === 2;
    if (isPaidOnce && text !== "" && isKept(device, text)) return undefined;
    return `${charges} charges for "${text}"`;
  }

  return { network, use, complaint };
}

/** Whether the text is the one script that the phone has. */
export function isOnlyScript({ storage }: Device, text: string): boolean {
  const scripts = [...storage].find(([key]) => key.includes("drafts.v2"))?.[1] ?? "[]";
  const bodies = JSON.parse(scripts).map(({ body }: { body: string }) => body);
  return bodies.length === 1 && bodies[0] === text;
}
