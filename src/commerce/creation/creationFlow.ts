import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { serviceNow } from "@/core/net/accountClient";
import { amount, bucket, demand, quoteToken, reader, sameJson, wholeNumber } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import { readFunds, videoQuoteFunds } from "@/films/videoFunds";
import { readVideoInput } from "@/films/videoInput";
import { readVideoModels, type VideoModel } from "@/films/videoModels";
import { readVideoTask } from "@/films/videoTask";
import { createPaidTask } from "@/paid/paidTask";
import { whileOpen } from "@/paid/paidTool";
import { isFinal } from "@/paid/taskStates";
import { checkLumoVideoQuoteEntry } from "../lumoVideoEntry";
import { acceptLumoVideoTask } from "../lumoVideoTask";
import { availableModels, type CreationForm, firstCreationForm } from "./creationForm";
import { type CreationScope, creationPlace } from "./creationPlace";
import { type CreationReceipt, creationReceipts } from "./creationReceipts";
import { missingIn } from "./missing";
import { quotePayload } from "./quotePayload";

type Agreed = Pick<CreationReceipt, "requestId" | "quoteToken" | "binding">;

const otherForm = "电商报价与当前表单不一致";
const readCatalogue = reader(
  v.object({ lumoCommerce: v.literal(true) }),
  "当前服务器尚未启用电商模型成功率筛选，请更新手机服务后重试",
);

/** A film that sells something, from its form to the team's library. The form lives as long as the page. */
export function createCreationFlow(scope: CreationScope) {
  const { accountId, teamId, toolId, templateId } = scope;
  const place = creationPlace(scope);
  const entry = { toolId, ...(templateId !== undefined && { templateId }) };
  const service = videoCalls(accountId, teamId);
  const models = createStore<{ items?: VideoModel[] }>(() => ({}));

  async function readModels() {
    const { value } = await service.post("quote", { operation: "lumo-models" });
    readCatalogue(value);
    models.setState({ items: readVideoModels(value, teamId) });
  }

  async function quote(form: CreationForm) {
    const lumo = quotePayload(place, form);
    const missing = missingIn(place, lumo);
    demand(!missing, missing ?? "");
    if (!models.getState().items) await readModels();
    const { items } = models.getState();
    demand(items, "模型目录还未读到，请重新读取");
    const isOffered =
      form.model === "" || availableModels(place, form, items).some(({ id }) => id === form.model);
    demand(isOffered, "所选模型不支持当前全部素材或参数，请重新选择生成模型");
    const { value } = await service.post("quote", { lumo });
    const price = reader(
      v.object({
        teamId: v.literal(teamId),
        lumo: v.unknown(),
        lumoEntry: v.optional(v.unknown()),
        binding: v.unknown(),
        model: v.string(),
        points: amount,
        bucket,
        quoteToken,
        expiresAt: wholeNumber(1),
        wallet: v.optional(v.unknown()),
      }),
      otherForm,
    )(value);
    checkLumoVideoQuoteEntry(price.lumoEntry, entry);
    const binding = readVideoInput(price.binding);
    const isOfForm = sameJson(price.lumo, lumo) && price.expiresAt > serviceNow();
    demand(isOfForm && binding?.model === price.model, otherForm);
    const funds = price.wallet
      ? videoQuoteFunds(price.wallet, accountId, price)
      : await readFunds(accountId, price);
    return { ...price, binding, available: funds.available };
  }

  const receiptOf = ({ requestId, quoteToken, binding }: Agreed): CreationReceipt => ({
    teamId,
    requestId,
    quoteToken,
    binding,
  });

  const task = createPaidTask({
    noun: "带货视频",
    words: { failed: "电商创作暂时不可用" },
    firstForm: firstCreationForm(place),
    // It is never stored, so all that comes is the page's own.
    readForm: (form: CreationForm) => form,
    drafts: { read: async () => ({ notice: "" }), save: async () => {} },
    receipts: creationReceipts(scope),
    quote,
    receipt: receiptOf,
    submit: whileOpen(service.submit),
    query: service.query,
    readTask: (record, requestId) => readVideoTask(record, teamId, requestId),
    acceptTask: (known, fresh, receipt) => acceptLumoVideoTask(known, fresh, receipt, entry),
    nextRead: (film, failures) => {
      const isMoving =
        film &&
        (["preparing", "processing"].includes(film.status) || film.archive?.status === "copying");
      return isMoving && failures === 0 ? 4500 : undefined;
    },
    release: (_, film) => demand(film && isFinal(film), "请先核对原带货视频任务"),
  });

  /** The team's points are looked at once more before anything is stored or sent. */
  async function orderAgreed() {
    await task.renewPrice();
    const { quote } = task.agreed();
    const { available, shortfall } = await readFunds(accountId, quote);
    if (!task.isOpen()) return;
    task.store.setState({ quote: { ...quote, available } });
    demand(shortfall === 0, "本次报价对应的可用算力不足");
    // It may have run out meanwhile.
    await task.renewPrice();
    await task.order(receiptOf(quote));
  }

  return {
    ...task,
    confirm: () => task.steps.run(orderAgreed),
    scope,
    place,
    models,
    async open() {
      await task.open();
      if (!task.store.getState().receipt) await task.steps.run(readModels, true);
    },
    readModels: () => task.steps.run(readModels),
    cancel: task.ask(service.cancel),
    archive: task.ask(() => service.archive(task.store.getState().task)),
    async next() {
      if (await task.next()) await task.steps.run(readModels, true);
    },
  };
}
