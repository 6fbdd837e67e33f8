import { createServer } from "node:net";
import { serve, upgradeWebSocket } from "@hono/node-server";
import { WebSocketServer } from "ws";
import { createService } from "./service";
import { toldPart } from "./texts/instructions";
import { clausesIn } from "./tools/commerce/directions";
import { buildWeb } from "./webBuild";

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

async function start() {
  if (!(await isFree())) {
    console.error(
      `Port ${port} is in use, perhaps by Tarvo AI itself. PORT=8790 DATA=data-2 starts another beside it.`,
    );
    process.exit(1);
  }
  if (!WEB) await buildWeb(web);
  const service = createService({ folder: DATA, now: Date.now, web, upgradeWebSocket });
  const websocket = { server: new WebSocketServer({ noServer: true }) };
  serve({ fetch: service.fetch, port, hostname, websocket }, (address) => {
    console.log(`Tarvo AI: http://${hostname}:${address.port}/`);
    // It learns to tell orders from facts before anybody waits for a text.
    toldPart("");
    clausesIn("");
  });
}

start();
