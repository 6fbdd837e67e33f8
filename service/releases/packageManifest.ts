import JSZip from "jszip";

export interface PackageManifest {
  packageName: string;
  version: string;
  versionCode: number;
}

/** The parts of Android's binary XML that are read here, by the numbers that begin them. */
const parts = { strings: 0x0001, attributeIds: 0x0180, element: 0x0102 };
/** Attributes are known by their ids; their names may be left out. */
const versionCodeId = 0x0101021b;
const versionNameId = 0x0101021c;

/** What an Android package says of itself. */
export async function readPackageManifest(content: Buffer): Promise<PackageManifest> {
  const archive = await JSZip.loadAsync(content);
  const manifest = await archive.file("AndroidManifest.xml")?.async("nodebuffer");
  if (!manifest) throw new Error("The archive is no Android package");
  let strings: string[] = [];
  let ids: number[] = [];
  for (const part of partsOf(manifest)) {
    const kind = part.readUInt16LE(0);
    if (kind === parts.strings) strings = readStrings(part);
    if (kind === parts.attributeIds) ids = numbers(part.subarray(8));
    // The first element holds all others.
    if (kind === parts.element) return readRoot(part, strings, ids);
  }
  throw new Error("The package's manifest is empty");
}

/** Each part begins with its kind, the size of its head and its whole size. */
function* partsOf(manifest: Buffer) {
  let start = manifest.readUInt16LE(2);
  while (start < manifest.length) {
    const end = start + Math.max(8, manifest.readUInt32LE(start + 4));
    yield manifest.subarray(start, end);
    start = end;
  }
}

const numbers = (bytes: Buffer) =>
  Array.from({ length: Math.floor(bytes.length / 4) }, (_, index) => bytes.readUInt32LE(index * 4));

function readRoot(element: Buffer, strings: string[], ids: number[]): PackageManifest {
  const attributes = new Map<string | number, number>();
  const first = 16 + element.readUInt16LE(24);
  const size = element.readUInt16LE(26);
  const count = element.readUInt16LE(28);
  for (let index = 0; index < count; index++) {
    const start = first + index * size;
    const name = element.readUInt32LE(start + 4);
    attributes.set(ids[name] ?? strings[name] ?? "", element.readUInt32LE(start + 16));
  }
  const textOf = (key: string | number) => strings[attributes.get(key) ?? -1];
  const packageName = textOf("package");
  const version = textOf(versionNameId);
  const versionCode = attributes.get(versionCodeId);
  if (!packageName || !version || !versionCode) throw new Error("The package has no version");
  return { packageName, version, versionCode };
}

function readStrings(pool: Buffer): string[] {
  const count = pool.readUInt32LE(8);
  const isUtf8 = (pool.readUInt32LE(16) & 0x100) !== 0;
  const first = pool.readUInt32LE(20);
  const starts = numbers(pool.subarray(28, 28 + count * 4));
  return starts.map((start) => (isUtf8 ? readUtf8 : readUtf16)(pool.subarray(first + start)));
}

/** Long texts take two units to say how long they are. None of those is asked for here. */
const readUtf16 = (text: Buffer) =>
  text.subarray(2, 2 + text.readUInt16LE(0) * 2).toString("utf16le");

/** Its length stands there twice: in characters, then in bytes. */
const readUtf8 = (text: Buffer) => text.subarray(2, 2 + text.readUInt8(1)).toString("utf8");
