import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import { fetchFashionMaterials } from "@/fashion/materials/fashionMaterials";
import type { CloudFile } from "@/library/cloudRecords";
import { clipboard } from "@/platform/clipboard";
import { lumoCopyLines } from "../copy/copyLines";
import type { StockActor } from "../lumoActors";
import { copyInput } from "./copyInput";
import { createCreationFlow } from "./creationFlow";
import { actorRoleKey, isBegun } from "./creationForm";
import type { CreationScope } from "./creationPlace";
import { demandFittingFile, importLinkFiles, mergedFiles, withPicture } from "./creationSources";
import { missingMaterial } from "./missing";
import { formKeys, quotePayload } from "./quotePayload";

export type CopyKind = "selling" | "script" | "copy";
export type CreationSheet =
  CopyKind | "params" | "actor" | "portraits" | "help" | "cases" | "templates";

/** Something of the catalog that can be played. */
export interface Sample {
  name: string;
  video: string;
}

interface PageState {
  sheet?: CreationSheet;
  /** What the text is written for: the way on leads past it. */
  copyPurpose?: "information" | "script";
  /** The place for which a file of the library is chosen. */
  picker: string;
  /** A shared link that has yet to be imported. */
  link: string;
  /** The tool for any product begins with its pictures, and then has three steps. */
  isSource: boolean;
  step: 1 | 2 | 3;
  /** For which pictures the selling point was written, and for which form the script. */
  sellingBasis: string;
  scriptBasis: string;
  isScriptCopied: boolean;
  isReferenceShown: boolean;
  playing?: Sample;
  /** Chosen among all actors, not yet confirmed. */
  pending?: { actor?: StockActor };
  /** Photos of models that the team has in its library. */
  teamActors: readonly CloudFile[];
}

