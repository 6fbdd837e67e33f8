import { type ChildProcessWithoutNullStreams, spawn } from "node:child_process";
import { Socket } from "node:net";
import { join } from "node:path";

/** What a program says, and the bytes that come with it. */
interface Reply {
  told: Record<string, unknown>;
  content: Buffer;
}

type Question = { finish(reply: Reply): void; fail(error: Error): void };

/**
 * One of the programs in `programs/`, which starts with the first question. Questions and answers are lines of
 * JSON whose `bytes` say how much content follows.
 */
export function createProgram(name: string) {
  let running: ChildProcessWithoutNullStreams | undefined;
  let heard = Buffer.alloc(0);
  const asked: Question[] = [];

  function start() {
    const started = spawn(process.execPath, [join(__dirname, "../programs", name, "main.mjs")]);
    started.stderr.resume();
    started.stdout.on("data", (piece: Buffer) => {
      heard = Buffer.concat([heard, piece]);
      while (hear());
    });
    const end = () => {
      if (running !== started) return;
      running = undefined;
      heard = Buffer.alloc(0);
      for (const { fail } of asked.splice(0)) fail(new Error(`The program ${name} has ended`));
    };
    started.on("error", end);
    started.on("exit", end);
    started.stdin.on("error", end);
    return started;
  }

  /** Takes one answer out of what was heard, if it is complete. */
  function hear(): boolean {
    const end = heard.indexOf("\n");
    if (end < 0) return false;
    const told = JSON.parse(heard.toString("utf8", 0, end));
    const next = end + 1 + told.bytes;
    if (heard.length < next) return false;
    const content = Buffer.from(heard.subarray(end + 1, next));
    heard = heard.subarray(next);
    asked.shift()?.finish({ told, content });
    if (asked.length === 0) hold(false);
    return true;
  }

  /** A program that waits for questions keeps nobody from leaving. */
  function hold(isAsked: boolean) {
    if (!running) return;
    const parts = [running, running.stdin, running.stdout, running.stderr];
    for (const part of parts)
      if (part === running || part instanceof Socket) part[isAsked ? "ref" : "unref"]();
  }

  return (question: object, content: Uint8Array = Buffer.alloc(0)): Promise<Reply> =>
    new Promise((finish, fail) => {
      running ??= start();
      asked.push({ finish, fail });
      hold(true);
      running.stdin.write(`${JSON.stringify({ ...question, bytes: content.length })}\n`);
      running.stdin.write(content);
    });
}
