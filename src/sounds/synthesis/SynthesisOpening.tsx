import { View } from "react-native";
import { ToolNotice } from "@/paid/ToolNotice";
import { Page } from "@/ui/Page";
import type { SynthesisFlow } from "./synthesisFlow";

interface SynthesisOpeningProps {
  flow: SynthesisFlow;
  backLabel: string;
  onBack(): void;
}

/** Stands there until the stored records were read, which takes long only where something is wrong. */
export const SynthesisOpening = ({ flow, ...page }: SynthesisOpeningProps) => (
  <Page {...page} title={flow.tool.title}>
    <View style={{ padding: 16 }}>
      <ToolNotice flow={flow} />
    </View>
  </Page>
);
