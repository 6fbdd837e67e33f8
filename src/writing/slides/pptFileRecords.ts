import * as v from "valibot";
import { demand, type RecordOf, reader, sha256, text, uuid, wholeNumber } from "@/core/records";

export const pptMime = "application/vnd.openxmlformats-officedocument.presentationml.presentation";

/** Where the presentation of a finished request is asked for. */
export function pptFileScope(teamId: number, requestId: string): string {
  const isNamed = v.is(wholeNumber(1), teamId) && v.is(uuid, requestId);
  demand(isNamed, "PPT原文件范围无效");
  return `mobile/ppt-outline/requests/${requestId}/document`;
}

const drawn = v.object({
  status: v.literal("completed"),
  design: v.literal("tarvo-neutral-v1"),
  originalTemplateApplied: v.literal(false),
});

/** What the service says of a presentation before it hands it over. */
export function readPptFile(reply: unknown, teamId: number, requestId: string) {
  pptFileScope(teamId, requestId);
  const unverified = "PPT原文件信息无法核验";
  demand(v.is(drawn, reply), unverified);
  return reader(
    v.object({
      teamId: v.literal(teamId),
      requestId: v.literal(requestId),
      bytes: wholeNumber(1, 4 * 1024 * 1024),
      sha256,
      mime: v.literal(pptMime),
      fileName: v.pipe(
        text(200),
        v.endsWith(".pptx"),
        v.transform((name) => name.replace(/[^\P{Cc}\u0080-\u009f]|[\\/]/gu, "_")),
      ),
      slides: wholeNumber(3, 20),
    }),
    unverified,
  )(reply);
}

export type PptFile = RecordOf<typeof readPptFile>;
