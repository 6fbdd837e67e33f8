import { useState } from "react";
import { ProjectReceiveSheet } from "@/projects/ProjectReceiveSheet";
import { ProjectRenameSheet } from "@/projects/ProjectRenameSheet";
import { ProjectShareSheet } from "@/projects/ProjectShareSheet";
import type { CapabilityPlace } from "@/projects/projectFields";
import { type ProjectName, reloadProjectNames } from "@/projects/reloadProjectNames";
import { HeaderButton } from "@/ui/HeaderButton";

interface ActionProps extends CapabilityPlace {
  disabled: boolean;
}

/** Gets the projects as they are called now. */
type TakeNames = (projects: ProjectName[]) => void;

interface ProjectProps extends ActionProps {
  project: ProjectName;
}

/** Takes over a project that another team has shared. */
export function ProjectReceiveButton(props: ActionProps & { onNames?: TakeNames }) {
  const { disabled, onNames, ...place } = props;
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const takeNames = (projects: ProjectName[]) => {
    onNames?.(projects);
    close();
  };
  return (
    <>
      <HeaderButton title="接收共享工程" disabled={disabled} onPress={() => setOpen(true)} />
      {isOpen && <ProjectReceiveSheet {...place} onClose={close} onNames={onNames && takeNames} />}
    </>
  );
}

export function ProjectShareButton({ disabled, ...sheet }: ProjectProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <HeaderButton
        title="共享"
        label={`共享工程 ${sheet.project.name}`}
        disabled={disabled}
        onPress={() => setOpen(true)}
      />
      {isOpen && <ProjectShareSheet {...sheet} onClose={() => setOpen(false)} />}
    </>
  );
}

export function ProjectRenameButton(props: ProjectProps & { onNames: TakeNames }) {
  const { disabled, onNames, ...sheet } = props;
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <HeaderButton
        title="改名"
        label={`修改项目名称 ${sheet.project.name}`}
        disabled={disabled}
        onPress={() => setOpen(true)}
      />
      {isOpen && (
        <ProjectRenameSheet
          {...sheet}
          onClose={() => setOpen(false)}
          onChanged={async () => onNames(await reloadProjectNames(sheet))}
        />
      )}
    </>
  );
}
