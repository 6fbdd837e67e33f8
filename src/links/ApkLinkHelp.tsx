import { StyleSheet, View } from "react-native";
import { assetOrigin } from "@/core/settings";
import { useWindowSize } from "@/platform/frame";
import { OrlimCover } from "@/ui/OrlimCover";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Text } from "@/ui/Text";

const steps = [
  { title: "第一步：打开短视频APP，点击“分享”按钮", picture: "step1.png", ratio: 444 / 251 },
  { title: "第二步：点击“复制”链接按钮", picture: "step2.png", ratio: 446 / 251 },
  {
    title: "第三步：打开Tarvo AI，粘贴到输入框中即可",
    picture: "paste.jpg",
    ratio: 167 / 240,
  },
];

/** Shows how to come by the link of a short video. */
export function ApkLinkHelp({ visible, onBack }: { visible: boolean; onBack(): void }) {
  const width = useWindowSize().width * 0.773;
  return (
    <PageOverlay visible={visible} title="如何获取链接" backLabel="返回链接输入" onBack={onBack}>
      {steps.map(({ title, picture, ratio }) => (
        <View key={picture} style={styles.step}>
          <Text kind="section">{title}</Text>
          <View style={{ width }}>
            <OrlimCover url={`${assetOrigin}/static/img/${picture}`} height={width * ratio} />
          </View>
        </View>
      ))}
    </PageOverlay>
  );
}

const styles = StyleSheet.create({
  step: { alignItems: "center", gap: 12, paddingHorizontal: 16 },
});
