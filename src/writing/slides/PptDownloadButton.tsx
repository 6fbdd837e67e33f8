import { View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { createPptDownload, type PptDownloadOptions } from "./pptDownload";

/** Hands over the presentation of a finished outline. */
export function PptDownloadButton(options: PptDownloadOptions) {
  const flow = useFlow(() => createPptDownload(options));
  const { busy, notice, error } = useStore(flow.store);
  return (
    <View style={{ gap: 8 }}>
      <Button
        kind="main"
        icon="download"
        title={busy ? "下载中…" : "下载PPT"}
        label="下载PPT"
        disabled={busy}
        isAtWork={busy}
        onPress={flow.download}
      />
      {notice !== "" && <Text kind="note">{notice}</Text>}
      <Notice text={error} />
    </View>
  );
}
