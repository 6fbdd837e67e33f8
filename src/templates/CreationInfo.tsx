import { useEffect, useEffectEvent, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { type OrlimTemplate, orlimTemplateText } from "./orlimTemplateCatalog";

/** Who made a template, with which tool and from which words. */
export function CreationInfo({ template }: { template: OrlimTemplate }) {
  const { avatarUrl, nickname, insTitle } = template;
  return (
    <View style={styles.info}>
      <View style={styles.row}>
        {avatarUrl !== "" && (
          <View style={styles.avatar}>
            <OrlimCover url={avatarUrl} height={28} />
          </View>
        )}
        <Text tone="ink">{nickname}</Text>
      </View>
      <View style={styles.row}>
        <Text kind="section" style={styles.heading}>
          创作信息
        </Text>
        <Text kind="small" tone="muted">
          {insTitle}
        </Text>
      </View>
      <CreationText id={template.id} />
    </View>
  );
}

function CreationText({ id }: { id: number }) {
  const [result, setResult] = useState<{ text: string } | "failed">();
  const { muted } = useTheme();
  const load = () => {
    setResult(undefined);
    orlimTemplateText(id).then(
      (text) => setResult({ text }),
      () => setResult("failed"),
    );
  };
  const start = useEffectEvent(load);
  useEffect(() => start(), []);
  if (!result) return <ActivityIndicator color={muted} />;
  if (result === "failed") {
    return <Notice text="创作信息暂时无法读取" action={{ title: "点击重试", onPress: load }} />;
  }
  return <Text selectable>{result.text}</Text>;
}

const styles = StyleSheet.create({
  info: { gap: 14, padding: 16 },
  row: { flexDirection: "row", alignItems: "center", gap: 9 },
  avatar: { width: 28, height: 28, borderRadius: 14, overflow: "hidden" },
  heading: { flex: 1 },
});
