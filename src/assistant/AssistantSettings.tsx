import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Group } from "@/ui/Group";
import { PageHeader } from "@/ui/PageHeader";
import { orlim } from "@/ui/palettes";
import { AssistantAvatar } from "./AssistantAvatar";
import type { AssistantPage } from "./assistantPage";
import { assistantFonts, assistantModels } from "./assistantPreferences";
import { ChoiceList } from "./ChoiceList";
import { instructionType } from "./instructionType";
import { SettingsRow } from "./SettingsRow";
import type { PreferencesHolder } from "./useAssistantPreferences";
import { VoiceList } from "./VoiceList";

const camera = require("../../assets/orlim-apk/agent/camera.png");

const titles = {
  settings: "设置",
  voices: "声音设置",
  font: "选择字体大小",
  model: "选择模型",
};

type SettingsMode = keyof typeof titles;

interface AssistantSettingsProps {
  page: AssistantPage;
  settings: PreferencesHolder;
}

export function AssistantSettings({
  mode,
  ...parts
}: AssistantSettingsProps & { mode: SettingsMode }) {
  const { page, settings } = parts;
  const { font, model } = settings.preferences;
  const lists = {
    settings: <AllSettings {...parts} />,
    voices: <VoiceList {...parts} />,
    font: (
      <ChoiceList
        choices={assistantFonts}
        chosen={font}
        typeOf={instructionType}
        onChoose={(choice) => settings.change({ font: choice })}
      />
    ),
    model: (
      <ChoiceList
        choices={assistantModels}
        chosen={model}
        onChoose={(choice) => settings.change({ model: choice })}
      />
    ),
  };
  return (
    <View style={styles.page}>
      <View style={styles.header}>
        <PageHeader
          title={titles[mode]}
          backLabel={mode === "settings" ? "返回助手" : "返回助手设置"}
          onBack={page.goBack}
        />
      </View>
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        {lists[mode]}
      </ScrollView>
    </View>
  );
}

function AllSettings({ page, settings }: AssistantSettingsProps) {
  const { nickname, address, voice, font, model } = settings.preferences;
  return (
    <>
      <View style={styles.avatarBlock}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="更换助手头像"
          style={({ pressed }) => pressed && styles.pressed}
          onPress={page.changeAvatar}
        >
          <AssistantAvatar size={66} />
          <View style={styles.badge}>
            <ShippedPicture picture={camera} style={styles.camera} />
          </View>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          style={({ pressed }) => [styles.reset, pressed && styles.pressed]}
          onPress={settings.reset}
        >
          <Text style={styles.resetText}>恢复默认</Text>
        </Pressable>
      </View>
      <Group>
        <SettingsRow
          title="AI昵称"
          note="智能体的名字"
          value={nickname}
          onPress={() => page.edit("nickname")}
        />
        <SettingsRow
          title="我是谁"
          note="智能体对我的称呼"
          value={address}
          onPress={() => page.edit("address")}
        />
      </Group>
      <Group>
        <SettingsRow title="声音" value={voice} onPress={() => page.openSetting("voices")} />
        <SettingsRow title="字体大小" value={font} onPress={() => page.openSetting("font")} />
        <SettingsRow title="模型设置" value={model} onPress={() => page.openSetting("model")} />
      </Group>
    </>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { paddingHorizontal: 12 },
  content: { gap: 16, padding: 16, paddingTop: 8 },
  avatarBlock: { alignItems: "center", gap: 8, paddingTop: 12 },
  badge: {
    position: "absolute",
    right: -4,
    bottom: -2,
    width: 26,
    height: 26,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 13,
    borderWidth: 2,
    borderColor: orlim.page,
    backgroundColor: orlim.primary,
  },
  camera: { width: 14, height: 14 },
  pressed: { opacity: 0.6 },
  reset: { minHeight: 44, justifyContent: "center", paddingHorizontal: 16 },
  resetText: { color: orlim.secondary, fontSize: 13 },
});
