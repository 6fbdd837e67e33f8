import { StyleSheet, Text, View } from "react-native";
import { feedbackFormUrl } from "@/core/settings";
import { Button } from "@/ui/Button";
import { orlimAccount } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";

const topics = {
  support: {
    icon: "repair",
    title: "我们可以帮你什么？",
    note: "告诉我们遇到的问题，官方支持团队将协助你处理。",
    button: "联系官方支持",
  },
  promotion: {
    icon: "send",
    title: "Tarvo AI 推广合作",
    note: "通过官方渠道了解当前合作方案与申请方式。",
    button: "咨询推广合作",
  },
};

interface SupportPageProps {
  topic: keyof typeof topics;
  onOpenPage(address: string): void;
}

export function SupportPage({ topic, onOpenPage }: SupportPageProps) {
  const { icon, title, note, button } = topics[topic];
  return (
    <View style={styles.card}>
      <View style={styles.icon}>
        <UIIcon name={icon} size={28} color={orlimAccount.icon} />
      </View>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.note}>{note}</Text>
      <View style={styles.button}>
        <Button kind="main" title={button} onPress={() => onOpenPage(feedbackFormUrl)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: "center",
    paddingHorizontal: 24,
    paddingTop: 36,
    paddingBottom: 24,
    borderRadius: orlimAccount.groupRadius,
    backgroundColor: orlimAccount.surface,
  },
  icon: {
    width: 64,
    height: 64,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 32,
    backgroundColor: orlimAccount.line,
  },
  title: { marginTop: 20, color: orlimAccount.ink, fontSize: 18, fontWeight: "600" },
  note: {
    maxWidth: 212,
    marginTop: 10,
    marginBottom: 28,
    color: orlimAccount.body,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "center",
  },
  button: { alignSelf: "stretch" },
});
