import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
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
      <Text kind="title">{editTitles[edit.action]}</Text>
      {edit.action !== "create" && (
        // Whoever deletes has to type the name, so it must be there whole.
        <Text selectable numberOfLines={edit.action === "delete" ? 0 : 2}>
          {edit.file.name}
        </Text>
      )}
      <Notice text={error} />
      <EditForm flow={flow} edit={edit} busy={busy} />
      <ButtonRow>
        <Button title="取消" disabled={busy} onPress={onClose} />
        <SubmitButton flow={flow} edit={edit} busy={busy} />
      </ButtonRow>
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
        {edit.file.kind === "file" && (
          <Text kind="note">保留原文件格式，重命名不改变文件类型。</Text>
        )}
      </>
    );
  }
  if (edit.action === "move") return <MoveTargets flow={flow} busy={busy} />;
  if (edit.action === "delete") return <DeleteConfirmation flow={flow} busy={busy} />;
  return (
    <Text kind="note">
      {edit.action === "trash"
        ? "移入回收站后无法预览或使用，仍占用团队容量。文件夹内的素材会一并移入，可在回收站恢复。"
        : "恢复到原文件夹。若原文件夹也在回收站，请先恢复上级文件夹。"}
    </Text>
  );
}

function NameField({ flow, busy, label }: { flow: ManagementFlow; busy: boolean; label: string }) {
  const { name, ready, pending } = useStore(flow.store);
  return (
    <>
      <Field
        label={label}
        placeholder={label}
        value={name}
        maxLength={160}
        editable={!busy && ready && !pending}
        onChangeText={flow.setName}
        onSubmitEditing={flow.submit}
      />
      {pending && <Text kind="note">正在核对上次创建请求。原回执：{pending.requestId}</Text>}
    </>
  );
}

function DeleteConfirmation({ flow, busy }: { flow: ManagementFlow; busy: boolean }) {
  const confirmation = useStore(flow.store, (state) => state.confirmation);
  return (
    <>
      <Text kind="note" tone="error">
        永久删除后无法恢复。云端确认删除后才会释放容量。请输入完整名称确认：
      </Text>
      <Field
        label="永久删除确认名称"
        value={confirmation}
        editable={!busy}
        autoCapitalize="none"
        autoCorrect={false}
        onChangeText={flow.setConfirmation}
      />
    </>
  );
}

function SubmitButton({ flow, edit, busy }: EditProps) {
  const { ready, pending, confirmation } = useStore(flow.store);
  const isConfirmed = edit.action !== "delete" || confirmation === edit.file.name;
  const isGrave = edit.action === "trash" || edit.action === "delete";
  return (
    <Button
      kind={isGrave ? "grave" : "main"}
      title={pending ? "核对原创建结果" : editTitles[edit.action]}
      disabled={busy || !ready || !isConfirmed}
      isAtWork={busy}
      onPress={flow.submit}
    />
  );
}

const styles = StyleSheet.create({ panel: { flexShrink: 1, gap: 14, padding: 16 } });
