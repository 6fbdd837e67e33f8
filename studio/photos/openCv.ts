/** Its types leave out what reads networks for phones. */
export type OpenCv = typeof import("@techstark/opencv-js") & {
  FS: { writeFile(path: string, content: Uint8Array): void; unlink(path: string): void };
  dnn_EngineType: { ENGINE_CLASSIC: number };
  readNetFromTFLite(path: string, engine: number): Net;
  exceptionFromPtr(error: number): { msg: string };
};

export interface Net {
  setInput(input: object): void;
  forward2(results: object, names: string[]): void;
}

let opened: OpenCv | undefined;

const load = (): Promise<OpenCv> => require("@techstark/opencv-js");

/** Takes a second, so only those wait for it who bring photos. */
export async function openEyes() {
  opened ??= await load();
}

/** What it lends has to be given back. */
export type Keep = <Thing extends { delete(): void }>(thing: Thing) => Thing;

/** Works with OpenCV, once eyes are open. Whatever `keep` was shown is freed afterwards. */
export function withOpenCv<Result>(work: (cv: OpenCv, keep: Keep) => Result): Result {
  if (!opened) throw new Error("Nobody has opened their eyes");
  const cv = opened;
  const kept: { delete(): void }[] = [];
  try {
    return work(cv, (thing) => {
      kept.push(thing);
      return thing;
    });
  } catch (error) {
    throw typeof error === "number" ? new Error(cv.exceptionFromPtr(error).msg) : error;
  } finally {
    for (const thing of kept) thing.delete();
  }
}
