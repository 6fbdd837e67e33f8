/*
 * Checks which models and lengths a page offers, in what order and with what remark. The form is
 * the tool's own layout with a few changes, and two models stand against each other, one of which
 * makes only 5 seconds at 480p.
 */
import { videoModel } from "@/films/testing/videoFixtures";
import type { VideoEntry } from "@/films/videoEntry";
import type { VideoOption } from "../page/OptionSheet";
import { CHOOSE_ORLIM_MODEL, type VideoForm } from "../videoForm";
import { orlimVideoLayoutForm } from "./rules/orlimForms";
import { durationOptions, modelOptions } from "./videoOptions";

const short = videoModel({ id: "short", name: "短", durations: [5], resolutions: ["480p"] });
const long = videoModel({ id: "long", name: "长" });

const scope = (profileId: VideoEntry, change: Partial<VideoForm>) => ({
  profileId,
  form: { ...orlimVideoLayoutForm(profileId), ...change },
  models: [short, long],
});
/**
 * Brackets mark what is shown but can't be chosen.
 */
const titles = (options: VideoOption[]) =>
  options.map(({ title, isOff }) => (isOff ? `(${title})` : title));

test.each<[string, VideoEntry, Partial<VideoForm>, string[]]>([
  ["by itself", 301, { modelId: "short", duration: 10 }, ["短", "长"]],
  ["with its resolution", 408, {}, ["短 · 480p", "长 · 720p", "长 · 480p"]],
  ["after those that can make the film", 405, {}, ["长", "(短 · 不支持当前参数)"]],
  [
    "last of these when it was gone",
    405,
    { modelId: CHOOSE_ORLIM_MODEL, lastUnavailableModel: "short", duration: 5 },
    ["长", "短 · 上次未开放"],
  ],
])("a model is offered %s", (_, profileId, change, expected) => {
  // In the last row the 5 seconds suit the short model, so it stays open to choice and carries the
  // other remark.
  expect(titles(modelOptions(scope(profileId, change)))).toEqual(expected);
});

test("a length is on offer if the chosen model has it, or any where another one may follow", () => {
  expect(titles(durationOptions(scope(301, { modelId: "short" })))).toEqual(["5秒", "(10秒)"]);
  // The untouched form names neither of the two models, so no length is ruled out.
  expect(titles(durationOptions(scope(301, {})))).toEqual(["5秒", "10秒"]);
  const offered = durationOptions(scope(405, { modelId: "short" }));
  expect(offered.some(({ isOff }) => isOff)).toBe(false);
});
