/*
 * Tests three gates in turn: what a model may say of itself, what a stored form must look like to
 * be read back, and what validateVideoForm lets through for a model. The tables spread one change
 * over a sound model or form, so each row fails for that change and is known by its message.
 */
import { teamId, teamPicture, videoModel } from "@/films/testing/videoFixtures";
import { readVideoEntryProfiles } from "@/films/videoEntry";
import { readVideoModels } from "@/films/videoModels";
import { validateVideoForm } from "./validateVideoForm";
import { CHOOSE_ORLIM_MODEL, defaultVideoForm, readVideoForm, type VideoForm } from "./videoForm";

/**
 * The default prompt is empty, which validateVideoForm would refuse before it came to the rule
 * under test.
 */
const form = { ...defaultVideoForm(videoModel()), prompt: "橘猫晒太阳" };
const picture = teamPicture(1);
const preset = { kind: "case", id: 46301, index: 0 };

test.each<[string, object]>([
  ["视频模型素材限制无效", { maxImages: 2.5 }],
  ["视频参考时长限制无效", { maxVideoSeconds: 601 }],
  ["视频参考模式无效", { referenceModes: ["all", "all"] }],
  ["视频模型规格无效", { durations: [] }],
])("a model is refused: %s", (message, change) => {
  expect(() => videoModel(change)).toThrow(message);
});

test("what a model leaves out counts as the least, and odd picture types as none", () => {
  const model = videoModel({ maxPromptLength: 0, maxImages: undefined, imageMimes: ["image/gif"] });
  expect(model).toMatchObject({ maxPromptLength: 10_000, maxImages: 0, imageMimes: [] });
  expect(() => readVideoModels({ teamId: 8, items: [] }, teamId)).toThrow("当前团队");
  expect(() => readVideoEntryProfiles([301, 301])).toThrow("视频入口目录无效");
  expect(() => readVideoEntryProfiles([300])).toThrow("原视频创作入口无效");
});

// The two empty frames are refused for the form's mode, not for their number. In the row with four
// places, picture 1 stands both first and last; the empty place between them doesn't count as a
// double.
test.each<[string, object]>([
  ["原视频配置记录无效", { lastUnavailableModel: "gone" }],
  ["原参考素材记录无效", { references: [picture, picture] }],
  ["原参考图模式无效", { frameMode: "all" }],
  ["原首尾帧配置记录无效", { frames: [null, null] }],
  [
    "首尾帧不能引用同一个素材记录",
    { mode: "reference", frameMode: "all", frames: [picture, null, preset, picture] },
  ],
  ["原版参考图与原表单不一致", { preset }],
  [
    "原参考图尺寸与文件不一致",
    { sourceDimensions: { fileId: 2, width: 1, height: 1 }, references: [picture] },
  ],
  ["商品图上传回执编号无效", { pendingProductUpload: "1" }],
])("a stored form is refused: %s", (message, change) => {
  expect(() => readVideoForm({ ...form, ...change }, teamId)).toThrow(message);
});

test("a stored form comes back with its fields in order, and without strange ones", () => {
  // The unavailable model may be named here because the user has yet to choose one; with an
  // ordinary modelId the same field is refused above.
  const change = { modelId: CHOOSE_ORLIM_MODEL, lastUnavailableModel: "gone", strange: 1 };
  // The stored fields are turned round, so the expected order can only come from readVideoForm
  // itself.
  const stored = Object.fromEntries(Object.entries({ ...form, ...change }).reverse());
  const fields = ["modelId", "lastUnavailableModel", "prompt", "duration", "resolution", "ratio"];
  expect(Object.keys(readVideoForm(stored, teamId))).toEqual([...fields, "mode", "references"]);
});

/**
 * One of two places is empty, which is enough to refuse the form unless partialReferences is set.
 */
const framed: Partial<VideoForm> = { mode: "reference", frames: [picture, null] };

// In the last row the preset takes the only image that the model allows, so the limit left for the
// team's picture is 0.
test.each<[string, object, object]>([
  ["请核对提示词与当前模型规格", { prompt: "  " }, {}],
  ["请核对首尾帧图片与模型模式", framed, {}],
  ["请核对首尾帧图片与模型模式", framed, { referenceModes: ["all"] }],
  ["请先核对本次生成的参考素材", { mode: "reference" }, {}],
  [
    "参考素材不属于当前团队或不符合模型限制",
    { mode: "reference", references: [picture] },
    { imageMimes: ["image/jpeg"] },
  ],
  ["参考素材数量超出当前模型限制", { mode: "reference", references: [picture] }, { maxImages: 0 }],
  [
    "参考素材数量超出当前模型限制",
    { mode: "reference", frameMode: "all", frames: [picture, null, preset, null] },
    { maxImages: 1 },
  ],
])("a form can't be priced: %s", (message, change, model) => {
  const wish = { ...form, ...change };
  expect(() => validateVideoForm(wish, videoModel(model), teamId)).toThrow(message);
});

test("a form between two pictures may be unfinished while files are chosen", () => {
  const wish = { ...form, ...framed };
  expect(validateVideoForm(wish, videoModel(), teamId, { partialReferences: true })).toBe(wish);
});
