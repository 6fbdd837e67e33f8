import { createHash } from "node:crypto";
import { serialize } from "node:v8";
import type { Painter } from "./easel";
import { fileType, type Job } from "./jobs";
import { Impossible } from "./refusal";

/** A film is told by its place on this machine, where another may lie later. */
const isQuestion = (job: Job) => fileType(job) === "json" && job.kind !== "face";
/** Who has seen the proof of a picture orders it next. */
const isPicture = (job: Job) => ["jpg", "png"].includes(fileType(job));

/** Gives what it was asked for lately without asking again. It keeps the newest answers only. */
function remember(draw: Painter["draw"], most: number): Painter["draw"] {
  const known = new Map<string, Promise<Buffer>>();
  return (job, ...others) => {
    const key = createHash("sha256").update(serialize(job)).digest("base64");
    const answer = known.get(key) ?? draw(job, ...others);
    known.delete(key);
    known.set(key, answer);
    for (const oldest of known.keys()) if (known.size > most) known.delete(oldest);
    // That something can't be done is an answer too; what broke is tried again.
    answer.catch((error) => {
      if (!(error instanceof Impossible)) known.delete(key);
    });
    return answer;
  };
}

/**
 * Does each of these once. To look at a photo or to paint takes seconds, and a price, its renewal, the proof and the
 * order itself all want the same.
 */
export function withMemory(draw: Painter["draw"]): Painter["draw"] {
  const ask = remember(draw, 1000);
  const paint = remember(draw, 16);
  return (job, ...others) =>
    (isQuestion(job) ? ask : isPicture(job) ? paint : draw)(job, ...others);
}
