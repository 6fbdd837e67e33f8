import JSZip from "jszip";
import type { PackageManifest } from "../releases/packageManifest";

const texts = 3 << 24;
const wholeNumbers = 16 << 24;

/** A package with nothing but its manifest, as Android writes one, and so many bytes beside it. */
export function androidPackage(
  { packageName, version, versionCode }: PackageManifest,
  bytes = 0,
): Promise<Buffer> {
  const names = ["versionCode", "versionName", "package", "manifest", version, packageName];
  const attributes = [
    [0, wholeNumbers, versionCode],
    [1, texts, 4],
    [2, texts, 5],
  ].flatMap(([name, kind, value]) => [-1, name, -1, 8 + (kind ?? 0), value]);
  const parts = Buffer.concat([
    stringPool(names),
    part(0x0180, 8, ints([0x0101021b, 0x0101021c])),
    part(0x0102, 16, ints([1, -1, -1, 3, 20 + (20 << 16), 3, 0, ...attributes])),
  ]);
  const archive = new JSZip();
  archive.file("AndroidManifest.xml", part(0x0003, 8, parts));
  archive.file("classes.dex", Buffer.alloc(bytes, version));
  return archive.generateAsync({ type: "nodebuffer" });
}

function part(kind: number, head: number, content: Buffer) {
  const start = ints([kind + (head << 16), 8 + content.length]);
  return Buffer.concat([start, content]);
}

function stringPool(strings: string[]) {
  const written = strings.map((text) =>
    Buffer.concat([Buffer.from([text.length, 0]), Buffer.from(`${text}\0`, "utf16le")]),
  );
  const starts = written.map((_, index) => Buffer.concat(written.slice(0, index)).length);
  const head = ints([strings.length, 0, 0, 28 + 4 * strings.length, 0, ...starts]);
  const padding = Buffer.alloc(-Buffer.concat(written).length & 3);
  return part(0x0001, 28, Buffer.concat([head, ...written, padding]));
}

const ints = (values: (number | undefined)[]) =>
  Buffer.from(Int32Array.from(values.map(Number)).buffer);
