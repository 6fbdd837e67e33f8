/*
 * Builds the one object that drives a try-on for an account and a team. The shared image task
 * holds the store and the steps; it is given the readers, the quote request and the shape of the
 * receipt. Control runs from the form to a price, from the price to a receipt, and on to task
 * records that are read and accepted. History, materials and picker are built around that same
 * task, so they share its state.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { imageService } from "@/paid/imageService";
import { createImageTask } from "@/paid/imageTask";
import { createTaskHistory } from "@/paid/taskHistory";
import { toolStores } from "@/paid/toolStores";
import { fashionTool, type MaterialKind, type PhotoSlot } from "../catalog/fashionTool";
import { createFashionMaterials } from "../materials/fashionMaterialsFlow";
import { createFashionPicker } from "../materials/fashionPicker";
import {
  type FashionForm,
  fashionOperationForForm,
  filesOf,
  firstForm,
  type Garment,
  modelsForForm,
  readFashionForm,
  withFile,
  withGarment,
} from "./fashionForm";
import { readFashionQuote, readFashionReceipt } from "./fashionOrders";
import { acceptFashionRow, acceptFashionTask, readFashionTask } from "./fashionTask";

const { profileId, noun } = fashionTool;
/**
 * Used under two keys, `unfinished` and `unsaved`, so both refusals read alike.
 */
const unsaved = "请先核对并保存原换装结果";
const words = {
  notReady: "原换装草稿尚未读取",
  notAgreed: "请核对并同意本次换装报价",
  fileLate: "原换装页面已变化，上传回执已保留",
  unfinished: unsaved,
  unsaved,
  noneFits: "当前没有能完整接收所选模特、全部服装及自动画幅的Tarvo模型",
  modelGone: "所选模型暂不可用",
};

/** A model in one or two garments, from the choice to the saved picture and the history. */
export function createFashionFlow({ accountId, teamId }: { accountId: string; teamId: number }) {
  const service = imageService(accountId, teamId, noun);
  const readForm = (form: unknown) => readFashionForm(form, teamId);

  const task = createImageTask({
    service,
    teamId,
    noun,
    words,
    modelsFor: modelsForForm,
    // The first of the models it is given, or undefined if there are none.
    modelInstead: ([first]) => first,
    submit: service.submit,
    firstForm,
    readForm,
    ...toolStores({
      name: "fashion",
      place: [accountId, teamId],
      noun,
      readForm,
      readReceipt: (stored) => readFashionReceipt(stored, teamId),
    }),
    check: fashionOperationForForm,
    async quote(form, model) {
      // An incomplete form throws here, before the service is asked. Only three parts are sent;
      // the rest of the operation follows from them and is compared when the reply is read.
      const { modelSelection, clothingSelections, modeList } = fashionOperationForForm(form);
      const wish = { modelSelection, clothingSelections, modeList };
      const { value } = await service.quote({ profileId, model: model.id, ...wish });
      return readFashionQuote(value, teamId, form, model);
    },
    receipt(quote, form) {
      // Names the fields one by one, so the points and other parts of the price stay out of the
      // receipt. Form and binding are both kept, because `readFashionReceipt` compares them when
      // the record is read back.
      const { requestId, quoteToken, operation, sources, quality, resolution, instruction } = quote;
      const binding = { operation, sources, quality, resolution, instruction };
      return { teamId, profileId, requestId, quoteToken, form, binding };
    },
    readTask: (record, requestId) => readFashionTask(record, teamId, requestId),
    acceptTask: acceptFashionTask,
  });

  const { store, steps, edit } = task;
  // A function, so that each use sees the form as it is at that moment and not as it was when the
  // flow was built.
  const form = () => store.getState().form;

  const history = createTaskHistory(task, {
    service,
    owner: { teamId, profileId },
    readTask: (record, requestId) => readFashionTask(record, teamId, requestId),
    acceptRow: acceptFashionRow,
    words: { otherPage: "换装记录分页无效", repeated: "换装记录重复" },
  });

  const materials = createFashionMaterials({ accountId, teamId });
  const selectFile = (slot: PhotoSlot, file: CloudFile, isWanted?: () => boolean) =>
    task.adopt(withFile(form(), slot, file), isWanted);

  /** Shows what the team has, also what came into the form in another way. */
  async function openLibrary(kind: MaterialKind) {
    steps.clearError();
    // Has to come first: the loaded rows tell which files still need registering.
    await materials[kind].load();
    const listed = materials[kind].store.getState().rows.map(({ fileId }) => fileId);
    const { subject } = form();
    const modelId = subject?.kind === "upload" ? subject.file.id : undefined;
    // A count of 2 also brings in a garment that waits in the second place. With file 5 as the
    // model and 7 and 8 as garments, the model's library gets 5 and the other one 7 and 8, less
    // what is listed already.
    const used = filesOf({ ...form(), count: 2 }).filter(
      ({ id }) => (id === modelId) === (kind === "model") && !listed.includes(id),
    );
    try {
      // One after another, asking each time whether the task is still open, so closing it stops
      // the rest.
      for (const { id } of used) if (task.isOpen()) await materials[kind].register(id);
    } catch (error) {
      steps.setError(error, "原素材目录暂不可用");
    }
  }

  return {
    ...task,
    ...history,
    accountId,
    teamId,
    materials,
    picker: createFashionPicker(task, materials, selectFile),
    selectFile,
    selectModel: (subject: FashionForm["subject"]) => edit({ subject }),
    selectCloth: (slot: 0 | 1, garment: Garment) =>
      edit({ clothes: withGarment(form().clothes, slot, garment) }),
    /** Keeps a part of the model's picture as it is, or no longer. */
    protect(id: FashionForm["modeList"][number]) {
      // A shorter list means the id was there and is now gone; otherwise it goes to the end. From
      // [2, 0], pressing 2 gives [0], and pressing it again gives [0, 2]. That order counts when a
      // price is compared with the form.
      const { modeList } = form();
      const others = modeList.filter((other) => other !== id);
      edit({ modeList: others.length < modeList.length ? others : [...modeList, id] });
    },
    openLibrary,
  };
}

export type FashionFlow = ReturnType<typeof createFashionFlow>;
