import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { Picture } from "@/platform/Picture";
import { Popup } from "@/ui/overlays/Popup";
import { PromptField } from "@/ui/PromptField";
import { usePageWidth } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import type { AssistantPage } from "./assistantPage";
import { instructionPlaceholder, instructionType } from "./instructionType";
import { NoticeLine } from "./NoticeLine";
import type { PreferencesHolder } from "./useAssistantPreferences";

interface InstructionEditorProps {
  page: AssistantPage;
  settings: PreferencesHolder;
}

export function InstructionEditor(props: InstructionEditorProps) {
  const { page } = props;
  const isOpen = useStore(page.store, (state) => state.isEditorOpen);
  return (
    <Popup
      place="foot"
      visible={isOpen}
      closeLabel="收起助手编辑器"
      onClose={() => page.show({ isEditorOpen: false })}
    >
      <Editor {...props} />
    </Popup>
  );
}

function Editor({ page, settings }: InstructionEditorProps) {
  const instruction = useStore(page.store, (state) => state.instruction);
  const attachment = useStore(page.store, (state) => state.attachment);
  const { font, model } = settings.preferences;
  return (
    <View style={[styles.panel, { width: usePageWidth() - 24 }]}>
      <View style={styles.attachments}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="添加编辑器附件"
          style={({ pressed }) => [styles.add, pressed && styles.pressed]}
          onPress={() => page.show({ isMenuOpen: true })}
        >
          <Text style={styles.addMark}>＋</Text>
        </Pressable>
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
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="编辑器模型设置"
          style={({ pressed }) => [styles.model, pressed && styles.pressed]}
          onPress={page.openModelsFromEditor}
        >
          <Text style={styles.modelText}>模型：{model}</Text>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="发送编辑器指令"
          style={({ pressed }) => [
            styles.send,
            instruction.trim() !== "" && styles.readySend,
            pressed && styles.pressed,
          ]}
          onPress={page.send}
        >
          <Text style={styles.sendMark}>↑</Text>
        </Pressable>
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
    borderRadius: 22,
    borderWidth: 1,
    borderColor: orlim.edge,
    backgroundColor: orlim.surface,
  },
  attachments: { flexDirection: "row", alignItems: "center", gap: 12 },
  add: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: orlim.raised,
  },
  addMark: { color: orlim.secondary, fontSize: 18, lineHeight: 22 },
  picture: { width: 66, height: 66, borderRadius: 12, overflow: "hidden" },
  instruction: { maxHeight: 180 },
  pressed: { opacity: 0.6 },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 12 },
  model: {
    height: 34,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: 17,
    backgroundColor: orlim.raised,
  },
  modelText: { color: orlim.secondary, fontSize: 12 },
  send: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 20,
    backgroundColor: orlim.raised,
  },
  readySend: { backgroundColor: orlim.primary },
  // Its room is the panel's lower margin.
  notice: { marginTop: -10 },
  sendMark: { color: "#ffffff", fontSize: 20, fontWeight: "600", lineHeight: 24 },
});
