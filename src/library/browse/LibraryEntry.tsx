import { Pressable, StyleSheet, Text, View } from "react-native";
import { desktop, mobile } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { bytes, type CloudFile } from "../cloudRecords";
import type { FileAction } from "./managementFlow";

interface LibraryEntryProps {
  file: CloudFile;
  /** What a tap on a file does, where it does something. */
  hint?: "点击选择" | "点击预览";
  disabled: boolean;
  canManage: boolean;
  isManaged: boolean;
  onPress(): void;
  onManage(): void;
  onAction(action: FileAction): void;
}

export function LibraryEntry(props: LibraryEntryProps) {
  const { file, disabled, canManage, isManaged, onPress, onManage, onAction } = props;
  const { icon, tone } = markOf(file);
  return (
    <View>
      <View style={styles.row}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={file.name}
          disabled={disabled}
          style={styles.main}
          onPress={onPress}
        >
          <View style={[styles.tile, { backgroundColor: tone.fill }]}>
            <UIIcon name={icon} size={22} color={tone.icon} />
          </View>
          <View style={styles.texts}>
            <Text numberOfLines={2} style={styles.name}>
              {file.name}
            </Text>
            <Text style={styles.detail}>{detailOf(props)}</Text>
          </View>
          {!canManage && <UIIcon name="arrow" size={16} color={mobile.faint} />}
        </Pressable>
        {canManage && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`管理${file.name}`}
            aria-expanded={isManaged}
            disabled={disabled}
            style={styles.manage}
            onPress={onManage}
          >
            <Text style={styles.manageTitle}>管理</Text>
          </Pressable>
        )}
      </View>
      {isManaged && <Actions file={file} disabled={disabled} onAction={onAction} />}
    </View>
  );
}

type ActionsProps = Pick<LibraryEntryProps, "file" | "disabled" | "onAction">;

function Actions({ file, disabled, onAction }: ActionsProps) {
  return (
    <View style={styles.actions}>
      {actionsOf(file).map(({ action, title }) => (
        <Pressable
          key={action}
          accessibilityRole="button"
          disabled={disabled}
          style={styles.action}
          onPress={() => onAction(action)}
        >
          <Text style={[styles.actionTitle, isGrave(action) && styles.grave]}>{title}</Text>
        </Pressable>
      ))}
    </View>
  );
}

function actionsOf({ status }: CloudFile): { action: FileAction; title: string }[] {
  if (status === "deleting") return [{ action: "delete", title: "核对删除" }];
  if (status === "trashed") {
    return [
      { action: "restore", title: "恢复" },
      { action: "delete", title: "永久删除" },
    ];
  }
  return [
    { action: "rename", title: "重命名" },
    { action: "move", title: "移动" },
    { action: "trash", title: "移入回收站" },
  ];
}

const isGrave = (action: FileAction) => action === "trash" || action === "delete";

function markOf({ kind, mime }: CloudFile) {
  if (kind === "folder") return { icon: "folder", tone: folderTone };
  if (mime.startsWith("video/")) return { icon: "video", tone: desktop.clip };
  if (mime.startsWith("audio/")) return { icon: "microphone", tone: desktop.batch };
  return { icon: "grid", tone: desktop.script };
}

const folderTone = { fill: "#fff6e6", icon: "#e8990c" };

function detailOf({ file, hint }: LibraryEntryProps): string {
  if (file.status === "deleting") return "云端删除待确认";
  if (file.kind === "folder") return "文件夹";
  return hint ? `${bytes(file.size)} · ${hint}` : bytes(file.size);
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  main: {
    flex: 1,
    minWidth: 0,
    minHeight: 68,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingVertical: 11,
  },
  tile: {
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
  },
  texts: { flex: 1, minWidth: 0, gap: 3 },
  name: { color: mobile.ink, fontSize: 15, lineHeight: 21 },
  detail: { color: mobile.muted, fontSize: 12 },
  manage: { minWidth: 48, minHeight: 48, alignItems: "flex-end", justifyContent: "center" },
  manageTitle: { color: mobile.primary, fontSize: 13 },
  actions: { flexDirection: "row", gap: 8, paddingBottom: 12, paddingLeft: 56 },
  action: {
    minHeight: 40,
    paddingHorizontal: 12,
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: mobile.page,
  },
  actionTitle: { color: mobile.body, fontSize: 13 },
  grave: { color: "#d8453e" },
});
