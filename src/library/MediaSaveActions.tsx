import { use, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { CloudFile } from "./cloudRecords";
import { MayDownload } from "./MayDownload";
import { createSaveFlow, type SaveTarget } from "./media/saveFlow";

interface MediaSaveActionsProps {
  accountId: string;
  /** None yet: the buttons wait in their place. */
  file?: CloudFile;
}

/** What a phone's photo library takes. */
const photoTypes = ["video/mp4", "video/quicktime", "image/jpeg", "image/png"];

export function MediaSaveActions(props: MediaSaveActionsProps) {
  const mayDownload = use(MayDownload);
  if (!mayDownload) return <Text kind="note">当前成员没有素材下载权限，请联系团队管理员</Text>;
  return <SaveActions key={props.file?.id} {...props} />;
}

function SaveActions({ accountId, file }: MediaSaveActionsProps) {
  const [flow] = useState(() => createSaveFlow(accountId));
  useEffect(() => flow.open(), [flow]);
  const { busy, progress, notice, error } = useStore(flow.store);
  const save = (target: SaveTarget) => ({
    disabled: busy || !file,
    onPress: () => file && flow.save(file, target),
  });
  return (
    <View style={styles.column}>
      <View style={styles.row}>
        {(!file || photoTypes.includes(file.mime)) && (
          <View style={styles.cell}>
            <Button icon="download" title="保存到相册" {...save("photos")} />
          </View>
        )}
        <View style={styles.cell}>
          <Button icon="external" title="导出到文件或分享" {...save("share")} />
        </View>
      </View>
      <View style={styles.notes}>
        {busy && <Text kind="note">正在下载与保存 {Math.floor(progress * 100)}%</Text>}
        {notice !== "" && (
          <Text kind="note" tone="ink">
            {notice}
          </Text>
        )}
        {error !== "" && (
          <Text kind="note" tone="error" accessibilityRole="alert">
            {error}
          </Text>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  row: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  cell: { flexGrow: 1 },
  /** Its line is always there: the buttons don't move away under the finger. */
  notes: { minHeight: 18 },
});
