import { demand } from "@/core/records";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import type { VideoWorkLink } from "@/videos/history/videoWorkLink";
import type { LumoVideoEntry, LumoVideoRecord, OrderedWork } from "./destination";
import { open } from "./opening";
import { openPrepared, templateDestination, toolDestination } from "./routing";
import type { Shell } from "./shell";

/** Work of any paid tool, with what tells where the phone keeps it. */
export interface ToolWork extends OrderedWork {
  profileId: number;
  /** The template that it was ordered with. */
  templateId?: number;
}

/** Opens the tool as it was when the work was ordered, so that it shows that work. */
export const openOriginalWork = (shell: Shell, work: ToolWork) =>
  openPrepared(shell, async () => {
    const { orlimTemplates } = await import("../later");
    const { profileId, templateId } = work;
    const template = orlimTemplates.find(({ id }) => id === templateId);
    demand(templateId === undefined || template?.insId === profileId, unknownTemplate);
    const destination = template ? await templateDestination(template) : toolDestination(profileId);
    demand(destination, "这条作品缺少可核对的原创作入口");
    return { ...destination, work };
  });

const unknownTemplate = "原模板与创作入口不一致，请核对原记录";

/** Opens a failed drawing's form once more, as it was sent. */
export function editOriginalDrawing(shell: Shell, restore: DrawingRestore) {
  const { template, prompt, styleId, proportionId } = restore.form;
  const initialTemplate = template && { ...template, prompt, styleId, proportionId };
  open(shell, { kind: "Drawing", restore, initialTemplate, work: restore });
}

interface CommerceVideoLink {
  task: LumoVideoRecord;
  lumoEntry: LumoVideoEntry;
}

/** Opens a video task again in the edition that made it. */
export function openOriginalVideo(shell: Shell, link: VideoWorkLink | CommerceVideoLink) {
  const { product, store } = shell;
  const { task: work } = link;
  const isCommerce = "lumoEntry" in link;
  if (isCommerce && product === "orlim") {
    return store.setState({ notice: "该原任务来自Lumo，请在带货版核对创作记录" });
  }
  if (!isCommerce && product === "lumo") {
    return store.setState({ notice: "该原任务来自AI Orlim，请在标准版核对创作记录" });
  }
  if ("lumoEntry" in link) {
    open(shell, { kind: "CommerceVideo", initialTask: link.task, work });
  } else if ("nativeProfileId" in link) {
    const { nativeProfileId: profileId, apkTemplate: initialTemplate } = link;
    open(shell, { kind: "ReferenceVideo", profileId, initialTemplate, original: link.task, work });
  } else {
    const { task: initialHistoryTask, profileId, template: initialTemplate, legacyOrigin } = link;
    open(shell, {
      kind: "Video",
      profileId,
      initialTemplate,
      initialHistoryTask,
      legacyOrigin,
      historyReturnLabel: store.getState().selectedTab === "任务" ? "返回作品" : "返回消息",
      work,
    });
  }
}
