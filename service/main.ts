import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync } from "node:fs";
import { createServer } from "node:net";
import { serve } from "@hono/node-server";
import { WebSocketServer } from "ws";
import { homePictures } from "./assets/homePictures";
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

/**
 * A browser asks for six things at a time: on the first visit, pictures still being painted would hold
 * up the app's own code.
 */
const paintHome = (service: ReturnType<typeof createService>) =>
  Promise.all(
    [...homePictures.keys()].map(async (name) => {
      const picture = await service.request(`https://assets.tarvo.test/home/${name}`);
      await picture.body?.cancel();
    }),
  );

async function start() {
  if (!(await isFree())) {
    console.error(`Port ${port} is in use, perhaps by Tarvo AI itself. PORT=8790 names another.`);
    process.exit(1);
  }
  mkdirSync(web, { recursive: true });
  const service = createService({ folder: DATA, now: Date.now, web });
  if (!WEB) await Promise.all([buildWeb(), paintHome(service)]);
  const websocket = { server: new WebSocketServer({ noServer: true }) };
  serve({ fetch: service.fetch, port, hostname, websocket }, (address) =>
    console.log(`Tarvo AI: http://${hostname}:${address.port}/`),
  );
}

start();
