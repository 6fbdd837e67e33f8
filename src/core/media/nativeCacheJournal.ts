import * as v from "valibot";
import { createSerial } from "../flow/serial";
import { demand, parseJson, reader, wholeNumber } from "../records";

/** The cache folders whose files the app answers for. */
export const cacheDirectories = [
  "document",
  "picker",
  "picker-root",
  "manipulator",
  "download",
  "audio",
  "export",
] as const;
export type CacheDirectory = (typeof cacheDirectories)[number];

/** Where the device leaves the files of one run. */
export const cacheKindDirectories = {
  document: ["document"],
  picker: ["picker", "picker-root"],
  manipulator: ["manipulator"],
  recorder: ["audio"],
} as const satisfies Record<string, readonly CacheDirectory[]>;
export type CacheKind = keyof typeof cacheKindDirectories;

export interface CacheRef {
  directory: CacheDirectory;
  name: string;
}

/** A hold on files, for one account and purpose. */
export interface CacheLease {
  id: string;
  accountId: string;
  purpose: "upload" | "avatar" | "tool" | "download";
  /** Every upload has one. */
  teamId?: number;
  files: CacheRef[];
}

/** A run of a picker, the picture editor or the recorder that has not ended yet. */
interface CacheAcquisition {
  /** Will hold the files that were not there before. */
  lease: CacheLease;
  kind: CacheKind;
  before: Partial<Record<CacheDirectory, string[]>>;
}

export interface NativeCacheJournal {
  version: 1;
  acquisition: CacheAcquisition | null;
  leases: CacheLease[];
}

const uuidPattern = "[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}";
const uuidOnly = new RegExp(`^${uuidPattern}$`, "i");
const uuidFile = new RegExp(`^${uuidPattern}(?:\\.[^/\\\\\\u0000-\\u001f\\u007f]{0,80})?$`, "i");

/** An id as this app makes them, in either letter case. */
export const cacheUuid = (value: unknown): value is string =>
  typeof value === "string" && uuidOnly.test(value);

/** Files under any other name are not ours: they are neither followed nor touched. */
export const cacheFilename = (value: unknown): value is string =>
  typeof value === "string" && uuidFile.test(value);

/** The identity of a file. */
export const cacheRefKey = ({ directory, name }: CacheRef) => `${directory}/${name.toLowerCase()}`;

export const mostEntries = 20_000;
const listOf = <T extends v.GenericSchema>(item: T) =>
  v.pipe(v.array(item), v.maxLength(mostEntries));
const unreadable = "本机媒体缓存日志无法核验";

/** Refuses a record with other fields: they would be lost at the next write. */
function fieldsOf(value: unknown, names: readonly string[]): Map<string, unknown> {
  const isPlain = typeof value === "object" && value !== null && !Array.isArray(value);
  const fields = new Map<string, unknown>(isPlain ? Object.entries(value) : []);
  demand(isPlain && [...fields.keys()].every((name) => names.includes(name)), unreadable);
  return fields;
}

const readRef = reader(
  v.object({ directory: v.picklist(cacheDirectories), name: v.custom<string>(cacheFilename) }),
  "本机缓存文件范围无法核验",
);

function cacheRef(value: unknown): CacheRef {
  fieldsOf(value, ["directory", "name"]);
  return readRef(value);
}

const readLease = reader(
  v.pipe(
    v.object({
      id: v.pipe(v.custom<string>(cacheUuid), v.toLowerCase()),
      accountId: v.pipe(v.string(), v.regex(/^[\w-]{1,200}$/)),
      purpose: v.picklist(["upload", "avatar", "tool", "download"]),
      teamId: v.optional(wholeNumber(1)),
      files: listOf(v.unknown()),
    }),
    v.check(({ purpose, teamId }) => purpose !== "upload" || teamId !== undefined),
  ),
  "本机缓存账号与用途无法核验",
);

export function cacheLease(value: unknown): CacheLease {
  fieldsOf(value, ["id", "accountId", "purpose", "teamId", "files"]);
  const lease = readLease(value);
  const files = lease.files.map(cacheRef);
  demand(new Set(files.map(cacheRefKey)).size === files.length, "本机缓存文件重复引用");
  return { ...lease, files };
}

const readLists = reader(
  v.object({ version: v.literal(1), leases: listOf(v.unknown()) }),
  "本机媒体缓存日志版本无法核验",
);

/** Reads the whole record of the files that the app holds; without a text there are none. */
export function nativeCacheJournal(text: string | null): NativeCacheJournal {
  if (text === null) return { version: 1, acquisition: null, leases: [] };
  const record = parseJson(text);
  const fields = fieldsOf(record, ["version", "acquisition", "leases"]);
  const leases = readLists(record).leases.map(cacheLease);
  demandDistinct(leases);
  const begun = fields.get("acquisition");
  return {
    version: 1,
    acquisition: begun === null ? null : readAcquisition(begun, leases),
    leases,
  };
}

function demandDistinct(leases: CacheLease[]) {
  const ids = new Set<string>();
  const files = new Set<string>();
  for (const lease of leases) {
    demand(!ids.has(lease.id), "本机缓存操作编号重复");
    ids.add(lease.id);
    for (const key of lease.files.map(cacheRefKey)) {
      demand(!files.has(key), "同一缓存仍被其他操作引用");
      files.add(key);
    }
  }
}

const kinds = ["document", "picker", "manipulator", "recorder"] as const;
const readKind = reader(v.object({ kind: v.picklist(kinds) }), "缓存采集类型无法核验");

function readAcquisition(value: unknown, leases: CacheLease[]): CacheAcquisition {
  const fields = fieldsOf(value, ["lease", "kind", "before"]);
  const { kind } = readKind(value);
  const lease = cacheLease(fields.get("lease"));
  const isNew = lease.files.length === 0 && leases.every(({ id }) => id !== lease.id);
  demand(isNew, "采集记录与原缓存冲突");
  return { lease, kind, before: readBefore(fields.get("before"), cacheKindDirectories[kind]) };
}

const readNames = reader(
  v.pipe(
    listOf(v.custom<string>(cacheFilename)),
    v.check((names) => new Set(names.map((name) => name.toLowerCase())).size === names.length),
  ),
  "缓存采集前范围无法核验",
);

function readBefore(value: unknown, directories: readonly CacheDirectory[]) {
  const lists = fieldsOf(value, directories);
  const before: CacheAcquisition["before"] = {};
  for (const directory of directories) before[directory] = readNames(lists.get(directory));
  return before;
}

interface JournalStorage {
  load(): Promise<string | null>;
  save(journal: string): Promise<void>;
  /** Keeps a text that is no journal somewhere else. */
  setAside(text: string): Promise<void>;
}

/** Every change starts from the stored text and counts only once it reads back the same. */
export function createCacheJournal({ load, save, setAside }: JournalStorage) {
  const serial = createSerial();

  /** After a damaged journal a new one begins: the files that only the old one named stay. */
  async function readStored(): Promise<NativeCacheJournal> {
    const text = await load();
    try {
      return nativeCacheJournal(text);
    } catch {
      await setAside(text ?? "");
      return nativeCacheJournal(null);
    }
  }

  return {
    read: () => serial("journal", readStored),
    mutate: <T>(change: (journal: NativeCacheJournal) => T): Promise<T> =>
      serial("journal", async () => {
        const journal = await readStored();
        const result = change(journal);
        const text = JSON.stringify(journal);
        nativeCacheJournal(text);
        await save(text);
        demand((await load()) === text, "本机媒体缓存日志保存尚未确认");
        return result;
      }),
  };
}
