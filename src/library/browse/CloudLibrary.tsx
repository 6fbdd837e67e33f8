import { useEffect, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { Floating } from "@/ui/Floating";
import { mobile } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { MediaPreview } from "../MediaPreview";
import { createUploadFlow, type UploadFlow } from "../upload/uploadFlow";
import { type Holder, librarySource } from "../upload/uploadSource";
import { CloudManagement } from "./CloudManagement";
import { LibraryHeading } from "./LibraryHeading";
import { LibraryListing } from "./LibraryListing";
import { LibrarySheet } from "./LibrarySheet";
import { LibrarySpace } from "./LibrarySpace";
import { LibraryTrail } from "./LibraryTrail";
import {
  createLibraryFlow,
  currentFolderId,
  isLibraryBusy,
  type LibraryFlow,
  type Selection,
} from "./libraryFlow";
import { ReceiptCard, UploadProgress } from "./UploadNotes";

type CloudLibraryProps = Holder & Selection;

/** Browsing a team's files, or choosing one of them for a tool. */
export function CloudLibrary(props: CloudLibraryProps) {
  const { flow, uploads } = useLibrary(props);
  const uploading = useStore(uploads.store, (state) => state.uploading);
  const isBusy = useStore(flow.store, isLibraryBusy);
  const receipts = useStore(uploads.receipts, (state) => state.receipts);
  const disabled = uploading || isBusy;

  /** Shows what an upload has brought into the library, or gives it to who waits for a file. */
  async function follow(upload: Promise<number | undefined>) {
    const fileId = await upload;
    if (fileId !== undefined) await flow.takeUploaded(fileId, props);
  }

  async function check(upload: Promise<number | undefined>) {
    if ((await upload) !== undefined) await flow.reload();
  }

  return (
    <View style={styles.page}>
      <LibraryHeading
        flow={flow}
        disabled={disabled}
        isSelection={props.onSelect !== undefined}
        voiceSample={props.voiceSample === true}
      />
      <LibrarySpace flow={flow} />
      <UploadProgress uploads={uploads} />
      <Errors flow={flow} uploads={uploads} />
      {receipts.map((receipt) => (
        <ReceiptCard
          key={receipt.requestId}
          receipt={receipt}
          disabled={disabled}
          onCheck={() => check(uploads.reconcile(receipt))}
          onContinue={() => follow(uploads.resumeUpload(receipt))}
          onPickAgain={() => follow(uploads.resumeUpload(receipt, true))}
        />
      ))}
      <LibraryTrail flow={flow} disabled={disabled} />
      <Edit flow={flow} holder={props} />
      <Preview flow={flow} accountId={props.accountId} />
      <LibraryListing flow={flow} selection={props} disabled={disabled} />
      {props.voiceSample && (
        <Text style={styles.note}>选择或上传10–60秒清晰人声，音频/视频源文件最多50 MB。</Text>
      )}
      <UploadButton
        flow={flow}
        uploads={uploads}
        disabled={disabled}
        onUpload={(folderId) => follow(uploads.upload(folderId))}
      />
    </View>
  );
}

function useLibrary(props: CloudLibraryProps) {
  const { accountId, teamId } = props;
  const [flow] = useState(() => createLibraryFlow(accountId, teamId));
  const [uploads] = useState(() => createUploadFlow(props, librarySource(props, props)));
  useEffect(() => {
    flow.open();
    uploads.open();
    // Whoever goes on browsing has read how the last upload ended. After a good end the folder is read
    // anyway, so only another folder clears that note.
    const stopClearing = flow.store.subscribe(({ loading, trail }, before) => {
      const { status } = uploads.store.getState();
      const hasFailed = status === "上传未确认";
      const isRead = hasFailed ? loading && !before.loading : trail !== before.trail;
      if (status !== "" && isRead) uploads.clearNotes();
    });
    return () => {
      stopClearing();
      flow.close();
      uploads.close();
    };
  }, [flow, uploads]);
  return { flow, uploads };
}

interface PartProps {
  flow: LibraryFlow;
  uploads: UploadFlow;
}

function Errors({ flow, uploads }: PartProps) {
  const uploadError = useStore(uploads.store, (state) => state.error);
  const error = useStore(flow.store, (state) => state.error);
  const isEmpty = useStore(flow.store, (state) => state.items.length === 0);
  return (
    <>
      {uploadError !== "" && <ErrorText text={uploadError} />}
      {error !== "" && (
        <View style={isEmpty && styles.failure}>
          <ErrorText text={error} />
          {isEmpty && (
            <Pressable accessibilityRole="button" style={styles.again} onPress={flow.refresh}>
              <Text style={styles.againTitle}>刷新列表</Text>
            </Pressable>
          )}
        </View>
      )}
    </>
  );
}

const ErrorText = ({ text }: { text: string }) => (
  <Text accessibilityRole="alert" style={styles.error}>
    {text}
  </Text>
);

function Edit({ flow, holder }: { flow: LibraryFlow; holder: Holder }) {
  const edit = useStore(flow.store, (state) => state.edit);
  const isEditBusy = useStore(flow.store, (state) => state.isEditBusy);
  const rootId = useStore(flow.store, (state) => state.summary?.root.id);
  const folderId = useStore(flow.store, currentFolderId);
  if (!edit || rootId === undefined || folderId === undefined) return null;
  const close = () => {
    if (!isEditBusy) flow.closeEdit();
  };
  return (
    <LibrarySheet onClose={close}>
      <CloudManagement
        accountId={holder.accountId}
        teamId={holder.teamId}
        rootId={rootId}
        parentId={folderId}
        edit={edit}
        onClose={flow.closeEdit}
        onChanged={flow.onEdited}
        onBusy={flow.setEditBusy}
      />
    </LibrarySheet>
  );
}

function Preview({ flow, accountId }: { flow: LibraryFlow; accountId: string }) {
  const preview = useStore(flow.store, (state) => state.preview);
  if (!preview) return null;
  const { file, url } = preview;
  return (
    <LibrarySheet shadeLabel="返回素材列表" onClose={flow.closePreview}>
      <MediaPreview accountId={accountId} file={file} url={url} onClose={flow.closePreview} />
    </LibrarySheet>
  );
}

interface UploadButtonProps extends PartProps {
  disabled: boolean;
  onUpload(folderId: number): void;
}

function UploadButton({ flow, uploads, disabled, onUpload }: UploadButtonProps) {
  const isHidden = useStore(flow.store, ({ isTrash, edit, preview }) =>
    Boolean(isTrash || edit || preview),
  );
  const canUpload = useStore(flow.store, ({ summary }) => summary?.canUpload === true);
  const folderId = useStore(flow.store, currentFolderId);
  const isReady = useStore(uploads.receipts, (state) => state.isReady);
  if (isHidden) return null;
  const isOff = disabled || !canUpload || !isReady || folderId === undefined;
  return (
    <Floating>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="上传素材"
        disabled={isOff}
        style={[styles.upload, isOff && styles.faded]}
        onPress={() => folderId !== undefined && onUpload(folderId)}
      >
        <UIIcon name="plus" size={26} color="#ffffff" />
      </Pressable>
    </Floating>
  );
}

const styles = StyleSheet.create({
  page: { gap: 12 },
  failure: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: mobile.cardRadius,
    backgroundColor: mobile.surface,
  },
  error: { flexShrink: 1, color: "#d8453e", fontSize: 13, lineHeight: 20 },
  again: { minHeight: 44, justifyContent: "center" },
  againTitle: { color: mobile.primary, fontSize: 13 },
  note: { color: mobile.muted, fontSize: 12, lineHeight: 18 },
  upload: {
    width: 56,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 28,
    backgroundColor: mobile.primary,
    boxShadow: "0 6px 16px rgba(40, 98, 255, 0.32)",
  },
  faded: { backgroundColor: "#a9bfff", boxShadow: "none" },
});
