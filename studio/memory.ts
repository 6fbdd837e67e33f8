import { createHash } from "node:crypto";
import { serialize } from "node:v8";
import type { Painter } from "./easel";
import { fileType, type Job } from "./jobs";
import { Impossible } from "./refusal";

/** So many answers are kept; each is short. */
const most = 1000;

/** A film is told by its place on this machine, where another may lie later. */
const isQuestion = (job: Job) => fileType(job) === "json" && job.kind !== "face";

/**
 * Asks each question once. To look at a photo takes seconds, and a price, its renewal and the order itself all want
 * to know the same of it.
 */
export function withMemory(draw: Painter["draw"]): Painter["draw"] {
  const known = new Map<string, Promise<Buffer>>();

  function ask(question: Job): Promise<Buffer> {
    const key = createHash("sha256").update(serialize(question)).digest("base64");
    const answer = known.get(key) ?? draw(question);
    known.delete(key);
    known.set(key, answer);
    for (const oldest of known.keys()) if (known.size > most) known.delete(oldest);
    // That something can't be done is an answer too; what broke is tried again.
    answer.catch((error) => {
      if (!(error instanceof Impossible)) known.delete(key);
    });
    return answer;
  }

  return (job, ...others) => (isQuestion(job) ? ask(job) : draw(job, ...others));
}
