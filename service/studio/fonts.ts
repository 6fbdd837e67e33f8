import { readdirSync } from "node:fs";
import { dirname, join } from "node:path";
import { GlobalFonts } from "@napi-rs/canvas";

/** The same packages that web pages use: each typeface comes in about a hundred slices. */
const packages = {
  sans: "@fontsource-variable/noto-sans-sc",
  serif: "@fontsource-variable/noto-serif-sc",
  brush: "@fontsource/ma-shan-zheng",
};

export type Typeface = keyof typeof packages;

const ready = new Set<Typeface>();

/** The family to name in a font setting; its slices are read when it is first needed. */
export function family(typeface: Typeface): string {
  const name = `studio ${typeface}`;
  if (ready.has(typeface)) return name;
  const folder = join(dirname(require.resolve(`${packages[typeface]}/package.json`)), "files");
  const slices = readdirSync(folder)
    .filter((slice) => slice.endsWith("normal.woff2"))
    .map((slice) => join(folder, slice));
  readOnce(name, slices);
  ready.add(typeface);
  return name;
}

/** Fonts belong to the process: the first thread reads a typeface, the others wait for it. */
function readOnce(name: string, slices: readonly string[]) {
  const [first = ""] = slices;
  const begun = `${name} begun`,
    done = `${name} done`;
  if (GlobalFonts.has(begun)) {
    const clock = new Int32Array(new SharedArrayBuffer(4));
    for (let wait = 0; wait < 500 && !GlobalFonts.has(done); wait++) Atomics.wait(clock, 0, 0, 10);
    if (GlobalFonts.has(done)) return;
  }
  GlobalFonts.registerFromPath(first, begun);
  for (const slice of slices) GlobalFonts.registerFromPath(slice, name);
  GlobalFonts.registerFromPath(first, done);
}
