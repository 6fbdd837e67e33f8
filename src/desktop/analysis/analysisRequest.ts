import * as v from "valibot";
import { label, reader, text } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import type { RelayedRequest } from "../relay/relayRecords";

/** By what a film is taken apart, under the numbers that the desktop client knows. */
export const analysisModes = [
  { id: 0, label: "智能解析（推荐）" },
  { id: -1, label: "口播语意" },
  { id: 1, label: "画面转场" },
] as const;
export type AnalysisMode = (typeof analysisModes)[number]["id"];

export const longestLink = 4096;

/** A film of the project, or the link to one. */
const analysisInput = v.object({
  capabilityId: v.literal("intelligent_analysis"),
  projectId: label(180),
  assetIds: v.pipe(v.array(label(180)), v.maxLength(1)),
  parameters: v.object({
    analysisMode: v.picklist(analysisModes.map(({ id }) => id)),
    videoLink: v.optional(text(longestLink)),
  }),
});
export type AnalysisInput = v.InferOutput<typeof analysisInput>;
export const readAnalysisInput = reader(analysisInput, "解析配置无法核验，请重新选择视频");

/** The last plan that was asked for, as the phone stores it. */
export const readAnalysisRequest = (
  value: unknown,
  teamId: number,
): RelayedRequest<AnalysisInput> =>
  reader(
    v.object({
      requestId,
      teamId: v.literal(teamId),
      action: v.literal("draft"),
      input: analysisInput,
    }),
    "原解析方案记录无效，已暂停新提交",
  )(value);

const lines = v.array(v.string());
const readDraft = reader(
  v.object({
    draft: v.object({ id: v.string(), summary: lines, missing: lines }),
    executionReady: v.optional(v.unknown()),
  }),
  "解析方案格式无效",
);

/** What the desktop client would do, under the id of the request that it answers. */
export function readAnalysisPlan(value: unknown, { requestId }: RelayedRequest) {
  const { draft, executionReady } = readDraft(value);
  return { ...draft, requestId, executionReady: executionReady === true };
}
export type AnalysisPlan = ReturnType<typeof readAnalysisPlan>;

const named = { id: v.pipe(v.string(), v.minLength(1)), name: v.string() };

/** The user's projects on the desktop, and the films of the one that was asked for. */
export const readAnalysisCatalogue = (value: unknown, projectId?: string) =>
  reader(
    v.object({
      projects: v.array(v.object(named)),
      media: v.array(
        v.object({
          ...named,
          kind: v.literal("video"),
          projectId: v.pipe(
            v.optional(v.string()),
            v.check((id) => id === projectId),
          ),
        }),
      ),
    }),
    "电脑目录协议需要更新",
  )(value);
export type AnalysisCatalogue = ReturnType<typeof readAnalysisCatalogue>;
