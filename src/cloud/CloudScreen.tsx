import { CloudLibrary } from "./CloudLibrary";
import { DirectUpload } from "./DirectUpload";
import type { DirectInputs } from "./directUploadSource";

/** A team's files: to look after, to choose from, or just to add one for a tool. */
export const CloudScreen = (inputs: DirectInputs) =>
  wantsUpload(inputs) ? <DirectUpload {...inputs} /> : <CloudLibrary {...inputs} />;

const wantsUpload = (inputs: DirectInputs) =>
  [
    inputs.directImageSource,
    inputs.directVideoProfile,
    inputs.directAudioProfile,
    inputs.directVoiceSampleProfile,
    inputs.directAudioExtractProfile,
    inputs.directRecordedAudioProfile,
  ].some((input) => input !== undefined);
