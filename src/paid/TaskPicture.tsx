import { StyleSheet } from "react-native";
import type { CloudFile } from "@/library/cloudRecords";
import { Picture } from "@/platform/Picture";
import { MakingPicture } from "./MakingPicture";
import { PictureFrame } from "./PictureFrame";
import { SavedImage } from "./SavedImage";
import type { TaskState } from "./taskStates";

/** A task of a picture tool, as far as its picture shows it. */
export interface PictureTask extends Omit<TaskState, "archive"> {
  /** Of the finished picture. */
  imageUrl: string | null;
  archive?: NonNullable<TaskState["archive"]> & { file?: CloudFile };
}

interface TaskPictureProps {
  accountId: string;
  /** None before the service was heard. */
  task?: PictureTask;
  /** Nobody knows at the moment whether it is still being made. */
  hasFailed: boolean;
  /** The shape of the picture, as in "3:4". */
  ratio: string;
  label: string;
  savedLabel?: string;
  /** The finished picture can't be read, and is not in the library yet. */
  onError?(): void;
}

/** The same as of the saved picture, so that nothing moves when it comes. */
const height = 360;

/** One place for a picture: while it is made, as it was made, and as it was saved. */
export function TaskPicture({ accountId, task, hasFailed, ratio, ...props }: TaskPictureProps) {
  const { status, imageUrl, archive } = task ?? {};
  const isGone = archive?.status === "removed" || archive?.status === "unavailable";
  if (archive?.file) {
    return (
      <SavedImage
        key={archive.file.id}
        accountId={accountId}
        file={archive.file}
        ratio={ratio}
        original={imageUrl}
        label={props.savedLabel ?? props.label}
      />
    );
  }
  if (isGone || status === "failed" || status === "cancelled") return null;
  if (!imageUrl) {
    const isMoving = !hasFailed && status !== "unconfirmed" && !archive?.canRetry;
    return <MakingPicture ratio={ratio} height={height} isMoving={isMoving} />;
  }
  return (
    <PictureFrame ratio={ratio} height={height}>
      <Picture
        address={imageUrl}
        label={props.label}
        fit="contain"
        style={styles.picture}
        onError={props.onError}
      />
    </PictureFrame>
  );
}

const styles = StyleSheet.create({ picture: { width: "100%", height: "100%" } });
