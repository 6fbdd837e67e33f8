import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";
import {
  type CapabilityPlace,
  countedName,
  intentHead,
  madeProjectId,
  mostOnPage,
  nullableTail,
  ownedBy,
  readResult,
  requestId,
  withCommand,
} from "./projectFields";

type Place = Omit<CapabilityPlace, "accountId">;

/** A project that is to be created. */
export function projectIntent(value: unknown, place: Place) {
  const intent = v.strictObject({
    ...intentHead(place),
    requestId,
    name: countedName(60),
    ...nullableTail,
  });
  const read = reader(intent, "原项目创建记录无法核验")(value);
  return withCommand(read, "原项目控制记录无法核验");
}
export type ProjectIntent = ReturnType<typeof projectIntent>;

export const projectResult = (value: unknown, accountId: string, intent: ProjectIntent) =>
  readResult(value, accountId, intent, {
    statuses: ["not_started", "creating", "retry", "ready", "cancelled", "removed", "unconfirmed"],
    made: ["ready"],
    fields: {
      project: v.strictObject({
        id: madeProjectId("mobile"),
        name: countedName(100),
        revision: wholeNumber(1),
      }),
    },
    words: {
      other: "原项目创建结果与当前账号不匹配",
      incomplete: "项目尚未返回有效工程归档",
      early: "未完成项目不能作为可用工程",
    },
  });
export type ProjectResult = ReturnType<typeof projectResult>;
export type CreatedProject = NonNullable<ProjectResult["made"]>["project"];

const cursor = v.nullable(v.pipe(v.string(), v.regex(/^mp1\.[\w-]{40,480}$/)));

export function projectHistory(value: unknown, place: CapabilityPlace) {
  const page = v.strictObject({
    ...ownedBy(place),
    items: v.pipe(v.array(v.unknown()), v.maxLength(mostOnPage)),
    nextCursor: cursor,
  });
  const { items, nextCursor } = reader(page, "原创建记录与当前账号不匹配")(value);
  const record = v.looseObject({ createdAt: wholeNumber() });
  const intents = items.map((item) => {
    const { createdAt, ...intent } = reader(record, "原创建记录无法核验")(item);
    const { teamId, capabilityId } = place;
    return projectIntent({ version: 1, teamId, capabilityId, ...intent }, place);
  });
  const ids = new Set(intents.map(({ requestId }) => requestId));
  demand(ids.size === intents.length, "原创建记录无法核验");
  demand(nextCursor === null || intents.length === mostOnPage, "原创建记录分页无法核验");
  return { items: intents, nextCursor };
}
