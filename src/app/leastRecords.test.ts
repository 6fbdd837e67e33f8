import { readCharacterTask } from "@/avatars/photo/character/characterTask";
import { readContext } from "@/billing/billingRecords";
import { readClipCatalogue } from "@/desktop/clips/clipRequest";
import { readDesktopTask } from "@/desktop/execution/desktopTask";
import { referenceTask } from "@/desktop/references/referenceRecords";
import { connectionReader } from "@/desktop/relay/relayRecords";
import { signedMediaUrl } from "@/library/cloudRecords";
import { readMatrixContinueValue } from "@/matrix/continuationRecords";
import { readMatrixTask } from "@/matrix/matrixTask";
import { readPipelineOperation } from "@/novels/pipeline/pipelineStage";
import { projectHistory } from "@/projects/projectRecords";
import { receiveHistory } from "@/projects/receiveRecords";
import { readMusicTask } from "@/sounds/music/musicTask";
import { readStores } from "@/stores/storeRecords";
import { readTeamMembers } from "@/teams/teamRecords";
import { readWorkspace } from "./shell/refresh";

const teamId = 7;
const [id, other] = [1, 2].map((n) => `aaaaaaaa-0000-4000-8000-00000000000${n}`) as [
  string,
  string,
];
const place = { accountId: "a", teamId, capabilityId: "ai_compose" } as const;
const closed = { id: null, status: "cancelled", canCancel: false, notSubmitted: true };

const film = { id: "5", assetId: id, accountId: "12", platform: "kuaishou", message: "" };
const batch = {
  teamId,
  requestId: id,
  draftRequestId: other,
  projectId: "p",
  input: {
    capabilityId: "matrix_publishing",
    projectId: "p",
    assetIds: [id],
    parameters: {
      publishPlatform: "kuaishou",
      publishAccountIds: ["12"],
      publishTitle: "标题",
      publishTags: [],
      publishDeclaration: "",
    },
  },
  title: "",
  message: "",
  batchId: 1,
  createdAt: 1,
};
const sent = { ...film, status: "accepted", receiptKind: "submission", receiptAt: 1, postId: null };
const stopped = {
  ...batch,
  status: "stopped",
  stopRequested: true,
  items: [{ ...film, status: "stopped" }],
};

function planOfRest() {
  const known = readMatrixTask(stopped, teamId);
  if (known.notSubmitted) throw new Error("it was submitted");
  const step = { teamId, taskId: id, requestId: other, kind: "plan" } as const;
  const reply = { ...step, planId: null, status: "pending", task: stopped };
  return readMatrixContinueValue(reply, known, step, true);
}

const prompt = "一位年轻人";
const purpose = "photo-avatar-character";
const character = {
  profileId: 346,
  operation: { profileId: 346, purpose, title: "AI生成角色", prompt },
  purpose,
  model: "m",
  prompt,
  modelPrompt: prompt,
  aspect_ratio: "3:4",
  quality: "auto",
  resolution: "",
  count: 1,
};

const drawing = { kind: "scenes", requestId: id, revision: 1, submitted: true } as const;
const owner = { teamId, workflowId: other };

/** Services leave out what they needn't tell, or say null. */
test.each<[string, () => unknown]>([
  [
    "a team whose owner is no member",
    () => readWorkspace({ accountId: "a", teamId, member: null }),
  ],
  [
    "a member without a role",
    () => {
      const rights = { creator_auth: 0, download_material: 0, publish_video: 0 };
      return readTeamMembers(teamId)({
        teamId,
        items: [{ uid: "u", role: 0, remark: null, projectScope: null, ...rights }],
        total: 1,
      });
    },
  ],
  [
    "a store without a place",
    () => {
      const { items } = readStores(teamId)({ items: [{ id: 1, team_id: teamId }], total: 1 });
      expect(items).toMatchObject([{ name: "", city: "", address: "" }]);
    },
  ],
  [
    "a product that can't be bought",
    () =>
      readContext(
        "a",
        teamId,
      )({
        accountId: "a",
        workspace: { accountId: "a", teamId, name: "" },
        catalog: { currency: "CNY", rules: [], products: [{ purchaseRestriction: "已购买" }] },
      }),
  ],
  [
    "a created project without a command",
    () => {
      const item = { requestId: id, name: "项目", createdAt: 0, command: null };
      return projectHistory({ ...place, items: [item], nextCursor: null }, place);
    },
  ],
  [
    "a received project without a command",
    () => {
      const code = { codeHash: "a".repeat(64), name: "项目", state: "accepted" };
      const item = {
        requestId: id,
        capabilityId: "ai_compose",
        createdAt: 0,
        ...code,
        command: null,
      };
      return receiveHistory({ ...place, items: [item], hasMore: false }, place);
    },
  ],
  [
    "a film that was sent to a platform without a number",
    () =>
      readMatrixTask({ ...batch, status: "accepted", stopRequested: false, items: [sent] }, teamId),
  ],
  ["what is left of a stopped batch", planOfRest],
  [
    "music that was closed before it arrived",
    () => {
      const ledger = { bucket: "basic", reserved: 0, settled: 0, refunded: 0, review: false };
      const task = { teamId, profileId: 318, requestId: id, ...closed, createdAt: 0, message: "" };
      return readMusicTask({ ...task, creditLedger: ledger }, { teamId, profileId: 318 });
    },
  ],
  [
    "a character that failed before it had a number",
    () => {
      const state = { ...closed, status: "failed", notSubmitted: false };
      const task = { teamId, profileId: 346, requestId: id, ...state, createdAt: 1, message: "" };
      return readCharacterTask({ ...task, input: character }, teamId);
    },
  ],
  [
    "a drawing that has just begun",
    () => {
      const none = { total: null, completed: null, message: null, mediaReady: null };
      const state = { current: true, status: "running", stage: "scenes", revision: 1 };
      return readPipelineOperation({ ...owner, requestId: id, ...state, ...none }, owner, drawing);
    },
  ],
  [
    "a computer whose voices speak as it likes",
    () =>
      readClipCatalogue({
        available: true,
        projects: [],
        media: [],
        voices: [],
        narrationLanguages: ["中文"],
      }),
  ],
  [
    "a computer that may be used for good",
    () => {
      const device = { name: "电脑", online: true };
      const connection = { accountId: "a", teamId, connected: true, device, expiresAt: null };
      return connectionReader(place, "")(connection);
    },
  ],
  [
    "a clip of which nobody has heard yet",
    () => {
      const start = { teamId, requestId: id, draftRequestId: other, budgetId: id };
      const none = { files: null, job: null, budgetStopped: null, computerOnline: null };
      return readDesktopTask({ ...start, status: "submitting", archived: false, ...none }, start);
    },
  ],
  [
    "a likeness whose computer is unknown",
    () => {
      const task = { requestId: id, teamId, projectId: "p", fileId: 1, trained: false };
      return referenceTask({ ...task, status: "transferring", computerOnline: null }, teamId);
    },
  ],
  [
    "a file at an address with a fragment",
    () => {
      const file = {
        id: 1,
        workspaceId: teamId,
        parentId: 0,
        kind: "file",
        name: "a.png",
        size: 1,
      };
      const url = "https://team-1.cn-east-2.tarvo.test/a.png#t=1";
      return signedMediaUrl(
        { file: { ...file, mime: "image/png", status: "ready" }, url },
        1,
        teamId,
      );
    },
  ],
])("%s is read", (_, read) => {
  expect(read).not.toThrow();
});
