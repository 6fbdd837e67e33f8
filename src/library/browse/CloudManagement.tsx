import type { ReactNode } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { useStore } from "zustand";
import { desktop } from "@/ui/palettes";
import { useFlow } from "@/ui/useFlow";
import { MoveTargets } from "./MoveTargets";
import {
  createManagementFlow,
  type LibraryEdit,
  type ManagementFlow,
  type ManagementInputs,
} from "./managementFlow";

const editTitles: Record<LibraryEdit["action"], string> = {
  create: "新建文件夹",
  rename: "重命名",
  move: "移动素材",
  trash: "移入回收站",
  restore: "恢复素材",
  delete: "永久删除",
};

/** Another action needs another key. */
export function CloudManagement(props: ManagementInputs) {
  const { edit, onClose } = props;
  const flow = useFlow(() => createManagementFlow(props));
  const { busy, error } = useStore(flow.steps.state);
  return (
    <View style={styles.panel}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          {editTitles[edit.action]}
        </Text>
        {busy && <ActivityIndicator size="small" color={desktop.primary} />}
      </View>
      {edit.action !== "create" && (
        // Whoever deletes has to type the name, so it must be there whole.
        <Text selectable numberOfLines={edit.action === "delete" ? 0 : 2} style={styles.item}>
          {edit.file.name}
        </Text>
      )}
      {error !== "" && (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      )}
      <EditForm flow={flow} edit={edit} busy={busy} />
      <View style={styles.buttons}>
        <PanelButton title="取消" disabled={busy} onPress={onClose} />
        <SubmitButton flow={flow} edit={edit} busy={busy} />
      </View>
    </View>
  );
}

interface EditProps {
  flow: ManagementFlow;
  edit: LibraryEdit;
  busy: boolean;
}

function EditForm({ flow, edit, busy }: EditProps) {
  if (edit.action === "create") return <NameField flow={flow} busy={busy} label="文件夹名称" />;
  if (edit.action === "rename") {
    return (
      <>
        <NameField flow={flow} busy={busy} label="素材新名称" />
        {edit.file.kind === "file" && <Note>保留原文件格式，重命名不改变文件类型。</Note>}
      </>
    );
  }
  if (edit.action === "move") return <MoveTargets flow={flow} busy={busy} />;
  if (edit.action === "delete") return <DeleteConfirmation flow={flow} busy={busy} />;
  return (
    <Note>
      {edit.action === "trash"
        ? "移入回收站后无法预览或使用，仍占用团队容量。文件夹内的素材会一并移入，可在回收站恢复。"
        : "恢复到原文件夹。若原文件夹也在回收站，请先恢复上级文件夹。"}
    </Note>
  );
}

function NameField({ flow, busy, label }: { flow: ManagementFlow; busy: boolean; label: string }) {
  const { name, ready, pending } = useStore(flow.store);
  const isEditable = !busy && ready && !pending;
  return (
    <>
      <TextInput
        accessibilityLabel={label}
        value={name}
        maxLength={160}
        editable={isEditable}
        placeholder={label}
        placeholderTextColor={desktop.muted}
        style={[styles.input, !isEditable && styles.locked]}
        onChangeText={flow.setName}
        onSubmitEditing={flow.submit}
      />
      {pending && <Note>正在核对上次创建请求。原回执：{pending.requestId}</Note>}
    </>
  );
}

function DeleteConfirmation({ flow, busy }: { flow: ManagementFlow; busy: boolean }) {
  const confirmation = useStore(flow.store, (state) => state.confirmation);
  return (
    <>
      <Text style={[styles.note, styles.warning]}>
        永久删除后无法恢复。云端确认删除后才会释放容量。请输入完整名称确认：
      </Text>
      <TextInput
        accessibilityLabel="永久删除确认名称"
        value={confirmation}
        editable={!busy}
        autoCapitalize="none"
        autoCorrect={false}
        style={styles.input}
        onChangeText={flow.setConfirmation}
      />
    </>
  );
}

function SubmitButton({ flow, edit, busy }: EditProps) {
  const { ready, pending, confirmation } = useStore(flow.store);
  const isConfirmed = edit.action !== "delete" || confirmation === edit.file.name;
  const isDanger = edit.action === "trash" || edit.action === "delete";
  return (
    <PanelButton
      title={pending ? "核对原创建结果" : editTitles[edit.action]}
      colour={isDanger ? danger : desktop.primary}
      disabled={busy || !ready || !isConfirmed}
      onPress={flow.submit}
    />
  );
}

interface PanelButtonProps {
  title: string;
  /** Of a filled button. */
  colour?: string;
  disabled: boolean;
  onPress(): void;
}

function PanelButton({ title, colour, disabled, onPress }: PanelButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      style={[
        styles.button,
        colour !== undefined && { borderColor: colour, backgroundColor: colour },
        disabled && styles.disabled,
      ]}
      onPress={onPress}
    >
      <Text style={[styles.buttonTitle, colour !== undefined && styles.onColour]}>{title}</Text>
    </Pressable>
  );
}

const Note = ({ children }: { children: ReactNode }) => <Text style={styles.note}>{children}</Text>;

const danger = "#d8453e";

const styles = StyleSheet.create({
  panel: { gap: 14 },
  heading: { minHeight: 24, flexDirection: "row", alignItems: "center", gap: 10 },
  title: { color: desktop.ink, fontSize: desktop.sectionSize, fontWeight: "600" },
  item: { color: desktop.secondary, fontSize: desktop.bodySize, lineHeight: 20 },
  error: { color: danger, fontSize: 13, lineHeight: 20 },
  note: { color: desktop.muted, fontSize: desktop.captionSize, lineHeight: 18 },
  warning: { color: danger },
  input: {
    minHeight: 46,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: desktop.edge,
    borderRadius: desktop.controlRadius,
    color: desktop.ink,
    fontSize: 15,
  },
  locked: { color: desktop.muted, backgroundColor: desktop.canvas },
  buttons: { flexDirection: "row", gap: 12, marginTop: 4 },
  button: {
    flex: 1,
    minHeight: 46,
    paddingHorizontal: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderColor: desktop.edge,
    borderRadius: desktop.controlRadius,
  },
  disabled: { opacity: 0.45 },
  buttonTitle: { color: desktop.secondary, fontSize: 15, fontWeight: "500" },
  onColour: { color: "#ffffff" },
});
