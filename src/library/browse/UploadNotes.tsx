import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { ProgressBar } from "@/ui/ProgressBar";
import { Text } from "@/ui/Text";
import type { UploadFlow } from "../upload/uploadFlow";

/** What the upload that runs is doing, or how the last one ended. */
export function UploadNotes({ uploads }: { uploads: UploadFlow }) {
  const { uploading, progress, status, error, notice } = useStore(uploads.store);
  if (uploading) return <Progress uploads={uploads} />;
  if (progress === 1 && status !== "") {
    return <Passing text={`${status}，素材已保存到当前团队云空间。`} onRead={uploads.clearNotes} />;
  }
  return (
    <>
      <Notice text={error} />
      <Notice kind="info" text={notice} />
    </>
  );
}

function Progress({ uploads }: { uploads: UploadFlow }) {
  const { status, current, progress, canStop } = useStore(uploads.store);
  return (
    <View style={styles.row}>
      <View style={styles.progress}>
        {current && (
          <Text kind="small" tone="ink" numberOfLines={1}>
            {current.name}
          </Text>
        )}
        <Text kind="note" accessibilityLiveRegion="polite">
          {status || "正在准备…"}
        </Text>
        {progress > 0 && (
          <>
            <ProgressBar share={progress} />
            <Text kind="note">{Math.floor(progress * 100)}% · 等待服务端确认</Text>
          </>
        )}
      </View>
      {canStop && <Button title="停止传输" onPress={uploads.stop} />}
    </View>
  );
}

/** Good news needs no answer, so it goes by itself. */
function Passing({ text, onRead }: { text: string; onRead(): void }) {
  useEffect(() => {
    const timer = setTimeout(onRead, 6000);
    return () => clearTimeout(timer);
  }, [onRead]);
  return (
    <Text kind="small" accessibilityLiveRegion="polite">
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  progress: { flex: 1, gap: 6 },
});
