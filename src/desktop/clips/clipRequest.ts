import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { catalogueReader, draftReader, type RelayedRequest } from "../relay/relayRecords";
import {
  clipCopyModes,
  clipDurations,
  clipPackagingLevels,
  fewestMedia,
  longestPrompt,
  mostClips,
  mostMedia,
  originalAILanguages,
} from "./clipOptions";

const id = label(180);

/** What clips are to be made of, and how. */
const clipInput = v.object({
  capabilityId: v.literal("ai_compose"),
  projectId: id,
  assetIds: v.pipe(
    v.array(id),
    v.minLength(fewestMedia),
    v.maxLength(mostMedia),
    v.check((ids) => new Set(ids).size === ids.length),
  ),
  voiceId: label(500),
  /** Blanks at its ends belong to it. */
  prompt: v.pipe(text(longestPrompt), v.regex(/\S/)),
  count: wholeNumber(1, mostClips),
  parameters: v.object({
    language: v.picklist(originalAILanguages),
    duration: v.picklist(clipDurations),
    copyMode: v.picklist(clipCopyModes.map(({ id }) => id)),
    packaging: v.picklist(clipPackagingLevels),
  }),
});
export type ClipInput = v.InferOutput<typeof clipInput>;
export const readClipInput = reader(clipInput, "原成片配置记录无效，未替换原操作");

/** The last request of the page, as the phone stores it. */
export function readClipReceipt(value: unknown, teamId: number): RelayedRequest<ClipInput> {
  const { input, ...request } = reader(
    v.object({
      teamId: v.literal(teamId),
      requestId,
      action: v.picklist(["catalogue", "draft"]),
      projectId: v.optional(id),
      input: v.optional(v.unknown()),
    }),
    "原成片操作记录无效，已暂停新操作",
  )(value);
  if (input === undefined) return request;
  const own = {
    action: v.literal("draft"),
    input: v.object({ projectId: v.literal(request.projectId ?? "") }),
  };
  reader(v.object(own), "原成片配置记录无效，未替换原操作")({ ...request, input });
  return { ...request, input: readClipInput(input) };
}

const strangeCatalogue = "电脑目录信息无效或项目权限已变化";
const readCatalogue = catalogueReader(["video", "image"], strangeCatalogue);
/** Not every desktop client says what its voices speak. */
const readLanguages = reader(
  v.object({
    narrationLanguages: v.fallback(
      v.optional(v.array(v.object({ id: v.string(), note: v.string() }))),
      undefined,
    ),
  }),
  strangeCatalogue,
);

/** What the desktop client has to make clips of. */
export const readClipCatalogue = (value: unknown, projectId?: string) => ({
  ...readCatalogue(value, projectId),
  ...readLanguages(value),
});
export type ClipCatalogue = ReturnType<typeof readClipCatalogue>;

export const readClipPlan = draftReader("原成片方案回执无效");
