/*
 * Asks the desktop client for its project catalogue with one request, then polls that request by
 * its id until it is completed and returns the names. Each polled reply passes a valibot reader
 * first, so an answer for another team or another request fails instead of being taken for this
 * one.
 */
import * as v from "valibot";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { type CapabilityPlace, projectId } from "./projectFields";

const project = v.strictObject({
  id: projectId,
  name: v.pipe(v.string(), v.maxLength(160), v.regex(/\S/)),
});
export type ProjectName = v.InferOutput<typeof project>;

/**
 * Ids have to differ: two entries with one id make the set smaller than the list, and the whole
 * catalogue is refused.
 */
const readNames = reader(
  v.object({
    projects: v.pipe(
      v.array(project),
      v.maxLength(2000),
      v.check((projects) => new Set(projects.map(({ id }) => id)).size === projects.length),
    ),
  }),
  "原项目目录名称无法核验",
);

/**
 * Milliseconds between reads. Thirty reads make about 10.5 seconds of waiting, besides the
 * requests themselves.
 */
const pause = 350;
const mostReads = 30;

/** Asks the desktop client what its projects are called now. `done` says what led to the question. */
export async function reloadProjectNames(
  { accountId, teamId, capabilityId }: CapabilityPlace,
  done = "原改名已提交",
): Promise<ProjectName[]> {
  const path = "mobile/desktop/requests";
  const requestId = randomUuid();
  const body = { teamId, requestId, action: "catalogue", capabilityId };
  await requestForAccount(accountId, path, body);
  const readAnswer = reader(
    v.object({
      teamId: v.literal(teamId),
      requestId: v.literal(requestId),
      status: v.unknown(),
      value: v.optional(v.unknown()),
    }),
    "原项目目录与当前团队不匹配",
  );
  for (let reads = 0; reads < mostReads; reads += 1) {
    const reply = await requestForAccount(accountId, `${path}/${requestId}?teamId=${teamId}`);
    const { status, value } = readAnswer(reply.value);
    // `value` is optional until here; a completed answer without a catalogue fails in `readNames`.
    if (status === "completed") return readNames(value).projects;
    demand(status === "pending", `${done}，项目目录仍待核对，请重试`);
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  throw new Error(`${done}，项目目录尚未确认，请重试`);
}
