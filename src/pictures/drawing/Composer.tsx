import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { CostLinks } from "@/paid/CostLinks";
import { useLocked } from "@/paid/toolControls";
import { Notice } from "@/ui/Notice";
import { PromptField } from "@/ui/PromptField";
import { ComposerActions } from "../ComposerActions";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio, drawingStyle } from "./drawingProfile";
import { ReferenceRow } from "./ReferenceRow";

interface ComposerProps {
  flow: DrawingFlow;
  accountId: string;
  teamId: number;
  onBilling(): void;
}

export function Composer({ flow, accountId, teamId, onBilling }: ComposerProps) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const { prompt, modelId, styleId, proportionId } = useStore(flow.store, ({ form }) => form);
  const model = useStore(flow.models, ({ list }) => list.find(({ id }) => id === modelId));
  const isLocked = useLocked(flow);
  return (
    <View style={styles.composer}>
      <ReferenceRow flow={flow} accountId={accountId} teamId={teamId} />
      <Notice text={error} />
      <BusyLine flow={flow} />
      <PromptField
        label="输入图片描述"
        placeholder="输入图片描述"
        value={prompt}
        maxLength={model?.maxPromptLength ?? 10_000}
        editable={!isLocked}
        takesFocus={prompt === ""}
        onChange={(text) => flow.edit({ prompt: text })}
      />
      <ComposerActions
        prompt={prompt}
        options={{
          text: `${drawingStyle(styleId).name}  ${drawingRatio(proportionId).name}`,
          label: "绘图风格和比例",
          onPress: () => flow.show("options"),
        }}
        disabled={isLocked}
        onGenerate={flow.getQuote}
      />
      <CostLinks
        rules={{ title: "使用 AIGC 算力 · 消耗规则", onPress: onBilling }}
        plans={{ title: "套餐权益 ›", onPress: onBilling }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  composer: { gap: 12, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
});
