/*
 * Checks the rules for forms and models without a service or a page. Forms start from
 * nativeReferenceForm and get one change or an example laid over them, so a refusal can be traced
 * to that change. The rest covers the wording that asks for a film and the choice of model and
 * ratio for a single photo.
 */
import { teamId, teamPicture, videoModel } from "@/films/testing/videoFixtures";
import { examplesOf } from "../profiles/exampleCase";
import {
  applyNativeReferenceCase,
  nativeReferenceForm,
  type ReferenceForm,
  readNativeReferenceForm,
  referenceProfile,
} from "./referenceForm";
import {
  legacyImageVideoRatio,
  matchingNativeReferenceModels,
  nativeReferenceNeedsVideo,
  validateNativeReferenceForm,
} from "./referenceModels";

const id = "11111111-1111-4111-8111-111111111111";
const file = teamPicture(1);
const nativeCase = (caseId: number, index = 0) => ({ kind: "native-case", id: caseId, index });
const template = { id: 222082, title: "重启人生", kind: "image-video" };

// Rows name the message as well as the form, because the checks run in a fixed order and a wrong
// order would show as another message. A list of three uploads fails for its length, the same id
// twice for being repeated, and place 1 of profile 300 for lying beyond its one photo. The size
// 10_485_761 is one byte more than 10 × 1024 × 1024.
test.each<[string, number, object]>([
  ["原参考图上传位置无效", 427, { pendingFrameUploads: [null, id, null] }],
  ["原参考图上传编号或位置无效", 427, { pendingFrameUploads: [id, null, id, null] }],
  ["原参考图上传编号或位置无效", 300, { pendingFrameUploads: [null, id, null, null] }],
  ["原图生视频只能使用1张图片", 300, { frames: [null, file, null, null] }],
  ["原图生视频只能使用1张图片", 300, { resolution: "1080p" }],
  ["原参考视频草稿参数不一致", 427, { prompt: "字".repeat(1001) }],
  ["原参考视频草稿参数不一致", 427, { duration: 5 }],
  [
    "参考图须为10M以内JPG/PNG",
    427,
    { frames: [{ ...file, mime: "image/webp" }, null, null, null] },
  ],
  ["参考图须为10M以内JPG/PNG", 427, { frames: [{ ...file, size: 10_485_761 }, null, null, null] }],
  ["参考图不属于当前原功能", 427, { frames: [nativeCase(30527), null, null, null] }],
  ["参考图不属于当前原功能", 428, { template, frames: [nativeCase(30527), null, null, null] }],
  ["同款模板不属于当前参考视频功能", 427, { template }],
])("refuses with %s a form of %i", (message, profileId, change) => {
  const form = { ...nativeReferenceForm(profileId), ...change };
  expect(() => readNativeReferenceForm(form, teamId, profileId)).toThrow(message);
});

test("a list of uploads without any is left out", () => {
  // Four nulls hold no id, so the reader returns undefined for them and the form equals one that
  // never had the list.
  const form = { ...nativeReferenceForm(428), pendingFrameUploads: [null, null, null, null] };
  expect(readNativeReferenceForm(form, teamId, 428)).toEqual(nativeReferenceForm(428));
});

test("every example of every tool gives a form that can be priced", () => {
  const model = videoModel({ id: "sd2_film", durations: [5, 15, 30], maxPromptLength: 3000 });
  for (const profileId of [300, 427, 428]) {
    // The photo is needed for examples without pictures in a tool that keeps the user's own; other
    // examples replace it.
    const first = { ...nativeReferenceForm(profileId), frames: [file, null, null, null] };
    for (const example of examplesOf(referenceProfile(profileId))) {
      const form: ReferenceForm = {
        ...first,
        ...applyNativeReferenceCase(profileId, first, example),
        modelId: model.id,
        resolution: "480p",
      };
      expect(validateNativeReferenceForm(form, model, teamId, profileId).prompt).toBe(
        example.prompt,
      );
    }
  }
});

// A film is meant by an @ before the word, by a number after it, or by 参考视频. In myvideo2 the
// letters before video rule it out, a plain 视频 has neither sign nor number, and the full-width ＠
// isn't matched.
test.each([
  ["@参考 视频", true],
  ["@VIDEO", true],
  ["照着video 2拍", true],
  ["视频 1里的人", true],
  ["参考视频里的动作", true],
  ["myvideo2", false],
  ["拍一段视频", false],
  ["＠视频", false],
])("whether %s asks for a film: %s", (prompt, expected) => {
  expect(nativeReferenceNeedsVideo(prompt)).toBe(expected);
});

test("a photo that moves keeps its shape, with a model that has the chosen quality", () => {
  const form = { ...nativeReferenceForm(300), frames: [file, null, null, null] };
  // The first model lacks the sd2_ prefix and the second has none of the tool's qualities, so the
  // third is left.
  const models = [
    videoModel({ id: "other" }),
    videoModel({ id: "sd2_large", resolutions: ["1080p"] }),
    videoModel({ id: "sd2_film" }),
  ];
  // 540 / 960 is 0.5625, which is exactly 9:16.
  expect(legacyImageVideoRatio({ width: 540, height: 960 }, models, 300, form)).toBe("9:16");
  const fitting = matchingNativeReferenceModels(models, 300, form).map((model) => model.id);
  expect(fitting).toEqual(["sd2_film"]);
});
