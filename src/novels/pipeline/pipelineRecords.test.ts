import { defaultNovelForm } from "../novelForm";
import { planTopic, readPipelinePlan } from "./pipelinePlan";
import { readPipelineOperation, type StageOrder } from "./pipelineStage";
import { readPipelineState } from "./pipelineState";

const hash = "a".repeat(64);
const id = "0866c7f3-f57e-4368-a21b-cbe14e2fb6f3";
const fox = { id: 1, name: "小狐狸", gender: "动物", paintingPrompt: "小狐狸" };
const scene = {
  id: 1,
  originalText: " ",
  characterId: 1,
  characterName: "小狐狸",
  pictureDescription: "森林",
  videoPrompt: "",
};
const plan = { version: 1, sourceHash: hash, characterList: [fox], sceneList: [scene] };
const scenes = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ ...scene, id: at + 1 }));

test("a plan tells the whole story", () => {
  expect(readPipelinePlan(plan, { content: " " }, hash)).toEqual(plan);
});

test.each<[string, object, string]>([
  ["nine characters", { characterList: Array(9).fill(fox) }, "角色与分镜拆解结果无效"],
  ["no scene", { sceneList: [] }, "角色与分镜拆解结果无效"],
  ["too many scenes", { sceneList: scenes(41) }, "角色与分镜拆解结果无效"],
  ["another hash", { sourceHash: "b".repeat(64) }, "角色与分镜拆解结果无效"],
  ["an unknown field", { characterList: [{ ...fox, age: 3 }] }, "角色标识或描述无效"],
  ["a name twice", { characterList: [fox, { ...fox, id: 2 }] }, "角色标识或描述无效"],
  ["a gap in its numbers", { characterList: [{ ...fox, id: 2 }] }, "角色标识或描述无效"],
  ["a stranger", { sceneList: [{ ...scene, characterId: 2 }] }, "原分镜正文、角色或画面描述无效"],
  ["more text", { sceneList: scenes(2) }, "分镜没有完整保留原正文，已暂停后续生成"],
])("a plan with %s is refused", (_, change, message) => {
  expect(() => readPipelinePlan({ ...plan, ...change }, { content: " " }, hash)).toThrow(message);
});

const owner = { teamId: 7, workflowId: id };
const order: StageOrder = { kind: "compose", requestId: id, revision: 2, submitted: true };
const file = {
  id: 3,
  workspaceId: 7,
  parentId: 0,
  kind: "file",
  name: "片.mp4",
  size: 9,
  mime: "video/mp4",
  status: "ready",
};
const film = {
  ...owner,
  requestId: id,
  current: true,
  status: "ready",
  snapshotRevision: 2,
  mediaReady: true,
  file,
};

test.each<[string, object, Partial<StageOrder>, string]>([
  ["of another request", { requestId: hash }, {}, "原绘制或合成结果归属不一致"],
  ["of another revision", { snapshotRevision: 1 }, {}, "原绘制或合成状态无效"],
  ["of another kind", {}, { kind: "scenes" }, "原绘制或合成状态无效"],
  ["that is a picture", { file: { ...file, mime: "image/png" } }, {}, "故事成片尚未归档"],
  ["that is not saved", { mediaReady: false }, {}, "故事成片尚未归档"],
])("a film %s is refused", (_, change, other, message) => {
  expect(readPipelineOperation(film, owner, order).status).toBe("ready");
  const read = () => readPipelineOperation({ ...film, ...change }, owner, { ...order, ...other });
  expect(read).toThrow(message);
});

const form = { ...defaultNovelForm(339), content: "故事" };
const quote = {
  teamId: 7,
  profileId: 340,
  model: "qwen-plus",
  topic: planTopic(form),
  points: 2,
  bucket: "basic",
  expiresAt: 1,
  quoteToken: "t",
};
const state = {
  version: 1,
  teamId: 7,
  profileId: 340,
  form,
  stage: "characters",
  planRequestId: id,
  planQuote: quote,
};

test.each<[string, object, string]>([
  ["of a template", { templateId: 180015 }, "原故事回执不属于当前同款模板"],
  ["of another tab", { profileId: 341 }, "原故事回执不属于当前功能或团队"],
  ["without a price", { planQuote: undefined }, "原故事回执缺少拆解请求"],
  [
    "with another price",
    { planQuote: { ...quote, points: -1 } },
    "角色分镜报价与原输入、模型或团队不一致",
  ],
  ["with half an order", { operation: { kind: "scenes" } }, "原故事绘制或合成回执无效"],
  [
    "with a change of another story",
    { mutation: { action: "update", body: { teamId: 7, workflowId: id, requestId: id } } },
    "原故事设置回执无效",
  ],
])("a stored story %s is refused", (_, change, message) => {
  const read = readPipelineState({ accountId: "a", teamId: 7, root: 339, profileId: 340 });
  expect(read(state)).toMatchObject(state);
  expect(() => read({ ...state, ...change })).toThrow(message);
});
