import * as v from "valibot";
import { demand, reader, sha256, wholeNumber } from "@/core/records";
import {
  type CapabilityPlace,
  intentHead,
  madeProjectId,
  nullableTail,
  ownedBy,
  projectId,
  projectName,
  readPage,
  readResult,
  requestId,
  withCommand,
} from "./projectFields";

const invalidCode = "共享码格式无效，请粘贴完整共享信息或共享码";
const labelled =
  /^(?:共享码|共亯碼|共享碼|Shared code|Código compartilhado|Código compartido)\s*[:：]\s*([0-9a-f]{48})(?![0-9a-f])/i;

/** Finds the share code in what was pasted. With a label in front it may be in capitals. */
export function teamProjectShareCode(pasted: string): string {
  demand(pasted.length <= 4096, invalidCode);
  const text = pasted.trim();
  const code = /^[0-9a-f]{48}$/.test(text) ? text : labelled.exec(text)?.[1];
  demand(code, invalidCode);
  return code.toLowerCase();
}

/** A project of another team that is to be received. Of its code only the digest is stored. */
export function receiveIntent(value: unknown, place: Omit<CapabilityPlace, "accountId">) {
  const intent = v.strictObject({
    ...intentHead(place),
    requestId,
    codeHash: sha256,
    ...nullableTail,
  });
  const message = "原工程接收记录无法核验";
  return withCommand(reader(intent, message)(value), message);
}
export type ReceiveIntent = ReturnType<typeof receiveIntent>;

export const receiveResult = (value: unknown, accountId: string, intent: ReceiveIntent) =>
  readResult(value, accountId, intent, {
    statuses: ["not_started", "pending", "retry", "unconfirmed", "ready", "stopped", "removed"],
    made: ["ready"],
    fields: {
      project: v.strictObject({
        id: madeProjectId("cloud"),
        name: projectName(),
        sourceTeamId: wholeNumber(1),
        sourceProjectId: projectId,
        revision: wholeNumber(1),
        readOnly: v.literal(true),
        sessions: wholeNumber(0, 1000),
        resources: wholeNumber(0, 10_000),
      }),
    },
    words: {
      other: "原接收结果与当前账号不匹配",
      incomplete: "原电脑未返回有效只读工程",
      early: "原接收尚未确认工程",
    },
  });

export const receivePreflight = (value: unknown, place: CapabilityPlace, codeHash: string) =>
  reader(
    v.pipe(
      v.strictObject({
        ...ownedBy(place),
        codeHash: v.pipe(sha256, v.literal(codeHash)),
        blocked: v.boolean(),
        requestId: v.optional(requestId),
        source: v.strictObject({
          name: projectName(),
          sourceTeamId: wholeNumber(1),
          projectId,
          revision: wholeNumber(1),
          bytes: wholeNumber(1, 512 * 1024 ** 2),
          readOnly: v.literal(true),
        }),
      }),
      v.check(({ blocked, requestId }) => blocked || requestId === undefined),
    ),
    "共享工程预检无法核验",
  )(value);

const item = v.looseObject({
  name: projectName(),
  state: v.picklist(["accepted", "ready", "stopped"]),
  createdAt: wholeNumber(),
});

export const receiveHistory = (value: unknown, place: CapabilityPlace) =>
  readPage(
    value,
    ownedBy(place),
    (given) => {
      const { state, name, createdAt, ...intent } = reader(item, "原接收记录无法核验")(given);
      const { teamId } = place;
      return { state, name, intent: receiveIntent({ ...intent, version: 1, teamId }, place) };
    },
    ({ intent }) => intent.requestId,
    { other: "原接收记录与当前账号不匹配", repeated: "原接收记录重复" },
  );
