import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** What has become of a team's points, in order: "reserve", "charge" … */
export async function readLedger(service: string, teamId: number): Promise<string[]> {
  const { entries } = await (await fetch(`${service}/_local/ledger?teamId=${teamId}`)).json();
  return entries.map(({ kind }: { kind: string }) => kind);
}

/** Moves the service's time on, so that a number which had a code can be sent another. */
export async function waitForNextCode(service: string) {
  const minute = JSON.stringify({ advanceMs: 61_000 });
  await fetch(`${service}/_local/clock`, { method: "POST", body: minute });
}

/** The code that a number was sent last. */
export async function codeFor(service: string, phone: string): Promise<string> {
  const { code } = await (await fetch(`${service}/_local/codes?phone=${phone}`)).json();
  return code;
}

/** Signs in without a page; gives what asks the account service from then on, and fails where that refuses. */
export async function signIn(service: string, phone = "13800000001") {
  const headers: Record<string, string> = {};
  async function ask(path: string, options: RequestInit = {}) {
    const address = `${service}/@account.tarvo.test/api/account/${path}`;
    const reply = await fetch(address, { headers, ...options });
    if (!reply.ok) throw new Error(`${path}: ${await reply.text()}`);
    return reply.json();
  }
  const send = (path: string, fields: object) =>
    ask(path, { method: "POST", body: JSON.stringify(fields) });
  await waitForNextCode(service);
  await send("sms/send", { phone });
  const { token } = await send("sms/verify", { phone, code: await codeFor(service, phone) });
  headers.Authorization = `Bearer ${token}`;
  return { ask, send };
}

/** What connects a phone to the simulated computer of its user. */
export async function ticketFor(service: string, phone: string): Promise<string> {
  const { ticket } = await (await fetch(`${service}/_local/desktop/ticket?phone=${phone}`)).json();
  return ticket;
}

/** Turns the simulated computers on or off, or lets something go wrong there. */
export const changeDesktop = (service: string, change: { isOn: boolean } | { mishap: string }) =>
  fetch(`${service}/_local/desktop`, { method: "POST", body: JSON.stringify(change) });

/** Runs the local service on a web build, with a fresh data folder and a free port. */
export async function startService(web: string) {
  const data = mkdtempSync(join(tmpdir(), "tarvo-"));
  const service = spawn(process.execPath, ["--import", "tsx", "service/main.ts"], {
    env: { ...process.env, PORT: "0", DATA: data, WEB: web },
    stdio: ["ignore", "pipe", "inherit"],
  });
  const end = once(service, "exit");
  const [greeting] = await Promise.race([once(service.stdout, "data"), end]);
  const [address] = /http:\S+(?=\/)/.exec(String(greeting)) ?? [];
  if (!address) throw new Error("The local service doesn't start");
  return {
    address,
    process: service.pid ?? 0,
    async stop() {
      service.kill();
      await end;
      rmSync(data, { recursive: true, force: true });
    },
  };
}
