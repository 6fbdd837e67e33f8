import type { ReactNode } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { createPptDownload, type PptDownloadOptions } from "./pptDownload";

interface PptDownloadButtonProps extends PptDownloadOptions {
  /** Another button beside it. */
  children?: ReactNode;
}

/** Hands over the presentation of a finished outline. */
export function PptDownloadButton({ children, ...options }: PptDownloadButtonProps) {
  const flow = useFlow(() => createPptDownload(options));
  const { busy, notice, error } = useStore(flow.store);
  return (
    <View style={{ gap: 8 }}>
      <ButtonRow>
        <Button
          kind="main"
          icon="download"
          title={busy ? "下载中…" : "下载PPT"}
          label="下载PPT"
          disabled={busy}
          isAtWork={busy}
          onPress={flow.download}
        />
        {children}
      </ButtonRow>
      {notice !== "" && <Text kind="note">{notice}</Text>}
      <Notice text={error} />
    </View>
  );
}
