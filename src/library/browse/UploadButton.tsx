import { StyleSheet } from "react-native";
import { useStore } from "zustand";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { UploadFlow } from "../upload/uploadFlow";
import { currentFolderId, type LibraryFlow } from "./libraryFlow";

interface UploadButtonProps {
  flow: LibraryFlow;
  uploads: UploadFlow;
  disabled: boolean;
  onUpload(folderId: number): void;
}

export function UploadButton({ flow, uploads, disabled, onUpload }: UploadButtonProps) {
  const isOfNoUse = useStore(
    flow.store,
    ({ search, summary }) => search.isTrash || summary?.canEdit === false,
  );
  const canUpload = useStore(flow.store, ({ summary }) => summary?.canUpload === true);
  const folderId = useStore(flow.store, currentFolderId);
  const isReady = useStore(uploads.receipts, (state) => state.isReady);
  const { primary, onPrimary } = useTheme();
  if (isOfNoUse) return null;
  return (
    <Touch
      label="上传素材"
      disabled={disabled || !canUpload || !isReady || folderId === undefined}
      style={[styles.button, { backgroundColor: primary, boxShadow: `0 6px 16px ${primary}52` }]}
      onPress={() => folderId !== undefined && onUpload(folderId)}
    >
      <UIIcon name="plus" size={26} color={onPrimary} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 56,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 28,
  },
});
