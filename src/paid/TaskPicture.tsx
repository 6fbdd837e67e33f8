import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import type { CloudFile } from "@/library/cloudRecords";
import { Text } from "@/ui/Text";
import { MakingPicture } from "./MakingPicture";
import { SavedImage } from "./SavedImage";
import type { TaskState } from "./taskStates";

/** A task of a picture tool, as far as its picture shows it. */
export interface PictureTask extends Omit<TaskState, "archive"> {
  /** Of the finished picture. */
  imageUrl: string | null;
  archive?: NonNullable<TaskState["archive"]> & { file?: CloudFile; message: string };
}

interface TaskPictureProps {
  flow: { steps: Steps };
  accountId: string;
  /** None before the service was heard. */
  task?: PictureTask;
  /** The shape of the picture, as in "3:4". */
  ratio: string;
  /** Of the finished picture, at most. */
  height?: number;
  label: string;
  savedLabel?: string;
}

/** One place for a picture: while it is made, as it was made, and as it was saved. */
export function TaskPicture({ flow, accountId, task, ratio, ...props }: TaskPictureProps) {
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const { status, imageUrl, archive } = task ?? {};
  const isGone = archive?.status === "removed" || archive?.status === "unavailable";
  if (status === "failed" || status === "cancelled") return null;
  if (status !== "completed") {
    const isMoving = !hasFailed && status !== "unconfirmed";
    return <MakingPicture ratio={ratio} height={360} isMoving={isMoving} />;
  }
  if (isGone) return <Text kind="note">{archive?.message}</Text>;
  return (
    <SavedImage
      accountId={accountId}
      file={archive?.file}
      ratio={ratio}
      height={props.height}
      original={imageUrl}
      label={archive?.file ? (props.savedLabel ?? props.label) : props.label}
      note={archive?.message || "原图片已生成，正在核对保存结果"}
      onError={() => flow.steps.setError(new Error("原图片链接暂时不可读，请核对原任务"))}
    />
  );
}
