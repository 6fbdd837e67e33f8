/*
 * Sets up the shared image task for characters: it supplies the form, the stores, the readers of
 * quote, receipt and task, and the service calls. A form is checked, matched to a model and
 * quoted; the agreed quote becomes a receipt, against which the task is read every 3000 ms while
 * personGoesOn holds. Pictures enter the form through one function, whether picked from the
 * library or brought from the phone.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { createImageTask } from "@/paid/imageTask";
import { personGoesOn } from "@/paid/personTasks";
import { createPhotoInput } from "@/paid/photoInput";
import { readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import {
  type CharacterForm,
  compatibleCharacterModels,
  operationOf,
  readCharacterForm,
} from "./characterForm";
import { readCharacterQuote, readCharacterReceipt } from "./characterQuote";
import { characterService } from "./characterService";
import { acceptCharacterTask, readCharacterTask } from "./characterTask";
import { characterTool } from "./characterTool";

export interface CharacterScope {
  accountId: string;
  teamId: number;
  /** The template that the page was opened with. */
  template?: { id: number; characterPrompt: string };
  /** What the commerce edition needs a character for. */
  scope?: string;
}

const { noun } = characterTool;
const unsaved = "请先核对并保存原角色结果";
const words = {
  failed: "原角色生成结果待核对",
  draftUnsaved: "角色描述保存待核对",
  pending: "请先核对原角色生成任务",
  notAgreed: "请核对并同意本次角色生成报价",
  unfinished: unsaved,
  unsaved,
  modelsUnread: "角色生成模型目录暂不可用",
  noneFits: "当前没有能接收完整描述并生成竖版角色的Tarvo图片模型",
  modelGone: "所选角色生成模型暂不可用",
};

/** A picture of someone who can be made to speak, from a description. */
export function createCharacterFlow({ accountId, teamId, template, scope }: CharacterScope) {
  // Without a scope the edition is "orlim"; with one, even an empty text, it is "lumo".
  const service = characterService(accountId, teamId, scope === undefined ? "orlim" : "lumo");
  const readForm = (form: unknown) => readCharacterForm(form, teamId);
  const firstForm: CharacterForm = { modelId: "", prompt: template?.characterPrompt ?? "" };

  // Draft and receipt are stored by account, team and template, and a scope adds its own part:
  // "actor" gives "lumo-actor". Dropping that part would let two purposes overwrite each other's
  // draft.
  const task = createImageTask({
    service,
    teamId,
    noun,
    words,
    modelsFor: compatibleCharacterModels,
    // Takes the first of the models offered, so their order decides; an empty list gives
    // undefined.
    modelInstead: ([first]) => first,
    submit: service.submit,
    firstForm,
    readForm,
    ...toolStores({
      name: "photo-character",
      place: [
        avatarDraftScope(accountId, teamId, template),
        ...(scope === undefined ? [] : [`lumo-${scope}`]),
      ],
      noun: "角色生成",
      readForm,
      readReceipt: (stored) => readCharacterReceipt(stored, teamId),
    }),
    check: operationOf,
    // Only the id of the reference file is sent, but the reply is read against the whole form and
    // the model.
    async quote(form, model) {
      const { modelId, prompt, exampleId, referenceFile } = form;
      const wish = { model: modelId, prompt, exampleId, referenceId: referenceFile?.id };
      const { value } = await service.quote(wish);
      return readCharacterQuote(value, teamId, form, model);
    },
    // The binding keeps what was quoted beside the form it was quoted for; readCharacterReceipt
    // has to be able to read this shape back from storage.
    receipt({ requestId, quoteToken, operation, quality, resolution, references }, form) {
      const binding = { operation, quality, resolution, references };
      return { teamId, requestId, quoteToken, form, binding };
    },
    readTask: (record, requestId) => readCharacterTask(record, teamId, requestId),
    acceptTask: acceptCharacterTask,
    nextRead: readEvery(3000, personGoesOn),
  });

  const selectReference = (referenceFile: CloudFile, isWanted?: () => boolean) =>
    task.adopt({ referenceFile }, isWanted);

  // The task is spread first, so a member added below it wins over one of the same name.
  return {
    ...task,
    accountId,
    teamId,
    /** Brings a picture of the phone into the form; `PhotoUpload` shows its upload. */
    photo: createPhotoInput(task, selectReference),
    selectReference,
    /** The way on when the picture was deleted from the library. */
    dropReference: () => task.edit({ referenceFile: undefined }),
  };
}

export type CharacterFlow = ReturnType<typeof createCharacterFlow>;
