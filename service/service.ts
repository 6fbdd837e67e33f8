import { mkdirSync } from "node:fs";
import { availableParallelism } from "node:os";
import { join } from "node:path";
import { Hono } from "hono";
import { createAccounts } from "./accounts";
import { createAssets } from "./assets/assets";
import { createAvatars } from "./avatars";
import { createClock } from "./clock";
import { createCodeRequests } from "./codeRequests";
import { createCodes } from "./codes";
import { createControl } from "./control";
import { openDatabase } from "./database";
import { addErasure } from "./erasure/erasureApi";
import { createFaults } from "./faults";
import { addFavorites } from "./favorites";
import { addImages } from "./images/imagesApi";
import { createLibrary } from "./library/library";
import { addLibrary } from "./library/libraryApi";
import { createSamples } from "./library/samples";
import { createMediaStore, mediaHost } from "./mediaStore";
import { createOperations } from "./operations";
import { addPhoneChange } from "./phoneChange";
import { addProfile } from "./profile";
import { createSeed } from "./seed";
import { addSignIn } from "./signInApi";
import { createEasel, type Painter } from "./studio/easel";
import { createTeams } from "./teams";
import { addTeams } from "./teamsApi";
import { createWallet } from "./wallet";
import { createWebApp, createWebsite } from "./website";

export interface ServiceOptions {
  /** Where everything that must last is kept. Without it nothing outlasts the service. */
  folder?: string;
  now(): number;
  /** Makes every picture and film. Tests may hand in a quicker one than the studio. */
  painter?: Painter;
  /** The folder of the finished web build. */
  web?: string;
}

const threads = Math.max(1, availableParallelism() - 2);

/**
 * All the hosts that the app talks to, as one service. The app reaches each under its own name: in a
 * test directly, from a browser or phone as the first part of the path.
 */
export function createService(options: ServiceOptions) {
  const { folder, now: realTime, painter = createEasel(threads), web } = options;
  if (folder) mkdirSync(folder, { recursive: true });
  const database = openDatabase(folder && join(folder, "service.db"));
  const clock = createClock(database, realTime);
  const { now } = clock;
  const accounts = createAccounts(database, now);
  const codes = createCodes(database, now);
  const teams = createTeams(database, now);
  const wallet = createWallet(database, now);
  const media = createMediaStore(now, folder);
  const library = createLibrary({ database, media, teams, now });
  const seed = createSeed({ database, accounts, teams, wallet, now });
  seed.fillOnce();

  const operations = createOperations(accounts);
  addSignIn(operations, { database, accounts, codes, welcome: seed.welcome });
  addTeams(operations, { teams, wallet, now });
  addFavorites(operations, { database, teams });
  const avatars = createAvatars(database, media);
  addProfile(operations, { accounts, avatars });
  const codeRequests = createCodeRequests(database, codes);
  const identity = { database, accounts, codes, codeRequests, now };
  addPhoneChange(operations, identity);
  addErasure(operations, { ...identity, avatars, library, teams });
  const { open: openSamples } = createSamples({ library, accounts, teams, painter });
  // Pictures are painted only where they are kept.
  addLibrary(operations, { library, teams, openSamples: folder ? openSamples : undefined });

  const faults = createFaults();
  addImages(operations, { database, faults, library, media, painter, teams, wallet, now });

  const { pages, latestFeedback } = createWebsite(database, now);
  function reset() {
    faults.clear();
    database.clear();
    media.clear();
    seed.fillOnce();
  }

  const service = new Hono({ getPath: hostAndPath });
  service.use(async (context, next) => {
    await next();
    context.header("Date", new Date(now()).toUTCString());
    context.header("Access-Control-Expose-Headers", "Date, x-tarvo-environment");
  });
  service.use("/@account.tarvo.test/*", faults.act);
  service.route("/@account.tarvo.test/api/account", operations.routes);
  service.all("/@account.tarvo.test/*", ({ json }) => json({ error: "账号接口不存在" }, 404));
  if (folder) service.route("/@assets.tarvo.test", createAssets({ folder, painter }));
  service.route(`/@${mediaHost}`, media.links);
  service.route("/@www.tarvo.test", pages);
  service.route(
    "/_local",
    createControl({ clock, codes, faults, teams, wallet, latestFeedback, reset }),
  );
  service.route("/", createWebApp(web));
  return service;
}

function hostAndPath({ url }: Request): string {
  const { hostname, pathname } = new URL(url);
  return hostname.endsWith(".tarvo.test") ? `/@${hostname}${pathname}` : pathname;
}
