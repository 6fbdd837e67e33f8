/*
 * Turns the ids of cards, templates and writing tools into a change of page, an opened destination
 * or a notice. Cards and templates share toolDestination as their lookup: where it finds nothing,
 * a card shows a notice at once, while a template throws and openPrepared shows the message.
 * Destinations that need loading go through openPrepared, which drops a result once the user has
 * moved on.
 */
import type { BillingSection } from "@/account/AccountCard";
import { errorText } from "@/core/errorText";
import type { FeatureRequest } from "@/home/homeCatalog";
import { tools } from "@/home/tools";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import type { FeatureDestination, WritingProfile } from "./destination";
import { navigate, showCategory } from "./navigation";
import { open } from "./opening";
import type { Shell } from "./shell";

const showNotice = ({ store }: Shell, notice: string) => store.setState({ notice });

/**
 * These ids count as categories only together with otherSupport 7002; any other id with 7002 falls
 * through to the later checks.
 */
const categoryIds = [23, 42, 43, 11, 12, 14];

/** Opens what a card, a shortcut or a banner stands for. */
export function openOrlimFeature(shell: Shell, { id, title, otherSupport }: FeatureRequest) {
  // The special entries are settled before the tool table is asked, so an entry with 7001 leads to
  // its tab even if its id is also a tool.
  if (otherSupport === 7002 && categoryIds.includes(id)) return showCategory(shell, id);
  if (id === -1) return navigate(shell, "全部");
  if (otherSupport === 7001) return navigate(shell, "更多AI功能");
  const destination = toolDestination(id);
  if (destination) return void open(shell, destination);
  const notice = `“${title}”的原版表单与创作流程正在逐项接入。已有Tarvo创作功能可从“全部”进入。`;
  showNotice(shell, notice);
}

/** What a tool opens. */
export function toolDestination(id: number): FeatureDestination | undefined {
  // An id without a tool passes through the optional chaining below and matches no case, so the
  // result is undefined.
  const tool = tools[id];
  if (tool?.page) return { kind: "Tool", profileId: id };
  // A tab of a tool with its own page opens that tool, and the tab's id is dropped. The recursion
  // ends after one step, because the parent is known to have a page.
  if (tool?.tabOf && tools[tool.tabOf]?.page) return toolDestination(tool.tabOf);
  switch (tool?.opens) {
    case "drawing":
      return { kind: "Drawing" };
    case "video":
      return { kind: "Video", profileId: id };
    case "novel":
      // A tab keeps both ids: a tool 5 with tabOf 339 gives root 339 and tab 5, while 339 itself
      // gives just root 339.
      return tool.tabOf
        ? { kind: "Novel", root: tool.tabOf, tab: id }
        : { kind: "Novel", root: id };
    case "analysis":
      return { kind: "Analysis" };
  }
}

/** What a tool opens to make another work of a template's style. */
export async function templateDestination(template: OrlimTemplate): Promise<FeatureDestination> {
  const destination = toolDestination(template.insId);
  switch (destination?.kind) {
    case "Tool":
    case "Novel":
      return { ...destination, initialTemplate: template };
    case "Drawing": {
      const { imageTemplateSeed } = await import("../later");
      return { ...destination, initialTemplate: await imageTemplateSeed(template) };
    }
    case "Video": {
      const { orlimTemplateSeed } = await import("../later");
      return { ...destination, initialTemplate: await orlimTemplateSeed(template) };
    }
    default:
      // Also reached by a tool that exists but takes no template, such as one that opens Analysis.
      throw new Error(`“${template.title}”的原版创作流程仍在接入，本次未提交生成或扣费。`);
  }
}

export const openOrlimTemplate = (shell: Shell, template: OrlimTemplate) =>
  openPrepared(shell, () => templateDestination(template));

/** Opens a feature whose inputs have to be read first. */
export async function openPrepared(shell: Shell, prepare: () => Promise<FeatureDestination>) {
  // Taken before the first wait, so that anything newer the user does makes isCurrent false. An
  // outdated run then neither opens its feature, nor shows its error, nor clears a checking mark
  // that may belong to a newer run.
  const isCurrent = shell.generation.begin();
  shell.store.setState({ checking: "AIGC" });
  try {
    const destination = await prepare();
    if (isCurrent()) open(shell, destination);
  } catch (error) {
    if (isCurrent()) showNotice(shell, errorText(error));
  }
  if (isCurrent()) shell.store.setState({ checking: undefined });
}

const writingForms = [0, 1, 3, 12];

/** Opens a writing tool; the tools related to the root are offered beside it. */
export function openWriting(shell: Shell, profile: WritingProfile) {
  const { id, title, otherSupport } = profile;
  // Has to precede the list below, which does not contain 20; otherwise this tool would end at the
  // notice.
  if (id === 231 && otherSupport === 20) return void open(shell, { kind: "Tool", profileId: id });
  if (writingForms.includes(otherSupport)) {
    return void open(shell, { kind: "Writing", profile, relatedRootId: id });
  }
  showNotice(shell, `“${title}”的原版专用流程尚未接通，未发起调用或扣费。`);
}

/** Plans and points lie over the account page, wherever they are asked for. */
export function openBilling(
  shell: Shell,
  initialSection: BillingSection,
  initialBucket: "basic" | "aigc" = "basic",
) {
  navigate(shell, "我的");
  open(shell, { kind: "Billing", initialSection, initialBucket });
}
