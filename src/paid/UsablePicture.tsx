import type { ComponentProps } from "react";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { Button } from "@/ui/Button";
import { PendingCard, type PendingFlow } from "./PendingCard";
import type { ShownTask } from "./TaskCard";
import { type PictureTask, TaskPicture } from "./TaskPicture";
import { type Readable, useWaiting } from "./toolControls";

interface UsablePictureProps
  extends Pick<ComponentProps<typeof PendingCard>, "words" | "name" | "prompt">,
    Pick<ComponentProps<typeof TaskPicture>, "ratio" | "label"> {
  flow: Omit<PendingFlow, "store"> & {
    accountId: string;
    store: Readable<{
      receipt?: { requestId: string; id?: string };
      task?: ShownTask & PictureTask;
      isUnsent: boolean;
    }>;
  };
  useTitle?: string;
  /** Said when nobody knows whether the picture was taken over. */
  inDoubt: string;
  onUse(file: CloudFile): unknown;
}

/** A picture that was paid for, until it has been taken to where it is needed. */
export function UsablePicture({ flow, ratio, label, ...props }: UsablePictureProps) {
  const { useTitle = "去使用", inDoubt, onUse, ...card } = props;
  const task = useStore(flow.store, (state) => state.task);
  const disabled = useWaiting(flow);
  const file = task?.archive?.file;

  async function use(picture: CloudFile) {
    try {
      await flow.steps.hold(async () => onUse(picture));
      await flow.next();
    } catch (error) {
      flow.steps.setError(error, inDoubt);
    }
  }

  return (
    <PendingCard
      {...card}
      flow={flow}
      result={
        <TaskPicture
          flow={flow}
          accountId={flow.accountId}
          task={task}
          ratio={ratio}
          label={label}
        />
      }
      onward={
        file && (
          <Button kind="main" title={useTitle} disabled={disabled} onPress={() => use(file)} />
        )
      }
    />
  );
}
