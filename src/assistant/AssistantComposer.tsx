import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Picture } from "@/platform/Picture";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { instructionPlaceholder } from "./assistantCatalog";
import type { AssistantPage } from "./assistantPage";
import { type AssistantPreferences, instructionType } from "./assistantPreferences";
import { EaseIn } from "./EaseIn";
import { Suggestions } from "./Suggestions";

const pictures = {
  add: require("../../assets/orlim-apk/agent/add.png"),
  send: require("../../assets/orlim-apk/agent/submit.png"),
  keyboard: require("../../assets/orlim-apk/agent/keyboard.png"),
  microphone: require("../../assets/orlim-apk/agent/microphone.png"),
};

interface AssistantComposerProps {
  page: AssistantPage;
  font: AssistantPreferences["font"];
}

export function AssistantComposer({ page, font }: AssistantComposerProps) {
  const card = useStore(page.store, (state) => state.card);
  const attachment = useStore(page.store, (state) => state.attachment);
  const isVoiceInput = useStore(page.store, (state) => state.isVoiceInput);
  const { line, surface, faint } = useTheme();
  return (
    <View style={styles.area}>
      {card && <Suggestions key={card} card={card} page={page} />}
      {attachment !== "" && (
        <EaseIn key={attachment} down={8} style={styles.attachment}>
          <Picture address={attachment} style={styles.preview} />
          <Touch
            label="移除助手附件"
            hitSlop={10}
            style={[styles.remove, { backgroundColor: faint }]}
            onPress={() => page.show({ attachment: "" })}
          >
            <Text tone="onPrimary" style={styles.removeMark}>
              ×
            </Text>
          </Touch>
        </EaseIn>
      )}
      <View style={[styles.row, { borderColor: line, backgroundColor: surface }]}>
        <IconButton
          picture={pictures.add}
          size={24}
          label="添加附件"
          onPress={() => page.show({ isMenuOpen: true })}
        />
        {isVoiceInput ? <TalkButton page={page} /> : <InstructionBox page={page} font={font} />}
        <ActionButton page={page} />
      </View>
    </View>
  );
}

const TalkButton = ({ page }: { page: AssistantPage }) => (
  <Touch
    label="按住说话"
    style={[styles.talk, { backgroundColor: useTheme().raised }]}
    onPress={() => page.say("当前语音输入服务暂不可用，请使用文字输入")}
  >
    <Text tone="ink" style={styles.talkText}>
      按住说话
    </Text>
  </Touch>
);

/** Shows the instruction; it is written in the editor. */
function InstructionBox({ page, font }: AssistantComposerProps) {
  const instruction = useStore(page.store, (state) => state.instruction);
  return (
    <Touch label="助手指令" style={styles.box} onPress={page.openEditor}>
      <Text numberOfLines={3} tone={instruction ? "ink" : "muted"} style={instructionType(font)}>
        {instruction || instructionPlaceholder}
      </Text>
    </Touch>
  );
}

function ActionButton({ page }: { page: AssistantPage }) {
  const isBlank = useStore(page.store, ({ instruction }) => instruction.trim() === "");
  const isVoiceInput = useStore(page.store, (state) => state.isVoiceInput);
  if (!isBlank) {
    return <IconButton picture={pictures.send} label="发送指令" size={32} onPress={page.send} />;
  }
  return (
    <IconButton
      picture={isVoiceInput ? pictures.keyboard : pictures.microphone}
      size={24}
      label={isVoiceInput ? "切换到键盘输入" : "切换到语音输入"}
      onPress={() => page.show({ isVoiceInput: !isVoiceInput })}
    />
  );
}

const styles = StyleSheet.create({
  area: { gap: 10, paddingHorizontal: 12 },
  attachment: { width: 60, height: 60 },
  preview: { width: 60, height: 60, borderRadius: 12, overflow: "hidden" },
  remove: {
    position: "absolute",
    top: -7,
    right: -7,
    width: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
  },
  removeMark: { lineHeight: 18 },
  row: {
    flexDirection: "row",
    alignItems: "flex-end",
    paddingHorizontal: 2,
    borderRadius: 24,
    borderWidth: 1,
  },
  box: { flex: 1, minHeight: 44, justifyContent: "center", paddingVertical: 9 },
  talk: {
    flex: 1,
    height: 34,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 17,
  },
  talkText: { fontWeight: "500" },
});
