import { View } from "react-native";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";

/** In place of a tool that was opened with a template that it doesn't know. */
export const RefusedTemplate = ({ text, onBack }: { text: string; onBack(): void }) => (
  <Page title="制作同款" backLabel="返回全部" onBack={onBack}>
    <View style={{ marginHorizontal: 12 }}>
      <Notice text={text} action={{ title: "返回", onPress: onBack }} />
    </View>
  </Page>
);
