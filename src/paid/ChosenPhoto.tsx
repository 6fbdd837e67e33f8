import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { Picture } from "@/platform/Picture";
import { useTheme } from "@/ui/theme";
import type { PhotoInput } from "./photoInput";
import { useDeleted } from "./useDeleted";

interface ChosenPhotoProps {
  flow: { photo: PhotoInput; accountId: string };
  /** The one in the form. */
  file?: CloudFile;
  label: string;
  fit?: "contain" | "cover";
  /** Where there is no photo, and where the one in the form can't be read any more. */
  empty: ReactNode;
  gone?: ReactNode;
}

/** The photo that a tool works with, on its way and arrived. Taps go to what it lies in. */
export function ChosenPhoto(props: ChosenPhotoProps) {
  const { flow, file, label, fit = "cover", empty, gone = empty } = props;
  const { picked, copy } = useStore(flow.photo.store);
  const isDeleted = useDeleted(flow.photo, flow.accountId, file);
  const { surface } = useTheme();
  const own = { label, fit, style: StyleSheet.absoluteFill };
  if (picked) return <Picture address={picked.uri} {...own} />;
  if (!file) return empty;
  const missing = <View style={[styles.gone, { backgroundColor: surface }]}>{gone}</View>;
  if (isDeleted) return <View style={styles.place}>{missing}</View>;
  return (
    <View style={styles.place}>
      {copy?.fileId === file.id && <Picture address={copy.address} {...own} label={undefined} />}
      <CloudImagePreview
        showsWaiting={copy?.fileId !== file.id}
        accountId={flow.accountId}
        teamId={file.workspaceId}
        fileId={file.id}
        file={file}
        label={label}
        fit={fit}
        whenGone={missing}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  gone: { flex: 1, alignItems: "center", justifyContent: "center", gap: 10 },
});
