import type { Job } from "../../studio/studio";
import { refuse } from "../refusal";
import { sha256Of } from "../sha256";

/** What tools tell of a catalog's picture that a photo is made anew after. */
export interface Example {
  bytes: number;
  sha256: string;
  width: number;
  height: number;
}

/** Measures pictures and films of the catalogs, each once. */
export function createExamples(read: (job: Job) => Promise<Buffer>) {
  const known = new Map<string, Promise<Example>>();

  async function measure(job: Job & { width: number; height: number }): Promise<Example> {
    const content = await read(job).catch((error) => {
      console.error(error);
      return refuse(503, "示例图片暂时无法读取，请稍后重试");
    });
    const sha256 = sha256Of(content);
    return { bytes: content.length, sha256, width: job.width, height: job.height };
  }

  return (job: Job & { width: number; height: number }) => {
    const key = JSON.stringify(job);
    const example = known.get(key) ?? measure(job);
    known.set(key, example);
    // What failed is tried again by the next who asks.
    example.catch(() => known.delete(key));
    return example;
  };
}

export type Examples = ReturnType<typeof createExamples>;
