import { useEffect, useEffectEvent, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { orlimStyles } from "./orlimStyles";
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
        <Text style={styles.name}>{nickname}</Text>
      </View>
      <View style={styles.row}>
        <Text accessibilityRole="header" style={styles.heading}>
          创作信息
        </Text>
        <Text style={styles.tool}>{insTitle}</Text>
      </View>
      <CreationText id={template.id} />
    </View>
  );
}

function CreationText({ id }: { id: number }) {
  const [result, setResult] = useState<{ text: string } | "failed">();
  const load = () => {
    setResult(undefined);
    orlimTemplateText(id).then(
      (text) => setResult({ text }),
      () => setResult("failed"),
    );
  };
  const start = useEffectEvent(load);
  useEffect(() => start(), []);
  if (result === "failed")
    return (
      <Pressable accessibilityRole="button" onPress={load}>
        <Text accessibilityRole="alert" style={styles.failure}>
          创作信息暂时无法读取，点击重试
        </Text>
      </Pressable>
    );
  return (
    <Text selectable style={styles.text}>
      {result?.text}
    </Text>
  );
}

const styles = StyleSheet.create({
  info: { gap: 14, padding: 16 },
  row: { flexDirection: "row", alignItems: "center", gap: 9 },
  avatar: { width: 28, height: 28, borderRadius: 14, overflow: "hidden" },
  name: { color: orlimStyles.text, fontSize: 14 },
  heading: { flex: 1, color: orlimStyles.text, fontSize: 15, fontWeight: "600" },
  tool: { color: orlimStyles.muted, fontSize: 13 },
  text: { color: orlim.secondary, fontSize: 14, lineHeight: 23 },
  failure: { paddingVertical: 12, color: orlim.error, fontSize: 13 },
});
