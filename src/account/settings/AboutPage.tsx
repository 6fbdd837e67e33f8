import { View } from "react-native";
import { appVersion } from "@/core/products";
import { websiteOrigin } from "@/core/settings";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { BrandMark } from "../BrandMark";
import { Headline } from "../Headline";

export const AboutPage = ({ onOpenPage }: { onOpenPage(address: string): void }) => (
  <View style={{ gap: 12, paddingTop: 56 }}>
    <Headline picture={<BrandMark />} title="Tarvo AI" note="AI 视频创作工作室">
      <Text kind="small" tone="muted">
        版本 {appVersion}
      </Text>
    </Headline>
    <Button kind="link" title="官方网站 ›" onPress={() => onOpenPage(`${websiteOrigin}/`)} />
  </View>
);
