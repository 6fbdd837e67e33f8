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

/** A part of a typeface: its file, and the signs that it holds, from and to. */
type Slice = { file: string; family: string; signs: (readonly [number, number])[] };

const typefaces = new Map<Typeface, Slice[]>();

function slicesOf(typeface: Typeface): Slice[] {
  const known = typefaces.get(typeface);
  if (known) return known;
  const { name, file } = packages[typeface];
  const folder = dirname(require.resolve(`${name}/package.json`));
  const ranges: Record<string, string> = JSON.parse(
    readFileSync(join(folder, "unicode.json"), "utf8"),
  );
  const slices = Object.entries(ranges).map(([key, signs]) => {
    const slice = key.replace(/[[\]]/g, "");
    return {
      file: join(folder, "files", file.replace("*", slice)),
      family: `studio-${typeface}-${slice}`,
      signs: signs.split(",").map(readRange),
    };
  });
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
  const codes = [...text].map((sign) => sign.codePointAt(0) ?? 0);
  const needed = slicesOf(typeface).filter(({ signs }) =>
    signs.some(([from, to]) => codes.some((code) => code >= from && code <= to)),
  );
  for (const { family, file } of needed)
    if (!GlobalFonts.has(family)) GlobalFonts.registerFromPath(file, family);
  return [...needed.map(({ family }) => family), "sans-serif"].join(", ");
}
