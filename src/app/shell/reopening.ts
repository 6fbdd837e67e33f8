import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import type { VideoWorkLink } from "./destination";
import { open } from "./opening";
import { currentScope, type Shell } from "./shell";

/** Opens a failed drawing's form once more, as it was sent. */
export function editOriginalDrawing(shell: Shell, restore: DrawingRestore) {
  const { accountId, teamId } = currentScope(shell.store.getState());
  if (restore.accountId !== accountId || restore.teamId !== teamId) return;
  const { template, prompt, styleId, proportionId } = restore.form;
  const imageTemplate = template && { ...template, prompt, styleId, proportionId };
  open(shell, "AIGC", { drawing: true, drawingRestore: restore, imageTemplate });
}

/** Opens a video task again in the edition that made it. */
export function openOriginalVideo(shell: Shell, link: VideoWorkLink) {
  const { product, store } = shell;
  if ("lumoEntry" in link) {
    const { task, lumoEntry } = link;
    if (product !== "orlim") {
      return void open(shell, "AIGC", { lumo: lumoEntry, lumoHistoryTask: task });
    }
    return store.setState({ notice: "该原任务来自Lumo，请在带货版核对创作记录" });
  }
  if (product === "lumo") {
    return store.setState({ notice: "该原任务来自AI Orlim，请在标准版核对创作记录" });
  }
  if ("nativeProfileId" in link) {
    const { task, nativeProfileId, apkTemplate } = link;
    return void open(shell, "AIGC", {
      apkProfileId: nativeProfileId,
      apkTemplate,
      historyTask: task,
    });
  }
  const { task, profileId, template, legacyOrigin } = link;
  open(shell, "AIGC", { profileId, template, historyTask: task, legacyOrigin });
}
