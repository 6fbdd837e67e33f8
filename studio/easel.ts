import { mkdirSync, rmSync } from "node:fs";
import { join } from "node:path";
import { fileType, isShooting, type Job, type Order, type Shooting } from "./jobs";
import { createLookout } from "./lookout";
import { startThread, type Tell, type Thread } from "./startThread";

/** Makes pictures and films; the service is handed one, so that tests can use a quick one. */
export interface Painter {
  /** A picture of the catalogs lets those go first that someone ordered. Of a film it tells how much is done. */
  draw(job: Job, isOfCatalog?: boolean, tell?: Tell): Promise<Buffer>;
}

/**
 * In this order they get threads: questions, whether a film can be made of photos, pictures and sounds that someone
 * waits for, covers, films.
 */
const ranks = ["question", "trial", "ordered", "cover", "film"] as const;
type Rank = (typeof ranks)[number];

type Task = {
  order: Order;
  rank: Rank;
  isOfCatalog: boolean;
  tell: Tell;
  finish(data: Buffer): void;
  fail(error: Error): void;
};

/** A film is shared among so many threads at most: each has to set up its scenes first. */
const largestCrew = 3;

/** To find whoever is on photos takes one thread as long as to draw so many seconds, and three no less. */
const short = 15;

function isForOne(film: Shooting): boolean {
  if (film.kind === "live" || film.seconds > short) return false;
  const pictures = film.kind === "film" ? film.pictures : film.photos;
  return pictures?.some((picture) => picture instanceof Uint8Array) ?? false;
}

/**
 * Draws on threads of its own, so that the service stays free to answer. They start with the first work. A
 * service that lasts names its folder: what threads need for a moment lies there, and what was left behind
 * when it was killed is gone with its next start.
 */
export function createEasel(threads: number, folder?: string) {
  const scratch = folder && join(folder, "studio");
  const waiting: Record<Rank, Task[]> = {
    question: [],
    trial: [],
    ordered: [],
    cover: [],
    film: [],
  };
  const working: Record<Rank, number> = { question: 0, trial: 0, ordered: 0, cover: 0, film: 0 };
  /** Films take long and covers are many, so each leaves a thread to the others. */
  const most = Math.max(1, threads - 1);
  const room: Record<Rank, number> = {
    question: threads + 1,
    // Each photo that is being looked at or changed needs another gigabyte.
    trial: 1,
    ordered: Math.min(threads, 2),
    cover: most,
    film: most,
  };
  const busy = new Set<Thread>();
  let free: Thread[] = [];
  const lookout = createLookout();

  if (scratch) {
    rmSync(scratch, { recursive: true, force: true });
    mkdirSync(scratch, { recursive: true });
    setTimeout(warmUp, 500).unref();
  }

  /** Until a thread has started, a page of covers stays empty: the first one is ready before anyone asks. */
  function warmUp() {
    if (busy.size + free.length === 0) free.push(startThread(scratch, lookout));
  }

  function take(): Task | undefined {
    const hasRoom = (rank: Rank) =>
      working[rank] < room[rank] &&
      // Nobody waits for a price because others have something made: one more thread is for prices only.
      busy.size < (/^(?:question|trial)$/.test(rank) ? threads + 1 : threads);
    const rank = ranks.find((one) => waiting[one].length > 0 && hasRoom(one));
    if (!rank) return undefined;
    const queue = waiting[rank];
    const ordered = queue.findIndex(({ isOfCatalog }) => !isOfCatalog);
    // Of the catalogs, what was asked for last is still on the screen.
    return ordered < 0 ? queue.pop() : queue.splice(ordered, 1)[0];
  }

  function next() {
    for (let task = take(); task; task = take()) void work(task);
  }

  async function work({ order, rank, tell, finish, fail }: Task) {
    free = free.filter((thread) => thread.isAlive());
    const thread = free.pop() ?? startThread(scratch, lookout);
    busy.add(thread);
    working[rank]++;
    await thread.carryOut(order, tell).then(finish, fail);
    working[rank]--;
    busy.delete(thread);
    free.push(thread);
    next();
  }

  const add = (order: Order, rank: Rank, isOfCatalog: boolean, tell: Tell = () => {}) =>
    new Promise<Buffer>((finish, fail) => {
      waiting[rank].push({ order, rank, isOfCatalog, tell, finish, fail });
      next();
    });

  /** Whoever opened a film looks at an empty player, so several threads draw it together. */
  async function shoot(
    film: Shooting,
    isOfCatalog: boolean,
    tell: Tell = () => {},
  ): Promise<Buffer> {
    const crew = isForOne(film) ? 1 : Math.min(most, largestCrew);
    const done = new Array<number>(crew).fill(0);
    const parts = done.map((_, part) =>
      add({ kind: "shoot", film, part, parts: crew }, "film", isOfCatalog, (now) => {
        done[part] = now;
        tell(done.reduce((sum, one) => sum + one, 0) / crew);
      }),
    );
    return add({ kind: "cut", film, parts: await Promise.all(parts) }, "ordered", false);
  }

  function rankOf(job: Job, isOfCatalog: boolean): Rank {
    if (fileType(job) === "json") return "question";
    // Whether a film can be made of a photo is found out by its first picture.
    if (job.kind === "frame" && !isOfCatalog) return "trial";
    if (job.kind === "talk" || job.kind === "montage") return "film";
    return isOfCatalog ? "cover" : "ordered";
  }

  return {
    draw: (job: Job, isOfCatalog = false, tell?: Tell) =>
      isShooting(job)
        ? shoot(job, isOfCatalog, tell)
        : add(job, rankOf(job, isOfCatalog), isOfCatalog, tell),
    /** What is still being drawn fails. */
    async close() {
      for (const { fail } of ranks.flatMap((rank) => waiting[rank].splice(0)))
        fail(new Error("The studio is closed"));
      await Promise.all([...free, ...busy, lookout].map((one) => one.end()));
    },
  } satisfies Painter & { close(): Promise<void> };
}
