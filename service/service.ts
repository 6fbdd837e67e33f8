import { mkdirSync } from "node:fs";
import { join } from "node:path";
import { Hono, type MiddlewareHandler } from "hono";
import type { UpgradeWebSocket } from "hono/ws";
import { openStudio, type Painter } from "../studio/studio";
import { createAccounts } from "./account/accounts";
import { createCodeRequests } from "./account/codeRequests";
import { createCodes } from "./account/codes";
import { addErasure } from "./account/erasure/erasureApi";
import { addFavorites } from "./account/favorites";
import { addPhoneChange } from "./account/phoneChange";
import { addProfile } from "./account/profile";
import { createAvatars } from "./account/profilePictures";
import { addSignIn } from "./account/signInApi";
import { createAssetFiles } from "./assets/assetFiles";
import { createAssets } from "./assets/assets";
import { addBilling } from "./billing/billingApi";
import { createBillingControl } from "./billing/billingControl";
import { createPurchases } from "./billing/purchases";
import { createClock } from "./clock";
import { createControl } from "./control";
import { addCourses } from "./courses/coursesApi";
import { openDatabase } from "./database";
import { createDesktop } from "./desktop/desktop";
import { addDesktop, isTrial } from "./desktop/desktopApi";
import { createDesktopControl } from "./desktop/desktopControl";
import { createFaults } from "./faults";
import { createLibrary } from "./library/library";
import { addLibrary } from "./library/libraryApi";
import { createSamples } from "./library/samples";
import { createMediaStore, mediaHost } from "./mediaStore";
import { createOperations } from "./operations";
import { createExamples } from "./orders/examples";
import type { Family } from "./orders/family";
import { createQuotes } from "./orders/quotes";
import { createTaskStore } from "./orders/taskStore";
import { addWork } from "./orders/workApi";
import { createWebApp, createWebsite } from "./pages/website";
import { createReleases } from "./releases/releases";
import { createSeed } from "./seed";
import { createSharePages } from "./shares/sharePages";
import { createShares } from "./shares/shares";
import { addShares } from "./shares/sharesApi";
import { createStores } from "./stores/stores";
import { addStores } from "./stores/storesApi";
import { createInvites } from "./teams/invites";
import { createTeamRequests } from "./teams/teamRequests";
import { createTeams } from "./teams/teams";
import { addTeams } from "./teams/teamsApi";
import { createWallet } from "./teams/wallet";
import { addWorkspace } from "./teams/workspaceApi";
import { leadNamedOperations } from "./tools/commerce/namedOperations";
import { tools as ownTools } from "./tools/tools";
import { addWorks } from "./works/worksApi";

export interface ServiceOptions {
  /** Where everything that must last is kept. Without it nothing outlasts the service. */
  folder?: string;
  now(): number;
  /** Makes every picture and film. Tests may hand in a quicker one than the studio. */
  painter?: Painter;
  /** Tools beside the service's own. */
  tools?: Family[];
  /** The folder of the finished web build. */
  web?: string;
  /** Opens sockets on the server that runs the service. */
  upgradeWebSocket?: UpgradeWebSocket;
}

/** Pictures and films come from the first, samples of voices and music from all of them. */
const assetHosts = ["assets", "voices", "samples"];

/**
 * All the hosts that the app talks to, as one service. The app reaches each under its own name: in a
 * test directly, from a browser or phone as the first part of the path.
 */
