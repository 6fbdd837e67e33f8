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
