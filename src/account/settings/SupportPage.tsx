import { StyleSheet } from "react-native";
import { feedbackFormUrl } from "@/core/settings";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { Headline, RoundIcon } from "../Headline";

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
    <Group style={styles.card}>
      <Headline picture={<RoundIcon name={icon} />} title={title} />
      <Text style={styles.note}>{note}</Text>
      <Button kind="main" title={button} onPress={() => onOpenPage(feedbackFormUrl)} />
    </Group>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, paddingHorizontal: 24, paddingTop: 36, paddingBottom: 24 },
  note: { alignSelf: "center", maxWidth: 212, marginBottom: 18, textAlign: "center" },
});
