import { demand } from "@/core/records";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import type { VideoWorkLink } from "@/works/detail/videoWorkLink";
import type { FeatureDestination, WorkOwner } from "./destination";
import { open } from "./opening";
import { openPrepared, templateDestination, toolDestination } from "./routing";
import type { Shell } from "./shell";

/** Work of any paid tool, with what tells where the phone keeps it. */
export interface ToolWork extends WorkOwner {
  /** None for what a voice of the team has said. */
  profileId?: number;
  /** The template that it was ordered with. */
  templateId?: number;
}

/** Opens the tool as it was when the work was ordered, so that it shows that work. */
export const openOriginalWork = (shell: Shell, work: ToolWork) =>
  openPrepared(shell, async () => ({ ...(await originOf(work)), work }));

async function originOf({ profileId, templateId }: ToolWork): Promise<FeatureDestination> {
  if (profileId === undefined) return { kind: "VoiceClone" };
  const { orlimTemplates } = await import("../later");
  const template = orlimTemplates.find(({ id }) => id === templateId);
  const isOfTool = templateId === undefined || template?.insId === profileId;
  demand(isOfTool, "原模板与创作入口不一致，请核对原记录");
  if (template) return templateDestination(template);
  const destination = toolDestination(profileId);
  demand(destination, "这条作品缺少可核对的原创作入口");
  return destination;
}

/** Opens a failed drawing's form once more, as it was sent. */
export function editOriginalDrawing(shell: Shell, restore: DrawingRestore) {
  const { template, prompt, styleId, proportionId } = restore.form;
  const initialTemplate = template && { ...template, prompt, styleId, proportionId };
  open(shell, { kind: "Drawing", restore, initialTemplate, work: restore });
}

/** Opens a video task again in the edition that made it. */
export function openOriginalVideo(shell: Shell, link: VideoWorkLink) {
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
  } else if ("toolId" in link) {
    openOriginalWork(shell, { ...work, profileId: link.toolId });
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
