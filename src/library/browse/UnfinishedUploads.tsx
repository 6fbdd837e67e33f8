import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { bytes } from "../bytes";
import type { UploadFlow } from "../upload/uploadFlow";
import type { UploadReceipt } from "../upload/uploadReceipt";
import { UploadNotes } from "./UploadNotes";

/** The uploads that were begun and never seen through; what runs now is none of them. */
export function useUnfinished({ store, receipts }: UploadFlow): UploadReceipt[] {
  const current = useStore(store, (state) => state.current?.requestId);
  const all = useStore(receipts, (state) => state.receipts);
  return all.filter(({ requestId }) => requestId !== current);
}

export interface UploadsProps {
  uploads: UploadFlow;
  /** Takes what an upload that went on has brought. */
  follow(upload: Promise<number | undefined>): void;
  /** Shows what turned out to have arrived. */
  check(upload: Promise<number | undefined>): void;
}

export function UnfinishedUploads({ uploads, follow, check }: UploadsProps) {
  const unfinished = useUnfinished(uploads);
  const disabled = useStore(uploads.store, (state) => state.uploading);
  const { raised } = useTheme();
  return (
    <ScrollView contentContainerStyle={styles.column}>
      <Text kind="title">未确认的上传</Text>
      <UploadNotes uploads={uploads} />
      {unfinished.map((receipt) => (
        <View key={receipt.requestId} style={[styles.card, { backgroundColor: raised }]}>
          <Text kind="small" tone="ink" numberOfLines={2}>
            {receipt.name}
          </Text>
          <Text kind="note">上传结果待确认 · {bytes(receipt.size)}</Text>
          <View style={styles.buttons}>
            <Button
              title="核对上传结果"
              disabled={disabled}
              onPress={() => check(uploads.reconcile(receipt))}
            />
            {receipt.cacheLeaseId !== undefined && (
              <Button
                title="继续原上传"
                disabled={disabled}
                onPress={() => follow(uploads.resumeUpload(receipt))}
              />
            )}
            <Button
              title="选择原文件重试"
              disabled={disabled}
              onPress={() => follow(uploads.resumeUpload(receipt, true))}
            />
          </View>
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16 },
  card: { gap: 6, padding: 14, borderRadius: radii.card },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8, marginTop: 6 },
});
