/*
 * Holds the journal's reader to its rules with texts built from one sound journal. The helpers
 * make a lease, a file and an open run that would pass, and a change argument spoils or drops a
 * field, so a refusal can be tied to its cause and message. The last table covers the names that
 * count as the app's own.
 */
import { cacheFilename, nativeCacheJournal } from "./nativeCacheJournal";

/**
 * One digit short of a UUID; the helpers append it.
 */
const id = "0a1b2c3d-0000-4000-8000-00000000000";
const file = (digit: number, directory = "picker") => ({ directory, name: `${id}${digit}.jpg` });
const lease = (digit: number, change: object = {}) => ({
  id: id + digit,
  accountId: "acct7",
  purpose: "upload",
  teamId: 7,
  files: [file(digit)],
  ...change,
});
const run = (change: object = {}) => ({
  lease: lease(9, { files: [] }),
  kind: "picker",
  before: { picker: [], "picker-root": [] },
  ...change,
});
/**
 * JSON.stringify drops fields that are undefined, so a change of acquisition to undefined takes
 * the field out altogether, whereas null means that no run is open.
 */
const journal = (leases: unknown[], acquisition: unknown = null, change: object = {}) =>
  JSON.stringify({ version: 1, acquisition, leases, ...change });

test("a journal reads back as it was written, with ids in small letters", () => {
  const text = journal([lease(1), lease(2, { purpose: "avatar", teamId: undefined })], run());
  // Comparing texts also pins the order of the fields.
  expect(JSON.stringify(nativeCacheJournal(text))).toBe(text);
  const loud = journal([lease(1, { id: `${id}1`.toUpperCase() })]);
  expect(nativeCacheJournal(loud).leases[0]?.id).toBe(`${id}1`);
  expect(nativeCacheJournal(null)).toEqual({ version: 1, acquisition: null, leases: [] });
});

const unreadable = "本机媒体缓存日志无法核验";

test.each([
  [journal([], undefined, { acquisition: undefined }), unreadable],
  [journal([], null, { later: 1 }), unreadable],
  ["[]", unreadable],
  [journal([], null, { version: 2 }), "本机媒体缓存日志版本无法核验"],
  [journal([lease(1, { teamId: undefined })]), "本机缓存账号与用途无法核验"],
  [journal([lease(1, { purpose: "avatar", teamId: null })]), "本机缓存账号与用途无法核验"],
  [journal([lease(1, { accountId: "a.b" })]), "本机缓存账号与用途无法核验"],
  [journal([lease(1, { files: [{ ...file(1), size: 1 }] })]), unreadable],
  [journal([lease(1, { files: [file(1, "elsewhere")] })]), "本机缓存文件范围无法核验"],
  [
    journal([lease(1, { files: [file(1), { ...file(1), name: `${id}1.JPG` }] })]),
    "本机缓存文件重复引用",
  ],
  [journal([lease(1), lease(1)]), "本机缓存操作编号重复"],
  [journal([lease(1), lease(2, { files: [file(1)] })]), "同一缓存仍被其他操作引用"],
  [journal([], run({ kind: "camera" })), "缓存采集类型无法核验"],
  [journal([], run({ lease: lease(9) })), "采集记录与原缓存冲突"],
  [journal([lease(9)], run()), "采集记录与原缓存冲突"],
  [journal([], run({ before: { picker: [], audio: [] } })), unreadable],
  [journal([], run({ before: { picker: [] } })), "缓存采集前范围无法核验"],
])("%s is refused", (text, message) => {
  expect(() => nativeCacheJournal(text)).toThrow(message);
});

// At most 80 characters may follow the first dot, and none is fine too; the UUID has to be of
// version 4, so 1000 in the third group is refused.
test.each([
  [`${id}1`, true],
  [`${id}1.`, true],
  [`${id}1.tar 图.gz`, true],
  [`${id}1.${"x".repeat(81)}`, false],
  [`${id}1./x`, false],
  [`${id}1jpg`, false],
  [`${id.replace("-4000", "-1000")}1.jpg`, false],
  ["RN-cache", false],
])("%s: ours %s", (name, isOurs) => {
  expect(cacheFilename(name)).toBe(isOurs);
});
