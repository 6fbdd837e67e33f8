import { randomUUID } from "node:crypto";
import { mkdirSync, readdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

const root = join(tmpdir(), "tarvo-services");

/** A folder for as long as this process runs. Takes away those that ended processes have left. */
export function temporaryFolder(): string {
  mkdirSync(root, { recursive: true });
  for (const id of readdirSync(root))
    if (!isRunning(Number(id))) rmSync(join(root, id), { recursive: true, force: true });
  return join(root, String(process.pid), randomUUID());
}

function isRunning(id: number): boolean {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
}
