import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Picture } from "@/platform/Picture";
import { Popup } from "@/ui/overlays/Popup";
import { PromptField } from "@/ui/PromptField";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { instructionPlaceholder } from "./assistantCatalog";
import { instructionType } from "./assistantPreferences";
import { NoticeLine } from "./NoticeLine";
import type { AssistantParts } from "./useAssistantPreferences";

export function InstructionEditor(parts: AssistantParts) {
  const { page } = parts;
  const isOpen = useStore(page.store, (state) => state.isEditorOpen);
  return (
    <Popup
      place="foot"
      visible={isOpen}
      closeLabel="收起助手编辑器"
      onClose={() => page.show({ isEditorOpen: false })}
    >
      <Editor {...parts} />
    </Popup>
  );
}

function Editor({ page, settings }: AssistantParts) {
  const instruction = useStore(page.store, (state) => state.instruction);
  const attachment = useStore(page.store, (state) => state.attachment);
  const { font, model } = settings.preferences;
  const { line, surface, raised, primary } = useTheme();
  const isBlank = instruction.trim() === "";
  return (
    <View
      style={[
        styles.panel,
        { width: usePageWidth() - 24, borderColor: line, backgroundColor: surface },
      ]}
    >
      <View style={styles.attachments}>
        <Touch
          label="添加编辑器附件"
          style={[styles.add, { backgroundColor: raised }]}
          onPress={() => page.show({ isMenuOpen: true })}
        >
          <Text style={styles.mark}>＋</Text>
        </Touch>
        {attachment !== "" && <Picture address={attachment} style={styles.picture} />}
      </View>
      <PromptField
        takesFocus
        label="编辑助手指令"
        placeholder={instructionPlaceholder}
        value={instruction}
        style={[styles.instruction, instructionType(font)]}
        onChange={(text) => page.show({ instruction: text })}
      />
      <View style={styles.foot}>
        <Touch
          label="编辑器模型设置"
          style={[styles.model, { backgroundColor: raised }]}
          onPress={page.openModelsFromEditor}
        >
          <Text kind="note" tone="body">
            模型：{model}
          </Text>
        </Touch>
        <Touch
          label="发送编辑器指令"
          style={[styles.send, { backgroundColor: isBlank ? raised : primary }]}
          onPress={page.send}
        >
          <Text tone="onPrimary" style={styles.mark}>
            ↑
          </Text>
        </Touch>
      </View>
      <View style={styles.notice}>
        <NoticeLine page={page} settings={settings} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: 12,
    padding: 16,
    paddingBottom: 0,
    borderRadius: radii.sheet,
    borderWidth: 1,
  },
  attachments: { flexDirection: "row", alignItems: "center", gap: 12 },
  add: { width: 40, height: 40, alignItems: "center", justifyContent: "center", borderRadius: 12 },
  mark: { fontSize: 18, fontWeight: "600" },
  picture: { width: 66, height: 66, borderRadius: 12, overflow: "hidden" },
  instruction: { maxHeight: 180 },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 12 },
  model: { height: 34, justifyContent: "center", paddingHorizontal: 14, borderRadius: 17 },
  send: { width: 40, height: 40, alignItems: "center", justifyContent: "center", borderRadius: 20 },
  // Its room is the panel's lower margin.
  notice: { marginTop: -10 },
});
