import { createDevice, type Device, type Mishap } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

/** Someone with a goal, who remembers what they saw when the phone has to be started again. */
export interface User {
  /** All that the phone can reach. */
  network: Device["network"];
  /**
   * Uses the app from its start until the goal is reached, or for as long as the phone is on. Modules
   * are imported inside, with `import()`: each start has its own.
   */
  use(device: Device, isOn: () => boolean): Promise<void>;
  /** What is wrong in the end, if anything. */
  complaint(device: Device): Promise<string | undefined> | string | undefined;
  /** Someone new who decides otherwise, where this one had to decide something. */
  otherwise?(): Promise<User> | undefined;
}

/** Enough where another sweep has tried everything with the same engine. */
export const usualMishaps: Mishap[] = ["killed after", "reply lost"];

/**
 * Lets one call to the device or the network go wrong: every call, in every way worth trying, each
 * time for a new user who goes on until the goal is reached. Gives what they have to complain about.
 */
export async function killSweep(
  createUser: () => User | Promise<User>,
  worthTrying: Mishap[] | "all" = "all",
): Promise<string[]> {
  const undisturbed = await live(await createUser());
  if (undisturbed.complaint) return [`undisturbed: ${undisturbed.complaint}`];
  const complaints: string[] = [];
  for (const [at, { name, mishaps }] of undisturbed.calls.entries()) {
    for (const kind of mishaps) {
      if (worthTrying !== "all" && !worthTrying.includes(kind)) continue;
      let user: User | undefined = await createUser();
      while (user) {
        const { complaint } = await live(user, { at, kind });
        if (complaint) complaints.push(`${name}, ${kind}: ${complaint}`);
        user = await user.otherwise?.();
      }
    }
  }
  return complaints;
}

async function live(user: User, mishap?: { at: number; kind: Mishap }) {
  const device = createDevice(user.network, mishap);
  let isContent = false;
  while (!isContent) {
    const phone = startPhone(device);
    await Promise.race([user.use(device, phone.isAlive), phone.died]);
    isContent = phone.isAlive();
  }
  // Whatever is still under way comes to its end before the user looks at the result.
  await jest.advanceTimersByTimeAsync(60_000);
  return { calls: [...device.calls], complaint: await user.complaint(device) };
}
