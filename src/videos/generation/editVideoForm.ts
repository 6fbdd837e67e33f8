import type { VideoEntry } from "@/films/videoEntry";
import { scriptSourceMatches } from "../scripts/scriptTask";
import { CHOOSE_ORLIM_MODEL, frameIsFile, UNBOUND_ORLIM_MODEL, type VideoForm } from "../videoForm";
import { supportsDraftParameters } from "./rules/orlimModels";
import { profileOf } from "./rules/orlimVideoRules";
import type { VideoCatalogue } from "./videoCatalogue";

/** Written out, so that a form that has lost one of them loses it everywhere. */
const absent: Partial<VideoForm> = {
  pendingProductUpload: undefined,
  sourceDimensions: undefined,
  lastUnavailableModel: undefined,
  template: undefined,
  preset: undefined,
  scriptImage: undefined,
  frames: undefined,
  frameMode: undefined,
};

/** The form after a change, without what no longer belongs to it and with a model that can make it. */
export function editVideoForm(
  form: VideoForm,
  patch: Partial<VideoForm>,
  catalogue: Pick<VideoCatalogue, "bind">,
): VideoForm {
  const next = { ...absent, ...form, ...patch };
  const [reference] = next.references;
  const [first] = next.frames ?? next.references;
  if ("preset" in patch || "references" in patch)
    next.pendingProductUpload = patch.pendingProductUpload;
  if (!scriptSourceMatches(next.scriptImage, next.preset ?? reference))
    next.scriptImage = undefined;
  const isChosen = patch.modelId !== undefined && patch.modelId !== CHOOSE_ORLIM_MODEL;
  if (isChosen && next.frameMode !== "all") next.lastUnavailableModel = undefined;
  const isMeasured = frameIsFile(first) && first.id === next.sourceDimensions?.fileId;
  if (!isMeasured) next.sourceDimensions = undefined;
  return { ...absent, ...catalogue.bind(next) };
}

/** An example brings its own length and ratio: a model that can't make it gives way to one that can. */
export function freeForExample(
  form: VideoForm,
  profileId: VideoEntry | undefined,
  { modelOf }: VideoCatalogue,
): string {
  const model = modelOf(form);
  const isKept = model && supportsDraftParameters(model, form);
  // A film in the shape of its picture finds its model by that.
  const isBound = profileId && !profileOf(profileId).sourceAspect;
  const isFree = isBound && form.modelId !== CHOOSE_ORLIM_MODEL && !isKept;
  return isFree ? UNBOUND_ORLIM_MODEL : form.modelId;
}
