import { Keyboard, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { orlim } from "@/ui/palettes";
import { BusyLine } from "@/ui/tool/BusyLine";
import { CostLinks } from "@/ui/tool/CostLinks";
import { RulesSheet } from "@/ui/tool/CostRules";
import { PromptField } from "@/ui/tool/PromptField";
import { ToolButton } from "@/ui/tool/ToolButton";
import { useLocked } from "@/ui/tool/toolControls";
import { UIIcon } from "@/ui/UIIcon";
import { PosterError } from "./PosterError";
import type { PosterFlow } from "./posterFlow";
import type { PosterPage } from "./posterPage";
import { useIsUncovered } from "./useIsUncovered";
import { Veil } from "./Veil";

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
      <Veil
        place="foot"
        visible={isComposing && isUncovered}
        closeLabel="收起海报编辑器"
        onClose={() => page.compose(false)}
      >
        <Editor {...props} />
      </Veil>
      <RulesSheet
        isOpen={isShowingRules}
        closeLabel="关闭海报规则"
        onClose={() => page.showRules(false)}
      />
    </>
  );
}

function Editor({ flow, page, onBilling }: PosterComposerProps) {
  const { width } = useWindowSize();
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const isLocked = useLocked(flow);
  return (
    <View style={[styles.box, { width: Math.min(width, 430) - 16 }]}>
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
      <View style={styles.row}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="海报参数 3:4"
          disabled={isLocked}
          style={({ pressed }) => [styles.ratio, pressed && styles.pressed]}
          onPress={() => {
            Keyboard.dismiss();
            page.clearError();
          }}
        >
          <UIIcon name="settings" size={16} color={orlim.secondary} />
          <Text style={styles.ratioText}>3:4</Text>
        </Pressable>
        {prompt.trim() !== "" && (
          <ToolButton
            kind="main"
            title="生成"
            label="生成海报"
            disabled={isLocked}
            onPress={() => page.generate()}
          />
        )}
      </View>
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
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  pressed: { opacity: 0.7 },
  ratio: {
    height: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 7,
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: orlim.raised,
  },
  ratioText: { color: orlim.secondary, fontSize: 13 },
});
