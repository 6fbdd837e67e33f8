import { type ChildProcess, fork } from "node:child_process";
import { join } from "node:path";
import type { Painter } from "./easel";
import type { Job } from "./jobs";
import { withMemory } from "./memory";
import { Impossible } from "./refusal";
import type { Tell } from "./startThread";

export type Question = { id: number; job: Job; isOfCatalog: boolean };
/** A refusal is meant for the user. */
export type Answer = { id: number } & (
  | { done: number }
  | { data: Uint8Array }
  | { refusal: string }
  | { error: unknown }
);

type Order = { tell?: Tell; finish(data: Buffer): void; fail(error: unknown): void };

/** Networks and pictures are large, and only a process that ends gives all of their memory back. */
const rest = 60_000;

/**
 * Without the first two the C library keeps what was freed, up to a gigabyte. With the last it takes memory in
 * large pages, which saves the networks half of their time. Other systems don't read them, and whoever has set one
 * of them keeps it.
 */
const thrift = {
  MALLOC_MMAP_THRESHOLD_: "262144",
  MALLOC_TRIM_THRESHOLD_: "1048576",
  GLIBC_TUNABLES: "glibc.malloc.hugetlb=1",
};

/**
 * The studio in a process of its own, which starts with the first order and ends after a minute without one.
 * If it dies, what it was making fails, and the next order starts another.
 */
export function openStudio(folder?: string): Painter {
  const orders = new Map<number, Order>();
  let studio: ChildProcess | undefined;
  let resting: NodeJS.Timeout | undefined;
  let lastId = 0;

  // Until it has started, a page of covers stays empty: it is ready before anyone asks.
  if (folder) setTimeout(() => restAfter(open()), 500).unref();

  function open(): ChildProcess {
    clearTimeout(resting);
    studio ??= start();
    return studio;
  }

  function start(): ChildProcess {
    const started = fork(
      join(__dirname, "thread.cjs"),
      ["./main.ts", ...(folder ? [folder] : [])],
      {
        // Its own group, so that it can end the programs that it has started.
        detached: true,
        env: { ...thrift, ...process.env },
        execArgv: [],
        serialization: "advanced",
      },
    );
    started.on("message", (answer) => hear(answer as Answer));
    // However it ended, nobody waits for it any more.
    const end = (error: Error) => {
      if (studio !== started) return;
      studio = undefined;
      for (const { fail } of orders.values()) fail(error);
      orders.clear();
    };
    started.on("error", end);
    started.on("exit", () => end(new Error("The studio ended before its work")));
    return started;
  }

  function hear(answer: Answer) {
    const order = orders.get(answer.id);
    if (!order) return;
    if ("done" in answer) return order.tell?.(answer.done);
    orders.delete(answer.id);
    if (orders.size === 0 && studio) restAfter(studio);
    if ("data" in answer) return order.finish(Buffer.from(answer.data));
    order.fail("refusal" in answer ? new Impossible(answer.refusal) : answer.error);
  }

  /** One that waits for work keeps nobody from leaving. */
  function restAfter(idle: ChildProcess) {
    if (orders.size > 0) return;
    idle.unref();
    idle.channel?.unref();
    clearTimeout(resting);
    resting = setTimeout(() => {
      studio = undefined;
      idle.disconnect();
    }, rest).unref();
  }

  const draw: Painter["draw"] = (job, isOfCatalog = false, tell) =>
    new Promise((finish, fail) => {
      const id = ++lastId;
      const working = open();
      working.send({ id, job, isOfCatalog } satisfies Question);
      orders.set(id, { tell, finish, fail });
      working.ref();
      working.channel?.ref();
    });
  return { draw: withMemory(draw) };
}
