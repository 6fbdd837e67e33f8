import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync } from "node:fs";
import { createServer } from "node:net";
import { serve, upgradeWebSocket } from "@hono/node-server";
import { WebSocketServer } from "ws";
import { createService } from "./service";

const { PORT = "8787", DATA = "data", WEB } = process.env;
const port = Number(PORT);
const hostname = "127.0.0.1";
const web = WEB ?? "build/web";

/** Found out before the web build, which takes its time. */
const isFree = () =>
  new Promise<boolean>((resolve) => {
    const probe = createServer();
    probe.once("error", () => resolve(false));
    probe.listen(port, hostname, () => probe.close(() => resolve(true)));
  });

async function buildWeb() {
  const expo = ["node_modules/expo/bin/cli", "export", "--platform", "web"];
  const build = spawn(process.execPath, [...expo, "--output-dir", web], {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, EXPO_OFFLINE: "1" },
  });
  const [code] = await once(build, "exit");
  if (code !== 0) process.exit(1);
}

async function start() {
  if (!(await isFree())) {
    console.error(`Port ${port} is in use, perhaps by Tarvo AI itself. PORT=8790 names another.`);
    process.exit(1);
  }
  mkdirSync(web, { recursive: true });
  if (!WEB) await buildWeb();
  const service = createService({ folder: DATA, now: Date.now, web, upgradeWebSocket });
  const websocket = { server: new WebSocketServer({ noServer: true }) };
  serve({ fetch: service.fetch, port, hostname, websocket }, (address) =>
    console.log(`Tarvo AI: http://${hostname}:${address.port}/`),
  );
}

start();
