import { useEffect, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { UIIcon } from "@/ui/UIIcon";
import type { CloudFile } from "./cloudRecords";
import { type MediaLook, mediaLook } from "./media/mediaLook";
import { createSaveFlow } from "./media/saveFlow";

interface MediaSaveActionsProps {
  accountId: string;
  file: CloudFile;
  /** For dark sheets. */
  dark?: boolean;
}

/** What a phone's photo library takes. */
const photoTypes = ["video/mp4", "video/quicktime", "image/jpeg", "image/png"];

export function MediaSaveActions(props: MediaSaveActionsProps) {
  return <SaveActions key={props.file.id} {...props} />;
}

function SaveActions({ accountId, file, dark = false }: MediaSaveActionsProps) {
  const [flow] = useState(() => createSaveFlow(accountId));
  useEffect(() => flow.open(), [flow]);
  const { busy, progress, notice, error } = useStore(flow.store);
  const look = mediaLook(dark);
  return (
    <View style={styles.column}>
      <View style={styles.row}>
        {photoTypes.includes(file.mime) && (
          <SaveButton
            title="保存到相册"
            icon="download"
            look={look}
            disabled={busy}
            onPress={() => flow.save(file, "photos")}
          />
        )}
        <SaveButton
          title="导出到文件或分享"
          icon="external"
          look={look}
          disabled={busy}
          onPress={() => flow.save(file, "share")}
        />
      </View>
      <View style={styles.notes}>
        {busy && (
          <Text style={[styles.note, { color: look.muted }]}>
            正在下载与保存 {Math.floor(progress * 100)}%
          </Text>
        )}
        {notice !== "" && <Text style={[styles.note, { color: look.ink }]}>{notice}</Text>}
        {error !== "" && (
          <Text accessibilityRole="alert" style={[styles.note, { color: look.error }]}>
            {error}
          </Text>
        )}
      </View>
    </View>
  );
}

interface SaveButtonProps {
  title: string;
  icon: string;
  look: MediaLook;
  disabled: boolean;
  onPress(): void;
}

function SaveButton({ title, icon, look, disabled, onPress }: SaveButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      disabled={disabled}
      style={[styles.button, { backgroundColor: look.control }, disabled && styles.disabled]}
      onPress={onPress}
    >
      <UIIcon name={icon} size={16} color={look.ink} />
      <Text style={[styles.title, { color: look.ink }]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  row: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  button: {
    flexGrow: 1,
    minHeight: 44,
    paddingHorizontal: 14,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    borderRadius: 10,
  },
  disabled: { opacity: 0.45 },
  title: { fontSize: 13, fontWeight: "500" },
  /** Its line is always there: the buttons don't move away under the finger. */
  notes: { minHeight: 18 },
  note: { fontSize: 12, lineHeight: 18 },
});
