// Runs the updater's tests against an update site: tryUpdater.ts <class path>
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { serve } from "@hono/node-server";
import { Hono } from "hono";
import { createReleases } from "../../service/releases/releases";
import { androidPackage } from "../../service/testing/androidPackage";

async function tryUpdater(classPath = "") {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const packages = join(folder, "packages");
  mkdirSync(packages);
  for (const versionCode of [108, 109, 110]) {
    const manifest = {
      packageName: "com.tarvo.mobile",
      version: `0.1.${versionCode}`,
      versionCode,
    };
    writeFileSync(join(packages, `${versionCode}.apk`), await androidPackage(manifest, 3_000_000));
  }
  const site = new Hono().route("/@download.tarvo.test", createReleases(folder).site);
  const server = serve({ fetch: site.fetch, hostname: "127.0.0.1", port: 0 });
  await once(server, "listening");
  const { port } = server.address() as AddressInfo;

  const test = "com.tarvo.updater.releases.UpdaterTestKt";
  const values = [`http://127.0.0.1:${port}/`, join(folder, "releases"), packages];
  const run = spawn("java", ["-cp", classPath, test, ...values], { stdio: "inherit" });
  const [code] = await once(run, "exit");
  server.close();
  rmSync(folder, { recursive: true });
  process.exit(code ?? 1);
}

tryUpdater(process.argv[2]);
