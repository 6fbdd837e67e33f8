import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import { demand, reader } from "@/core/records";
import { readVideoEntryProfiles, type VideoEntry } from "@/films/videoEntry";
import { readVideoModels, type VideoModel } from "@/films/videoModels";
import { requestVideo } from "@/films/videoRequests";
import { orlimVideoProfile } from "../profiles/orlimVideoProfiles";
import {
  CHOOSE_ORLIM_MODEL,
  defaultVideoForm,
  UNBOUND_ORLIM_MODEL,
  type VideoForm,
} from "../videoForm";
import { bindOrlimDraftModel, orlimVideoModels } from "./rules/orlimModels";
import type { VideoScope } from "./videoStores";

const readEntries = reader(
  v.object({ entryProfiles: v.optional(v.unknown()) }),
  "视频入口目录无效",
);

interface CatalogueState {
  /** All that the team may use, whatever the tool. */
  models: VideoModel[];
  isKnown: boolean;
  /** The tools that the service tells apart. */
  entries: VideoEntry[];
}

const noModel = "当前团队暂无符合此入口规格的视频模型，原草稿已保留。";

/** What the films of a page can be made with. */
export function createVideoCatalogue({ accountId, teamId, profileId }: VideoScope) {
  const none: CatalogueState = { models: [], isKnown: false, entries: [] };
  const store = createStore(() => none);
  const newest = createNewest();
  const profile = orlimVideoProfile(profileId);
  const modelLabel = profile?.modelLabel ?? "视频模型";

  async function fetchCatalogue() {
    const isNewest = newest.begin();
    const { value } = await requestVideo(accountId, `mobile/video/models?teamId=${teamId}`);
    const models = readVideoModels(value, teamId);
    const entries = readVideoEntryProfiles(readEntries(value).entryProfiles);
    if (isNewest()) store.setState({ models, entries, isKnown: true });
  }

  const modelsFor = (form: VideoForm, { models } = store.getState()): VideoModel[] =>
    profileId ? orlimVideoModels(profileId, models, form) : models;
  const modelOf = (form: VideoForm) => modelsFor(form).find(({ id }) => id === form.modelId);

  /** Gives a form the model that suits it, where it has none or its own can't make it. */
  function bind(form: VideoForm): VideoForm {
    const [first] = store.getState().models;
    if (!first) return form;
    if (profileId) return bindOrlimDraftModel(profileId, form, modelsFor(form));
    const isNew = form.modelId === UNBOUND_ORLIM_MODEL;
    return isNew ? { ...defaultVideoForm(first), prompt: form.prompt } : form;
  }

  function demandChosen(form: VideoForm) {
    const isOpen = form.modelId === CHOOSE_ORLIM_MODEL && modelsFor(form).length > 0;
    demand(!isOpen, `请先在「${modelLabel}」中选择模型，再核对本次报价。`);
  }

  /** The form with the model that will make it. The list is read again where nothing in it fits. */
  async function resolveModel(form: VideoForm) {
    demandChosen(form);
    const isBound = modelOf(form) !== undefined;
    if (!isBound) await fetchCatalogue();
    const bound = isBound ? form : bind(form);
    const model = modelOf(bound);
    if (model) return { form: bound, model };
    demandChosen(bound);
    demand(bound.modelId !== CHOOSE_ORLIM_MODEL, noModel);
    throw new Error(unfit(bound));
  }

  function unfit({ template }: VideoForm): string {
    if (profile?.unfitModel === "replaced")
      return "当前团队暂无支持本次参考图、文案和视频规格的多图模型。已保留原图和参数，可调整后重新报价。";
    if (template)
      return "暂无支持当前模板时长、比例、分辨率及完整文案的Tarvo模型，原参数已保留，请选择匹配模型或手动调整。";
    return profileId
      ? "当前模型暂不支持所选时长、比例、分辨率及完整文案，请核对生成模式；原参数已保留。"
      : "请选择可用的视频模型";
  }

  return {
    store,
    modelLabel,
    fetchCatalogue,
    modelsFor,
    modelOf,
    bind,
    resolveModel,
    /** For the list of a form that no known model suits. */
    async loadModelChoices(form: VideoForm) {
      await fetchCatalogue();
      demand(modelsFor(form).length > 0, noModel);
    },
    forget: () => store.setState(none),
  };
}

export type VideoCatalogue = ReturnType<typeof createVideoCatalogue>;
