import * as v from "valibot";
import { absent } from "@/core/records";
import { requestId } from "@/projects/projectFields";

/** What a phone has asked of the desktop client about one of its tasks. */
export interface TaskRequest {
  teamId: number;
  /** The request that has started the task. */
  taskId: string;
  requestId: string;
}

type TaskName = Pick<TaskRequest, "teamId" | "taskId">;

/** What each stored request begins with. */
export const requestFields = ({ teamId, taskId }: TaskName) => ({
  teamId: v.literal(teamId),
  taskId: v.literal(taskId),
  requestId,
});

/** Nothing by which others could run or pay a task. */
export const nothingSecret = {
  budgetToken: absent,
  execution: absent,
};

/** What each answer begins with. */
export const answerFields = ({ teamId, taskId, requestId }: TaskRequest) => ({
  ...nothingSecret,
  teamId: v.literal(teamId),
  taskId: v.literal(taskId),
  requestId: v.literal(requestId),
  /** Only a plain no means that the desktop client is off. */
  computerOnline: v.pipe(
    v.optional(v.unknown(), true),
    v.transform((isOnline) => isOnline !== false),
  ),
});

/** A field that has to say the same as the known task. */
export const same = (known: unknown) =>
  v.pipe(
    v.optional(v.unknown()),
    v.check((value) => value === known),
  );
