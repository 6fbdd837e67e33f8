/*
 * Edits the description of one character or scene in a sheet. The text is a local copy that
 * reaches the flow on saving; cancelling drops it.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import type { NovelPipeline } from "../novelPipeline";
import type { PictureKind } from "../pipelineWorkflow";

export interface EditedItem {
  kind: PictureKind;
  id: number;
  description: string;
}

interface DescriptionEditorProps {
  flow: NovelPipeline;
  /** None closes the sheet. */
  item?: EditedItem;
  onClose(): void;
}

/** Corrects what a picture is to show. */
export const DescriptionEditor = ({ flow, item, onClose }: DescriptionEditorProps) => (
  <Sheet name={item && `${item.kind} ${item.id}`} closeLabel="关闭描述编辑" onClose={onClose}>
    {item && <Editor key={item.id} flow={flow} item={item} onClose={onClose} />}
  </Sheet>
);

/**
 * Required makes item certain, as the sheet renders this part only when there is one. The text is
 * seeded from it once; the key on item.id gives another item a fresh copy, while a changed
 * description of the same item doesn't overwrite what is being typed.
 */
function Editor({ flow, item, onClose }: Required<DescriptionEditorProps>) {
  const [text, setText] = useState(item.description);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  const save = async () => {
    // Closes only on a truthy result, so after a refusal the sheet stays open with the typed text
    // and the error.
    if (await flow.editDescription(item.kind, item.id, text)) onClose();
  };
  return (
    <View style={styles.column}>
      <Text kind="section">{item.kind === "character" ? "角色绘画描述" : "分镜画面描述"}</Text>
      <Field
        label="故事绘画描述"
        multiline
        isCounted
        maxLength={600}
        editable={!isWaiting}
        value={text}
        onChangeText={setText}
      />
      <Notice text={error} />
      <Button kind="main" title="保存绘画描述" disabled={isWaiting} onPress={save} />
      <Button kind="link" title="取消描述修改" disabled={isWaiting} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16, paddingTop: 20, paddingBottom: 8 },
});
