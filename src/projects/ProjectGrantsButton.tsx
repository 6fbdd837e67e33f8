/*
 * A button that opens the grants panel in a dark sheet, for the direction it is given. The panel
 * is mounted only while the sheet is open, so its local state is gone after closing.
 */
import { useState } from "react";
import { Button } from "@/ui/Button";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { dark, Themed } from "@/ui/theme";
import type { GrantDirection, TeamPlace } from "./grantRecords";
import { ProjectGrantsPanel } from "./ProjectGrantsPanel";
import type { ProjectName } from "./reloadProjectNames";

interface ProjectGrantsButtonProps extends TeamPlace {
  direction: GrantDirection;
  /**
   * Passed on to the panel, where it narrows the grants to one project.
   */
  project?: ProjectName;
  /**
   * Holds for the button alone and is kept out of the props for the panel; a sheet that is already
   * open stays open.
   */
  disabled: boolean;
}

const words = {
  outgoing: { button: "管理已授权团队", title: "已授权团队" },
  incoming: { button: "团队共享授权", title: "收到的共享授权" },
};

/** Leads to the teams that a project is shared with, or to the projects of others that this team may read. */
export function ProjectGrantsButton({ direction, disabled, ...panel }: ProjectGrantsButtonProps) {
  const [isOpen, setOpen] = useState(false);
  const { button, title } = words[direction];
  return (
    <>
      <Button title={button} disabled={disabled} onPress={() => setOpen(true)} />
      {isOpen && (
        <Themed value={dark}>
          <VoiceSheet visible title={title} backLabel="返回工程共享" onClose={() => setOpen(false)}>
            <ProjectGrantsPanel initialDirection={direction} {...panel} />
          </VoiceSheet>
        </Themed>
      )}
    </>
  );
}
