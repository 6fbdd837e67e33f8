/*
 * Checks which parts of a form editVideoForm drops after a change and which it keeps. Each case
 * applies one patch to the same full form, compares the result, and makes sure it can still be
 * read as a form.
 */
import { ids, teamId, teamPicture } from "@/films/testing/videoFixtures";
import type { ScriptImage } from "../scripts/scriptTask";
import { CHOOSE_ORLIM_MODEL, readVideoForm, type VideoForm } from "../videoForm";
import { editVideoForm } from "./editVideoForm";
import { orlimVideoLayoutForm } from "./rules/orlimForms";

const [one, two] = [teamPicture(1), teamPicture(2)];
const scriptImage: ScriptImage = {
  fileId: 1,
  kind: "image",
  mime: "image/png",
  bytes: one.size,
  sha256: "a".repeat(64),
  width: 3,
  height: 4,
};
const sourceDimensions = { fileId: 1, width: 3, height: 4 };
/**
 * The script and the dimensions both name file 1, the picture in references; that match is what
 * lets them survive a change of words.
 */
const form: VideoForm = {
  ...orlimVideoLayoutForm(348),
  modelId: CHOOSE_ORLIM_MODEL,
  lastUnavailableModel: "gone",
  references: [one],
  scriptImage,
  sourceDimensions,
};

test.each<[string, Partial<VideoForm>, Partial<VideoForm>]>([
  ["other words leave the rest as it is", { prompt: "慢" }, { scriptImage, sourceDimensions }],
  [
    "another picture has neither the script nor the size of the last one",
    { references: [two] },
    { scriptImage: undefined, sourceDimensions: undefined },
  ],
  ["a chosen model ends the search for one", { modelId: "m" }, { lastUnavailableModel: undefined }],
  [
    "the upload of a picture ends with the next picture",
    { references: [two] },
    { pendingProductUpload: undefined },
  ],
])("%s", (_, patch, expected) => {
  const before = { ...form, pendingProductUpload: ids.request };
  const next = editVideoForm(before, patch, { bind: (unchanged) => unchanged });
  expect(next).toMatchObject({ ...patch, ...expected });
  expect(() => readVideoForm(next, teamId)).not.toThrow();
});