export function createService(options: ServiceOptions) {
  const { folder, now: realTime, painter = openStudio(folder), tools = [] } = options;
  const { web, upgradeWebSocket } = options;
  if (folder) mkdirSync(folder, { recursive: true });
  const database = openDatabase(folder && join(folder, "service.db"));
  const clock = createClock(database, realTime);
  const { now } = clock;
  const accounts = createAccounts(database, now);
  const codes = createCodes(database, now);
  const teams = createTeams(database, now);
  const invites = createInvites(database, now);
  const requests = createTeamRequests(database, invites);
  const wallet = createWallet(database, now);
  const media = createMediaStore(now, folder);
  const library = createLibrary({ database, media, teams, now });
  const faults = createFaults();
  const purchases = createPurchases({ database, faults, teams, wallet, now });
  const stores = createStores(database);
  const seed = createSeed({
    database,
    accounts,
    faults,
    teams,
    invites,
    requests,
    stores,
    wallet,
    now,
  });
  seed.fillOnce();

  const operations = createOperations(accounts);
  leadNamedOperations(operations);
  addSignIn(operations, { database, accounts, codes, welcome: seed.welcome });
  addWorkspace(operations, { teams, wallet, now });
  const desktop = createDesktop({ database, teams, now });
  const { projectsOf } = desktop;
  addTeams(operations, { database, accounts, teams, invites, requests, projectsOf });
  addBilling(operations, { purchases, teams, wallet });
  addStores(operations, { teams, stores });
  addCourses(operations, { database, media, painter, teams, now });
  addFavorites(operations, { database, teams });
  const avatars = createAvatars(database, media);
  addProfile(operations, { accounts, avatars });
  const codeRequests = createCodeRequests(database, codes);
  const identity = { database, accounts, codes, codeRequests, now };
  addPhoneChange(operations, identity);
  addErasure(operations, { ...identity, avatars, library, media, teams });
  const { open: openSamples } = createSamples({ library, accounts, teams, painter });
  // Pictures are painted only where they are kept.
  addLibrary(operations, { library, teams, openSamples: folder ? openSamples : undefined });

  const store = createTaskStore(database, now);
  const assetFiles = folder ? createAssetFiles({ folder, painter }) : undefined;
  const paint = assetFiles?.read ?? painter.draw;
  const example = createExamples(paint);
  const quotes = createQuotes({ database, library, painter, example, wallet, now });
  const parts = {
    database,
    faults,
    library,
    media,
    paint,
    painter,
    quotes,
    store,
    teams,
    upgradeWebSocket,
    wallet,
    now,
  };
  const families = addWork(operations, [...ownTools(parts), ...tools], parts);
  const shares = createShares(database, library, now);
  const filmsOf = addDesktop(operations, { ...parts, desktop });
  addWorks(operations, families, { ...parts, filmsOf });
  addShares(operations, { ...parts, shares, filmsOf });

  const { pages, latestFeedback } = createWebsite(database, now);
  function reset() {
    faults.clear();
    database.clear();
    media.clear();
    seed.fillOnce();
  }

  const service = new Hono({ getPath: hostAndPath });
  service.use(keepStrangersOut);
  service.use(async (context, next) => {
    await next();
    context.header("Date", new Date(now()).toUTCString());
    if (isTrial(context.req)) context.header("x-tarvo-environment", "isolated-fixture");
    context.header("Access-Control-Expose-Headers", "Date, x-tarvo-environment");
  });
  service.use("/@account.tarvo.test/*", faults.act, (_, next) => {
    purchases.giveDue();
    return next();
  });
  service.route("/@account.tarvo.test/api/account", operations.routes);
  service.all("/@account.tarvo.test/*", ({ json }) => json({ error: "账号接口不存在" }, 404));
  if (assetFiles) {
    const assets = createAssets(assetFiles);
    for (const host of assetHosts) service.route(`/@${host}.tarvo.test`, assets);
  }
  service.route(`/@${mediaHost}`, media.links);
  const releases = createReleases(folder);
  service.route("/@download.tarvo.test", releases.site);
  service.route("/@www.tarvo.test", createSharePages({ shares, media, now }));
  service.route("/@www.tarvo.test", pages);
  service.route(
    "/_local",
    createControl({
      clock,
      codes,
      faults,
      teams,
      wallet,
      billing: createBillingControl(purchases),
      desktop: createDesktopControl({ accounts, codes, desktop, teams }),
      latestFeedback,
      releases: releases.list,
      reset,
    }),
  );
  service.route("/", createWebApp(web));
  return service;
}

/** A website can have a name of its own lead to this machine, but no address and no test domain. */
const ownHosts = /^(?:localhost|[\d.]+|\[.+\]|.+\.tarvo\.test)$/;

/** Websites that are open in the same browser reach this service too, but have no business here. */
const keepStrangersOut: MiddlewareHandler = async ({ req, text }, next) => {
  const { hostname, origin } = new URL(req.url);
  const sender = req.header("Origin") ?? origin;
  if (!ownHosts.test(hostname) || sender !== origin) return text("这个地址只供本机使用", 403);
  await next();
};

/** The first page of a host or folder is asked for with or without a slash at the end. */
function hostAndPath({ url }: Request): string {
  const { hostname, pathname } = new URL(url);
  const path = hostname.endsWith(".tarvo.test") ? `/@${hostname}${pathname}` : pathname;
  return path.replace(/(?<=.)\/$/, "");
}
