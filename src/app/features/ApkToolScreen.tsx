import { type ReactNode, useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";
import { errorText } from "@/core/errorText";
import { demand } from "@/core/records";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { loadTemplateTexts } from "@/templates/templateTexts";
import { PageHeader } from "@/ui/PageHeader";
import { orlim } from "@/ui/palettes";
import { toolScreens } from "./toolScreens";

interface ApkToolScreenProps {
  profileId: number;
  accountId: string;
  teamId: number;
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  onBilling(): void;
}

type Tool = ReturnType<NonNullable<(typeof toolScreens)[number]>>;

/** Shows the tool that an id names. A template that the tool refuses shows the reason instead. */
export function ApkToolScreen({
  profileId,
  initialTemplate,
  ...page
}: ApkToolScreenProps): ReactNode {
  const [tool, setTool] = useState<{ show: Tool } | { refusal: string }>();
  useEffect(() => {
    openTool(profileId, initialTemplate).then(setTool);
  }, [profileId, initialTemplate]);
  if (!tool) return <ActivityIndicator color={orlim.muted} style={styles.busy} />;
  if ("show" in tool) return tool.show(page);
  return (
    <View style={styles.page}>
      <PageHeader title="" onBack={page.onBack} />
      <Text accessibilityRole="alert" style={styles.refusal}>
        {tool.refusal}
      </Text>
    </View>
  );
}

async function openTool(profileId: number, initialTemplate?: OrlimTemplate) {
  try {
    // Tools read the texts of their template while they start.
    if (initialTemplate) await loadTemplateTexts();
    const open = toolScreens[profileId];
    demand(open, "此功能正在接入");
    return { show: open({ profileId, initialTemplate }) };
  } catch (error) {
    return { refusal: errorText(error) };
  }
}

const styles = StyleSheet.create({
  busy: { margin: 48 },
  page: { paddingHorizontal: 12 },
  refusal: {
    padding: 24,
    color: orlim.secondary,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "center",
  },
});
