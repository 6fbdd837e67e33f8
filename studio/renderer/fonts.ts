import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { GlobalFonts } from "@napi-rs/canvas";

/** The same packages that web pages use: each typeface comes in about a hundred slices. */
const packages = {
  sans: { name: "@fontsource-variable/noto-sans-sc", file: "noto-sans-sc-*-wght-normal.woff2" },
  serif: { name: "@fontsource-variable/noto-serif-sc", file: "noto-serif-sc-*-wght-normal.woff2" },
  brush: { name: "@fontsource/ma-shan-zheng", file: "ma-shan-zheng-*-400-normal.woff2" },
};

export type Typeface = keyof typeof packages;

/** The parts of a typeface, and in which of them each sign is. */
type Slices = { parts: { file: string; family: string }[]; partOf: Map<number, number> };

const typefaces = new Map<Typeface, Slices>();

function openTypeface(typeface: Typeface): Slices {
  const { name, file } = packages[typeface];
  const folder = dirname(require.resolve(`${name}/package.json`));
  const ranges: Record<string, string> = JSON.parse(
    readFileSync(join(folder, "unicode.json"), "utf8"),
  );
  const slices: Slices = { parts: [], partOf: new Map() };
  for (const [key, signs] of Object.entries(ranges)) {
    const slice = key.replace(/[[\]]/g, "");
    for (const [from, to] of signs.split(",").map(readRange))
      for (let sign = from; sign <= to; sign++)
        if (!slices.partOf.has(sign)) slices.partOf.set(sign, slices.parts.length);
    slices.parts.push({
      file: join(folder, "files", file.replace("*", slice)),
      family: `studio-${typeface}-${slice}`,
    });
  }
  typefaces.set(typeface, slices);
  return slices;
}

/** As in "U+4e00-4e09" or "U+4e00". */
function readRange(text: string): readonly [number, number] {
  const [from = "", to = from] = text.replace("U+", "").split("-");
  return [Number.parseInt(from, 16), Number.parseInt(to, 16)];
}

/**
 * The families to name in a font setting for this text. A slice is read when one of its signs is first
 * needed: with all of them at hand, each new weight would take a tenth of a second.
 */
export function family(typeface: Typeface, text: string): string {
  const { parts, partOf } = typefaces.get(typeface) ?? openTypeface(typeface);
  const needed = new Set(Array.from(text, (sign) => partOf.get(sign.codePointAt(0) ?? 0)));
  const slices = parts.filter((_, index) => needed.has(index));
  for (const { family, file } of slices) register(family, file);
  // Rare signs have no brush stroke.
  const rest = typeface === "brush" ? family("serif", text) : "sans-serif";
  return [...slices.map(({ family }) => family), rest].join(", ");
}

const registered = new Set<string>();

/** All threads share what is registered, but to ask for it takes long. */
function register(family: string, file: string) {
  if (registered.has(family)) return;
  if (!GlobalFonts.has(family)) GlobalFonts.registerFromPath(file, family);
  registered.add(family);
}
