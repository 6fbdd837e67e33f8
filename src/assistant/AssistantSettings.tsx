import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Page } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { AssistantAvatar } from "./AssistantAvatar";
import { assistantFonts, assistantModels, instructionType } from "./assistantPreferences";
import type { AssistantParts } from "./useAssistantPreferences";
import { VoiceList } from "./VoiceList";

const camera = require("../../assets/orlim-apk/agent/camera.png");

interface AssistantSettingsProps extends AssistantParts {
  mode: keyof typeof pages;
}

export function AssistantSettings({ mode, ...parts }: AssistantSettingsProps) {
  const { title, Content } = pages[mode];
  return (
    <Page
      title={title}
      backLabel={mode === "settings" ? "返回助手" : "返回助手设置"}
      onBack={parts.page.goBack}
    >
      <View style={styles.content}>
        <Content {...parts} />
      </View>
    </Page>
  );
}

function AllSettings({ page, settings }: AssistantParts) {
  const { nickname, address, voice, font, model } = settings.preferences;
  return (
    <>
      <View style={styles.avatar}>
        <AvatarButton onPress={page.changeAvatar} />
        <Button kind="link" title="恢复默认" onPress={settings.reset} />
      </View>
      <Group>
        <Row
          title="AI昵称"
          note="智能体的名字"
          value={nickname}
          onPress={() => page.edit("nickname")}
        />
        <Row
          title="我是谁"
          note="智能体对我的称呼"
          value={address}
          onPress={() => page.edit("address")}
        />
      </Group>
      <Group>
        <Row title="声音" value={voice} onPress={() => page.openSetting("voices")} />
        <Row title="字体大小" value={font} onPress={() => page.openSetting("font")} />
        <Row title="模型设置" value={model} onPress={() => page.openSetting("model")} />
      </Group>
    </>
  );
}

function AvatarButton({ onPress }: { onPress(): void }) {
  const { page, primary } = useTheme();
  return (
    <Touch label="更换助手头像" onPress={onPress}>
      <AssistantAvatar size={66} />
      <View style={[styles.badge, { borderColor: page, backgroundColor: primary }]}>
        <ShippedPicture picture={camera} style={styles.camera} />
      </View>
    </Touch>
  );
}

const FontList = ({ settings }: AssistantParts) => (
  <Group accessibilityRole="radiogroup">
    {assistantFonts.map((font) => (
      <Row
        key={font}
        title={font}
        leading={<Text style={[styles.sample, instructionType(font)]}>文</Text>}
        selected={font === settings.preferences.font}
        onPress={() => settings.change({ font })}
      />
    ))}
  </Group>
);

const ModelList = ({ settings }: AssistantParts) => (
  <Group accessibilityRole="radiogroup">
    {assistantModels.map((model) => (
      <Row
        key={model}
        title={model}
        selected={model === settings.preferences.model}
        onPress={() => settings.change({ model })}
      />
    ))}
  </Group>
);

const pages = {
  settings: { title: "设置", Content: AllSettings },
  voices: { title: "声音设置", Content: VoiceList },
  font: { title: "选择字体大小", Content: FontList },
  model: { title: "选择模型", Content: ModelList },
};

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 16 },
  avatar: { alignItems: "center", gap: 8, paddingTop: 12 },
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
  },
  sample: { width: 20, textAlign: "center" },
  camera: { width: 14, height: 14 },
});
