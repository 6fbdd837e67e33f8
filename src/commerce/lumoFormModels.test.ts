/*
 * Tests which video models suit a commerce form, and which form codes let a model run templates.
 * Each case runs a single model through the filter, so the length of the result says whether it
 * fits.
 */
import { videoModel } from "@/films/testing/videoFixtures";
import { type CommerceForm, lumoFormModels, lumoTemplateModels } from "./lumoFormModels";

const mebibyte = 1_048_576;
const picture = (size: number, mime = "image/jpeg") => ({ size, mime });
const form: CommerceForm = { duration: 10, ratio: "9:16", imageCount: 1, images: [] };
const withVideo = { ...form, video: true };
const able = { maxVideos: 1, maxVideoBytes: 500 * mebibyte };

// Each row holds what is special about the model, the form and whether they fit. The 200 MiB film
// is refused although the model allows 500, so a tighter limit applies as well. A form with a
// picture and a film needs two files, one more than the model with room for one. An image limit of
// 0 still stops at 20 MiB: exactly that passes, one byte more doesn't.
test.each<[string, object, CommerceForm, boolean]>([
  ["without films for a form without one", { maxVideos: 0 }, form, true],
  ["without films for one with a film", { maxVideos: 0 }, withVideo, false],
  ["that takes no film after all", { ...able, id: "hailuo_h3_2k_line2" }, withVideo, false],
  ["that follows films for 10 seconds", { ...able, id: "wan2.7-r2v" }, withVideo, true],
  [
    "that follows films for 10 seconds, for 15",
    { ...able, id: "wan2.7-r2v" },
    { ...withVideo, duration: 15 },
    false,
  ],
  ["for a film of 200 MiB", able, { ...withVideo, referenceBytes: 200 * mebibyte }, false],
  ["with room for the pictures alone", { ...able, maxMediaFiles: 1 }, withVideo, false],
  ["in other letters", { resolutions: ["720P"] }, { ...form, resolution: "720p" }, true],
  [
    "with no limit for pictures",
    { maxImageBytes: 0, imageMimes: [] },
    { ...form, images: [picture(20 * mebibyte, "image/webp")] },
    true,
  ],
  [
    "with no limit for pictures, for a larger one",
    { maxImageBytes: 0 },
    { ...form, images: [picture(20 * mebibyte + 1)] },
    false,
  ],
  ["for a bitmap", {}, { ...form, images: [picture(10, "image/bmp")] }, false],
])("a model %s", (_, model, wanted, fits) => {
  expect(lumoFormModels([videoModel(model)], wanted)).toHaveLength(fits ? 1 : 0);
});

test("only the models of a family run templates", () => {
  // The model and the rest of the form stay the same, so the code alone decides.
  const codes = ["", "ai_mid", "ai_mid_template_sd", "ai_mid_template_h3"];
  const fitting = codes.map(
    (code) => lumoTemplateModels([videoModel(able)], { ...form, code }).length,
  );
  expect(fitting).toEqual([0, 0, 1, 1]);
});
