/*
 * Feeds plain objects to the readers and acceptors of the commerce edition and checks which of
 * them pass and with which words the others are refused. Entries are tried first, then a price
 * against its entry, then films of the history, and last the film that was just ordered. The
 * builders below make tasks that differ in one point at a time, so that each refusal can be laid
 * to one rule.
 */
import { ids, teamId, videoInput, videoTask } from "@/films/testing/videoFixtures";
import { checkLumoVideoQuoteEntry, readLumoVideoEntry } from "./lumoVideoEntry";
import { acceptLumoVideoRecord, acceptLumoVideoTask, readLumoVideoRecord } from "./lumoVideoTask";

const mismatch = "原Lumo模板与工具不一致";
const badTool = "原Lumo工具编号无效";
const badEntry = "原Lumo创作入口无效";

// The order of the checks decides the words. An unknown field or a value that is no record fails
// first, then the tool number, then the template. Tool 11 needs a template, and 212 belongs to
// tool 11, so tool 1 may not name it. A templateId of null counts as given, because the reader
// asks whether the key is there.
test.each([
  [{ toolId: 11 }, mismatch],
  [{ toolId: 1, templateId: 212 }, mismatch],
  [{ toolId: 1, templateId: 0 }, mismatch],
  [{ toolId: 1, templateId: null }, mismatch],
  [{ toolId: 13 }, badTool],
  [{ toolId: 1.5 }, badTool],
  [{ toolId: "1" }, badTool],
  [{ toolId: 1, profileId: 3 }, badEntry],
  [[1], badEntry],
  [undefined, badEntry],
])("the entry %j is refused", (entry, message) => {
  expect(() => readLumoVideoEntry(entry)).toThrow(message);
});

// An undefined price entry passes, but null is read like any other value and refused. Template 215
// is itself valid for tool 11, so that row fails in the comparison and not in the reading.
test("a price belongs to the entry on screen, whatever the order of its fields", () => {
  const current = { toolId: 11, templateId: 212 };
  checkLumoVideoQuoteEntry({ templateId: 212, toolId: 11 }, current);
  checkLumoVideoQuoteEntry(undefined, current);
  for (const [carried, message] of [
    [{ toolId: 11, templateId: 215 }, "电商报价与当前原工具或模板不一致"],
    [null, badEntry],
  ] as const)
    expect(() => checkLumoVideoQuoteEntry(carried, current)).toThrow(message);
});

/**
 * The index of the source carries the tool number and is compared with that of the entry. The id
 * is compared with the template only for the template tool, so 51 will do for the others.
 */
const sample = (index: number, id = 51) => ({
  fileId: id,
  kind: "video",
  source: { kind: "lumo-video", id, index },
});
/**
 * It has no source, so the checks on where material comes from pass over it.
 */
const photo = { fileId: 5, kind: "image" };
/**
 * The change is spread last and therefore wins, even where it sets a field to undefined.
 */
const taskOf = (toolId: number, references: object[], change: object = {}) => ({
  ...videoTask,
  lumoEntry: { toolId },
  input: { ...videoInput, references },
  points: 12,
  bucket: "basic",
  ...change,
});
const otherMaterial = "原Lumo参考素材与工具不一致";

// An empty message marks a film that must be readable. Template 215 under an entry for 212 has the
// right index, 11, and fails on its id alone. The row without an entry gets the words for a bad
// entry, since that is read before anything else is checked.
test.each<[string, object, string]>([
  ["of a tool without samples", taskOf(2, [photo]), ""],
  ["that follows its sample", taskOf(1, [photo, sample(1)]), ""],
  ["without its sample", taskOf(1, [photo]), otherMaterial],
  ["without anything", taskOf(4, []), otherMaterial],
  [
    "that follows another template",
    taskOf(11, [sample(11, 215)], { lumoEntry: { toolId: 11, templateId: 212 } }),
    otherMaterial,
  ],
  [
    "that nobody has taken up",
    taskOf(2, [photo], { id: null, status: "preparing" }),
    "原Lumo视频记录与创作入口不一致",
  ],
  ["without an entry", taskOf(2, [photo], { lumoEntry: undefined }), badEntry],
])("a film %s is read, or refused in words", (_, task, message) => {
  const read = () => readLumoVideoRecord(task, teamId, ids.request);
  if (message) expect(read).toThrow(message);
  else expect(read().id).toBe(ids.task);
});

const finished = { status: "completed", videoUrl: "https://assets.tarvo.test/a.mp4" };

// Once completed, a reading with another status is refused. While the film still runs its status
// may change, but its points may not go from 12 to 15.
test("what is shown of a film never steps back, nor becomes another one", () => {
  const running = taskOf(2, [photo]);
  const shown = readLumoVideoRecord(running, teamId, ids.request);
  const done = acceptLumoVideoRecord(shown, { ...running, ...finished });
  expect(done.status).toBe("completed");
  const changed = "原Lumo视频编号、入口或输入已变化";
  expect(() => acceptLumoVideoRecord(done, running)).toThrow(changed);
  expect(() => acceptLumoVideoRecord(shown, { ...running, points: 15 })).toThrow(changed);
});

test("the film that was ordered on the page is taken only as it was ordered", () => {
  const task = taskOf(1, [photo, sample(1)]);
  const receipt = { teamId, requestId: ids.request, quoteToken: "token" };
  const entry = { toolId: 1 };
  const accept = (known: typeof first | undefined, fresh: object) =>
    acceptLumoVideoTask(known, fresh, receipt, entry);
  const first = acceptLumoVideoTask(undefined, task, receipt, entry);
  const done = accept(first, { ...task, ...finished });
  // A late reply that still shows the film running gives back the very object that was known,
  // hence toBe.
  expect(accept(done, task)).toBe(done);
  expect(done.lumoEntry).toEqual(entry);
  // Two samples are refused here, where exactly one is asked for, though a film of the history may
  // have more. A reply without an entry passes the comparison with the screen and fails against
  // the entry already known.
  for (const [fresh, message] of [
    [taskOf(1, [photo, sample(1), sample(1, 53)]), otherMaterial],
    [{ ...task, points: 15 }, "原电商任务算力回执已变化"],
    [{ ...task, lumoEntry: undefined }, "原电商创作来源已变化"],
  ] as const)
    expect(() => accept(first, fresh)).toThrow(message);
  // With nothing known before, the source kind alone is enough to refuse it.
  const preset = { fileId: 3, kind: "image", source: { kind: "case", id: 3, index: 0 } };
  expect(() => accept(undefined, taskOf(1, [preset, sample(1)]))).toThrow(
    "电商参考素材不能混用标准版模板",
  );
});
