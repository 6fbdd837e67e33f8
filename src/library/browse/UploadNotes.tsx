import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { mobile } from "@/ui/palettes";
import { bytes, type UploadReceipt } from "../cloudRecords";
import type { UploadFlow } from "../upload/uploadFlow";

const running = ["正在上传", "正在继续原上传"];
const done = ["上传完成", "已确认上传完成", "已确认原上传完成"];

/** What the upload that runs is doing, or how the last one ended. */
export function UploadProgress({ uploads }: { uploads: UploadFlow }) {
  const { uploading, status, progress, canStop } = useStore(uploads.store);
  if (!uploading) {
    return done.includes(status) ? (
      <Text accessibilityLiveRegion="polite" style={styles.done}>
        {status}，素材已保存到当前团队云空间。
      </Text>
    ) : null;
  }
  const percent = Math.floor(progress * 100);
  return (
    <View style={styles.card}>
      <Text style={styles.name}>{status || "正在准备…"}</Text>
      {running.some((begin) => status.startsWith(begin)) && (
        <>
          <View style={styles.track}>
            <View style={[styles.sent, { width: `${percent}%` }]} />
          </View>
          <Text style={styles.note}>{percent}% · 等待服务端确认</Text>
        </>
      )}
      {canStop && (
        <View style={styles.buttons}>
          <ReceiptButton title="停止传输" disabled={false} onPress={uploads.stop} />
        </View>
      )}
    </View>
  );
}

interface ReceiptCardProps {
  receipt: UploadReceipt;
  disabled: boolean;
  onCheck(): void;
  onContinue(): void;
  onPickAgain(): void;
}

/** An upload that was begun and never seen through. */
export function ReceiptCard(props: ReceiptCardProps) {
  const { receipt, disabled, onCheck, onContinue, onPickAgain } = props;
  return (
    <View style={styles.card}>
      <Text numberOfLines={2} style={styles.name}>
        {receipt.name}
      </Text>
      <Text style={styles.note}>上传结果待确认 · {bytes(receipt.size)}</Text>
      <View style={styles.buttons}>
        <ReceiptButton title="核对上传结果" disabled={disabled} onPress={onCheck} />
        {receipt.cacheLeaseId !== undefined && (
          <ReceiptButton title="继续原上传" disabled={disabled} onPress={onContinue} />
        )}
        <ReceiptButton title="选择原文件重试" disabled={disabled} onPress={onPickAgain} />
      </View>
    </View>
  );
}

interface ReceiptButtonProps {
  title: string;
  disabled: boolean;
  onPress(): void;
}

function ReceiptButton({ title, disabled, onPress }: ReceiptButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      style={[styles.button, disabled && styles.disabled]}
      onPress={onPress}
    >
      <Text style={styles.buttonTitle}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  done: { color: "#23804f", fontSize: 13, lineHeight: 20 },
  card: {
    gap: 6,
    padding: 14,
    borderRadius: mobile.cardRadius,
    backgroundColor: mobile.surface,
  },
  name: { color: mobile.ink, fontSize: 14, lineHeight: 20 },
  note: { color: mobile.muted, fontSize: 12, lineHeight: 18 },
  track: { height: 4, overflow: "hidden", borderRadius: 2, backgroundColor: mobile.line },
  sent: { height: 4, borderRadius: 2, backgroundColor: mobile.primary },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8, marginTop: 6 },
  button: {
    minHeight: 40,
    paddingHorizontal: 12,
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: mobile.page,
  },
  disabled: { opacity: 0.45 },
  buttonTitle: { color: mobile.primary, fontSize: 13 },
});
