/*
 * Checks the readers for the three things that cross the page's border: the stored request, the
 * desktop client's lists and its plan. Each starts from a valid sample that passes, then changes
 * one detail at a time and expects the message that belongs to the broken rule. The samples agree
 * with one another on project, face and sound, so a refusal comes from the changed detail alone.
 */
import { avatarCatalogue, avatarDraft, avatarReceipt } from "./avatarRecords";

const teamId = 7;
const projectId = "project-1";
/**
 * Capital letters have to come back as they were, since the rebuilt request is compared with this
 * one.
 */
const requestId = "0F8FAD5B-D9CB-469F-A165-70867728950E";
const input = {
  capabilityId: "digital_avatar",
  projectId,
  assetIds: ["sound-1"],
  parameters: { avatarId: "0012", identityConsent: true },
};
/**
 * Face and sound repeat those of the input, and ids are compared as text: "0012" would not match
 * "12".
 */
const selection = {
  projectId,
  authorized: true,
  projectName: "春茶口播",
  avatarId: "0012",
  avatarName: "店长",
  audioId: "sound-1",
  audioName: "春茶.wav",
};
const catalogue = { teamId, requestId, action: "catalogue", projectId };
const draft = { ...catalogue, action: "draft", input, selection };

test("a stored request is rebuilt from what it may hold", () => {
  // The unknown field is dropped without an error, so a record with additional fields stays
  // readable.
  expect(avatarReceipt({ ...draft, later: 1 }, teamId)).toEqual(draft);
  expect(avatarReceipt({ teamId, requestId, action: "catalogue" }, teamId).projectId).toBe(
    undefined,
  );
});

const unreadable = "原分身方案记录无效，已暂停新操作";
const unreadableInput = "原分身选择或使用授权无法核验";
const foreign = "原分身素材快照与方案不一致";

// The message tells which check refused. In the plan of another project the input still says
// "project-1" while the request says "project-2", so it fails before the selection is read. A face
// number may have 16 digits, and the one here has 17. Choices are compared with the plan only
// where there is one, but their project has to match in a list request too.
test.each<[what: string, record: object, message: string]>([
  ["another team", { ...draft, teamId: 8 }, unreadable],
  ["a blank project", { ...catalogue, projectId: " " }, unreadable],
  ["a plan of another project", { ...draft, projectId: "project-2" }, unreadableInput],
  ["a plan of nothing", { ...draft, input: undefined }, unreadableInput],
  ["two sounds", { ...draft, input: { ...input, assetIds: ["sound-1", "a"] } }, unreadableInput],
  [
    "a likeness without consent",
    { ...draft, input: { ...input, parameters: { avatarId: "1", identityConsent: false } } },
    unreadableInput,
  ],
  [
    "a face by a number that is too long",
    {
      ...draft,
      input: { ...input, parameters: { ...input.parameters, avatarId: "1".repeat(17) } },
    },
    unreadableInput,
  ],
  ["a list that was asked for with a plan", { ...catalogue, input }, "原目录读取不能包含分身方案"],
  ["another sound", { ...draft, selection: { ...selection, audioId: "sound-2" } }, foreign],
  [
    "choices without consent",
    { ...draft, selection: { ...selection, authorized: false } },
    foreign,
  ],
  ["choices without a project", { teamId, requestId, action: "catalogue", selection }, foreign],
  [
    "a name without a face",
    { ...catalogue, selection: { projectId, authorized: false, avatarName: "店长" } },
    foreign,
  ],
  ["an empty name", { ...draft, selection: { ...selection, projectName: "" } }, foreign],
])("a stored request is refused for %s", (_, record, message) => {
  expect(() => avatarReceipt(record, teamId)).toThrow(message);
});

const project = { id: projectId, name: "春茶口播" };
const sound = { id: "sound-1", name: "春茶.wav", kind: "audio", projectId };
const face = { id: "12", name: "店长", kind: "照片形象", projectId };
const found = { available: true, projects: [project], media: [sound], avatars: [face] };

test("the desktop client tells who can speak what", () => {
  expect(avatarCatalogue({ ...found, voices: [] }, projectId)).toEqual(found);
  // Without a project asked for, an entry that names one is refused, so both lists have to be
  // empty here.
  expect(avatarCatalogue({ ...found, media: [], avatars: [] }).projects).toEqual([project]);
});

// Each change is laid over the valid lists and read for "project-1". Emptying the projects fails
// because that id is no longer among them; the kind of a face may have 80 characters, and the one
// here has 81.
test.each<[what: string, change: object]>([
  ["the project is not there", { projects: [] }],
  ["a sound is of another project", { media: [{ ...sound, projectId: "project-2" }] }],
  ["a film is among the sounds", { media: [{ ...sound, kind: "video" }] }],
  ["two faces are the same", { avatars: [face, face] }],
  ["the kind of a face is told at length", { avatars: [{ ...face, kind: "照".repeat(81) }] }],
  ["nobody says whether it can work", { available: undefined }],
])("a list is refused when %s", (_, change) => {
  const message = "分身目录信息无效或项目权限已变化";
  expect(() => avatarCatalogue({ ...found, ...change }, projectId)).toThrow(message);
});

/**
 * Revision and expiry stand at 1, the lowest value accepted, and the label of the estimate may be
 * empty.
 */
const plan = {
  id: "plan-1",
  revision: 1,
  title: "春茶",
  summary: ["形象：店长"],
  missing: [],
  estimate: { label: "" },
  expiresAt: 1,
};

test("a plan is shown under the request that it answers", () => {
  const asked = avatarReceipt(draft, teamId);
  // Left out, `executionReady` is undefined and the plan is refused: it has to be told outright.
  const read = (change: object, executionReady?: unknown) =>
    avatarDraft({ draft: { ...plan, ...change }, executionReady }, asked);
  // The request id comes from the request that was asked, as the answer itself carries none.
  expect(read({}, false)).toEqual({ ...plan, requestId, executionReady: false });
  const message = "电脑分身方案回执无效";
  expect(() => read({})).toThrow(message);
  expect(() => read({ expiresAt: 0 }, true)).toThrow(message);
  // One character over the 2000 that a line of the summary may have.
  expect(() => read({ summary: ["长".repeat(2001)] }, true)).toThrow(message);
  // A request for a list has no input, so even a valid plan can't be its answer.
  const list = avatarReceipt(catalogue, teamId);
  expect(() => avatarDraft({ draft: plan, executionReady: true }, list)).toThrow(message);
});
