import { Keyboard, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { CostLinks } from "@/paid/CostLinks";
import { RulesSheet } from "@/paid/CostRules";
import { useLocked } from "@/paid/toolControls";
import { Popup } from "@/ui/overlays/Popup";
import { PromptField } from "@/ui/PromptField";
import { usePageWidth } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { ComposerActions } from "../ComposerActions";
import { PosterError } from "./PosterError";
import type { PosterFlow } from "./posterFlow";
import type { PosterPage } from "./posterPage";
import { useIsUncovered } from "./useIsUncovered";

interface PosterComposerProps {
  flow: PosterFlow;
  page: PosterPage;
  onBilling(): void;
}

export function PosterComposer(props: PosterComposerProps) {
  const { flow, page } = props;
  const { isComposing, isShowingRules, picked } = useStore(page.store);
  const isUncovered = useIsUncovered(flow) && !isShowingRules && !picked;
  return (
    <>
      <Popup
        place="foot"
        visible={isComposing && isUncovered}
        closeLabel="收起海报编辑器"
        onClose={() => page.compose(false)}
      >
        <Editor {...props} />
      </Popup>
      <RulesSheet
        isOpen={isShowingRules}
        closeLabel="关闭海报规则"
        onClose={() => page.showRules(false)}
      />
    </>
  );
}

function Editor({ flow, page, onBilling }: PosterComposerProps) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const isLocked = useLocked(flow);
  return (
    <View style={[styles.box, { width: usePageWidth() - 24 }]}>
      <PromptField
        label="海报描述"
        placeholder="海报设计"
        value={prompt}
        maxLength={10_000}
        editable={!isLocked}
        takesFocus
        onChange={page.write}
      />
      <PosterError flow={flow} page={page} />
      <BusyLine flow={flow} />
      <ComposerActions
        prompt={prompt}
        options={{
          text: "3:4",
          label: "海报参数 3:4",
          onPress() {
            Keyboard.dismiss();
            page.clearError();
          },
        }}
        disabled={isLocked}
        generateLabel="生成海报"
        onGenerate={() => page.generate()}
      />
      <CostLinks
        rules={{ title: "♨ 消耗规则", label: "消耗规则", onPress: () => page.showRules(true) }}
        plans={{ title: "套餐与算力 ›", label: "套餐与算力", onPress: onBilling }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 18,
    borderRadius: 22,
    backgroundColor: orlim.surface,
  },
});