/** The page around a film's form: its steps, its sheets, and where its material comes from. */
export function createCreationPage(scope: CreationScope) {
  const flow = createCreationFlow(scope);
  const { place, steps } = flow;
  const { accountId, teamId } = scope;
  const { isGuided = false, imports, mostPictures } = place.tool;
  const store = createStore<PageState>(() => ({
    picker: "",
    link: "",
    isSource: isGuided,
    step: 1,
    sellingBasis: "",
    scriptBasis: "",
    isScriptCopied: false,
    isReferenceShown: false,
    teamActors: [],
  }));
  const { getState, setState } = store;
  const formNow = () => flow.store.getState().form;

  const sellingKey = () => formKeys.selling(scope, formNow());
  const scriptKey = () => formKeys.script(scope, formNow());
  const formKey = () => formKeys.form(scope, quotePayload(place, formNow()), getState().link);

  function applyKey() {
    const { sheet, copyPurpose, link, isSource, step } = getState();
    return formKeys.apply(scope, formNow(), [sheet, copyPurpose, link, isSource, step]);
  }

  /** What goes wrong is told on the page. Gives whether all went well. */
  function attempt(action: () => unknown, otherwise?: string): boolean {
    if (flow.isLocked()) return false;
    steps.clearError();
    try {
      action();
      return true;
    } catch (error) {
      steps.setError(error, otherwise);
      return false;
    }
  }

  const show = (sheet?: CreationSheet) => setState({ sheet });

  function demandImportedLink() {
    demand(getState().link.trim() === "", "请先提取当前链接，或清空链接后使用已选素材");
  }

  const editSlot = (slot: string, file?: CloudFile) =>
    flow.edit({ slots: { ...formNow().slots, [slot]: file } });

  /** Either somebody of the catalog, or a photo of the team, or nobody. */
  const setActor = (actor: { stock?: StockActor; file?: CloudFile } = {}) =>
    flow.edit({
      stockActor: actor.stock,
      slots: { ...formNow().slots, actor: actor.file },
      actorRole: "",
    });

  const isSameActor = (one?: StockActor, other?: StockActor) => one?.taskId === other?.taskId;

  function take(file: CloudFile) {
    const { picker } = getState();
    demandFittingFile(file, picker, teamId);
    if (picker === "images") {
      const { files, sellingPoint } = formNow();
      // What a template says in its text is true of its own product only.
      const isForeign = sellingPoint !== "" && sellingPoint === place.template?.selling_point;
      flow.edit({
        files: withPicture(files, file, place),
        ...(isForeign && { sellingPoint: "" }),
      });
      return;
    }
    if (picker === "actor") {
      setActor({ file });
      return;
    }
    // What the actor would play is now somebody else's.
    if (picker === actorRoleKey(place, formNow())) setActor();
    editSlot(picker, file);
  }

  function choose(file: CloudFile) {
    attempt(() => take(file), "请选择有效的素材");
    setState({ picker: "" });
  }

  async function importLink() {
    const { link } = getState();
    const before = formKey();
    let found: CloudFile[] = [];
    const isDone = await steps.run(async () => {
      const { files } = formNow();
      const remaining = imports === "film" ? 1 : mostPictures - files.length;
      demand(remaining > 0, `最多可添加${mostPictures}张商品图`);
      found = await importLinkFiles(place, scope, link, remaining);
      demand(before === formKey(), "当前链接或素材已变化，请重新提取，未覆盖当前内容");
    });
    if (!isDone || !flow.isOpen()) return;
    if (imports === "film") editSlot("reference", found[0]);
    else flow.edit({ files: mergedFiles(formNow().files, found) });
    setState({ link: "", isReferenceShown: false });
  }

  function editSelling(sellingPoint: string) {
    if (flow.edit({ sellingPoint })) setState({ sellingBasis: sellingKey() });
  }

  function editScript(confirmedScript: string) {
    if (flow.edit({ confirmedScript }))
      setState({ scriptBasis: scriptKey(), isScriptCopied: false });
  }

  function write(sheet: CopyKind, copyPurpose?: PageState["copyPurpose"]) {
    demandImportedLink();
    setState({ sheet, copyPurpose });
  }

  const openCopy = (kind: CopyKind, purpose?: PageState["copyPurpose"]) =>
    attempt(() => write(kind, purpose), "请先核对素材来源");

  /** Leads on to where the text stands. Who writes it themselves finds its field there. */
  function leaveCopy() {
    const { copyPurpose } = getState();
    if (copyPurpose === "information") setState({ isSource: false, step: 1 });
    if (copyPurpose === "script") setState({ step: 3 });
    setState({ sheet: undefined, copyPurpose: undefined });
  }

  /** Takes a written text, if the form is still the one that it was written for. */
  function takeCopy(content: string, writtenFor: string) {
    demand(writtenFor === applyKey(), "当前创作表单已变化，请重新核对文案");
    const { sheet } = getState();
    if (sheet === "copy") {
      const lines = lumoCopyLines(scope.templateId ?? 0, content);
      flow.edit({ fieldTexts: { ...formNow().fieldTexts, ...lines } });
    }
    if (sheet === "script") editScript(content);
    if (sheet === "selling") editSelling(content);
    leaveCopy();
  }

  const advanceSource = () =>
    attempt(() => {
      const { files, sellingPoint } = formNow();
      if (files.length === 0) return;
      demandImportedLink();
      demand(files.length <= mostPictures, `最多选择${mostPictures}张商品图`);
      const isWritten = sellingPoint.trim() !== "" && getState().sellingBasis === sellingKey();
      if (isWritten) setState({ isSource: false, step: 1 });
      else write("selling", "information");
    }, "请先核对素材来源");

  const advanceProduct = () =>
    attempt(() => {
      demandImportedLink();
      demand(
        !missingMaterial(place, quotePayload(place, formNow())),
        "请核对商品图片、卖点和带货分类",
      );
      if (getState().step === 1) setState({ step: 2 });
      else write("script", "script");
    }, "请先核对带货信息");

  /** What has to be right before a price is asked for. */
  function demandOrdered() {
    demandImportedLink();
    const { isSource, step, scriptBasis } = getState();
    if (isGuided) {
      demand(!isSource && step === 3, "请按带货信息、选模特、脚本确认的顺序核对后生成");
      const isOfForm = scriptBasis === scriptKey();
      demand(isOfForm, "商品、卖点、风格或参数已变化，请基于当前资料重新生成或编辑带货脚本");
    }
  }

  async function getQuote() {
    if (attempt(demandOrdered)) await flow.getQuote();
  }

  /** One step back on the page; false where that leaves it. */
  function goBack(): boolean {
    const { quote, receipt } = flow.store.getState();
    const { isSource, step } = getState();
    if (receipt) return false;
    if (quote) {
      flow.cancelQuote();
      return true;
    }
    if (!isGuided || isSource) return false;
    steps.clearError();
    setState(step === 1 ? { isSource: true } : { step: step === 3 ? 2 : 1 });
    return true;
  }

  /** Leaving loses all that was written and paid for in the form. An order is safe without it. */
  const isLosing = () => !flow.store.getState().receipt && isBegun(place, formNow());

  /** These photos are an offer: the page does without them. */
  async function readTeamActors() {
    const { items } = await fetchFashionMaterials({ accountId, teamId, kind: "model" });
    if (flow.isOpen()) setState({ teamActors: items.flatMap(({ file }) => file ?? []) });
  }

  return {
    ...flow,
    page: store,
    open() {
      readTeamActors().catch(() => {});
      return flow.open();
    },
    show,
    applyKey,
    copyInput: (kind: CopyKind) => copyInput(kind, place, formNow()),
    pick: (picker: string) => setState({ picker }),
    choose,
    importLink,
    setLink: (link: string) => setState({ link }),
    dropPicture: (id: number) =>
      flow.edit({ files: formNow().files.filter((file) => file.id !== id) }),
    removeSlot: (slot: string) => editSlot(slot),
    setActor,
    castActor: (stock: StockActor) =>
      setActor({ stock: isSameActor(stock, formNow().stockActor) ? undefined : stock }),
    openActors: () => setState({ sheet: "portraits", pending: undefined }),
    considerActor(actor: StockActor) {
      const { pending = { actor: formNow().stockActor } } = getState();
      setState({ pending: { actor: isSameActor(actor, pending.actor) ? undefined : actor } });
    },
    confirmActor() {
      const { pending } = getState();
      if (pending) setActor({ stock: pending.actor });
      show();
    },
    editSelling,
    editScript,
    openCopy,
    takeCopy,
    leaveCopy,
    advanceSource,
    advanceProduct,
    getQuote,
    goBack,
    isLosing,
    play: (playing?: Sample) => setState({ playing }),
    showReference: (isReferenceShown: boolean) => setState({ isReferenceShown }),
    copyScript: () =>
      steps.run(async () => {
        demand(await clipboard.write(formNow().confirmedScript), "暂时无法复制脚本");
        setState({ isScriptCopied: true });
      }),
  };
}

export type CreationPage = ReturnType<typeof createCreationPage>;

/** A form is stored nowhere, so its page waits for whoever has to buy points or to sign in again. */
const pages = new Map<string, CreationPage>();

const keyOf = ({ accountId, teamId, toolId, templateId }: CreationScope) =>
  [accountId, teamId, toolId, templateId].join(":");

/** The page as it was when it closed, without its price, or a new one. */
export function enterCreationPage(scope: CreationScope): CreationPage {
  const key = keyOf(scope);
  const page = pages.get(key) ?? createCreationPage(scope);
  pages.set(key, page);
  page.cancelQuote();
  return page;
}

/** Whoever leaves for good begins anew the next time, but an order that comes to nothing leads back to its form. */
export function leaveCreationPage({ scope, store }: CreationPage) {
  if (!store.getState().receipt) pages.delete(keyOf(scope));
}
