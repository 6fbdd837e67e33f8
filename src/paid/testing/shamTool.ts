import * as v from "valibot";
import { demand, quoteToken, reader, sameJson, text, uuid, wholeNumber } from "@/core/records";
import { createPaidTask } from "../paidTask";
import { paidWords } from "../paidWords";
import { receiptReader, taskId } from "../receiptReader";
import { taskService } from "../taskService";
import { archiveStatus, newest, taskFields, untilSaved } from "../taskStates";
import { toolStores } from "../toolStores";

const noun = "音乐";
const form = v.object({ topic: text(500) });
const plan = v.object({ topic: text(500), seconds: wholeNumber(1) });
const readForm = reader(form, "音乐草稿无效");
const readQuote = reader(
  v.object({ plan, quoteToken, expiresAt: wholeNumber(1) }),
  "音乐报价无法核验",
);
const readReceipt = receiptReader(
  { requestId: uuid, id: taskId, quoteToken, plan, form },
  "音乐回执无效",
);
const archive = v.object({ status: archiveStatus, canRetry: v.boolean() });

/** The phone's half of the least that a paid tool consists of. `shamMusic` is the service's. */
export function createShamFlow({ accountId, teamId }: { accountId: string; teamId: number }) {
  const service = taskService({ accountId, teamId, path: "mobile/tunes", noun });
  const flow = createPaidTask({
    noun,
    firstForm: { topic: "" },
    readForm,
    ...toolStores({ name: "music", place: [accountId, teamId], noun, readForm, readReceipt }),
    quote: async (form) => readQuote((await service.quote(form)).value),
    receipt: ({ requestId, quoteToken, plan }, form) => ({ requestId, quoteToken, plan, form }),
    submit: service.submit,
    query: service.query,
    readTask: (record, requestId) =>
      reader(
        v.object({
          ...taskFields(teamId, requestId),
          plan: v.optional(plan),
          archive: v.optional(archive),
        }),
        "音乐任务无法核验",
      )(record),
    acceptTask(known, fresh, { plan }) {
      demand(!fresh.plan || sameJson(fresh.plan, plan), "原音乐任务与报价不一致");
      return newest(known, fresh, "原提交返回了不同任务");
    },
    ...untilSaved(paidWords(noun)),
  });
  return { ...flow, closeUnsent: flow.ask(service.cancel) };
}
