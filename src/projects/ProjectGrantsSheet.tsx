/*
 * Puts the grants panel in a sheet that is visible for as long as it is mounted, so the parent
 * opens it by rendering it and has to remove it in onClose.
 */
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import type { GrantDirection, TeamPlace } from "./grantRecords";
import { ProjectGrantsPanel } from "./ProjectGrantsPanel";
import type { ProjectName } from "./reloadProjectNames";

interface ProjectGrantsSheetProps extends TeamPlace {
  direction: GrantDirection;
  project?: ProjectName;
  onClose(): void;
}

export const ProjectGrantsSheet = ({ direction, onClose, ...panel }: ProjectGrantsSheetProps) => (
  <VoiceSheet
    visible
    title={direction === "outgoing" ? "已授权团队" : "收到的共享授权"}
    backLabel="返回工程共享"
    onClose={onClose}
  >
    <ProjectGrantsPanel initialDirection={direction} {...panel} />
  </VoiceSheet>
);
