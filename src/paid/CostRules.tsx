import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { CostLinks } from "./CostLinks";

interface CostRulesProps {
  /** What the two links are called, where that isn't their text. */
  rulesLabel?: string;
  plansLabel?: string;
  onBilling(): void;
}

/** How a tool's work is paid for, and the way to plans and points. */
export function CostRules({ rulesLabel, plansLabel, onBilling }: CostRulesProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <CostLinks
        rules={{ title: "🔥 消耗规则", label: rulesLabel, onPress: () => setOpen(true) }}
        plans={{ title: "套餐与算力 ›", label: plansLabel, onPress: onBilling }}
      />
      <RulesSheet isOpen={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

interface RulesSheetProps {
  isOpen: boolean;
  closeLabel?: string;
  onClose(): void;
}

export const RulesSheet = ({ isOpen, closeLabel = "关闭消耗规则", onClose }: RulesSheetProps) => (
  <Sheet name={isOpen ? "rules" : undefined} closeLabel={closeLabel} onClose={onClose}>
    <View style={styles.rules}>
      <Text accessibilityRole="header" style={sheet.sectionTitle}>
        消耗规则
      </Text>
      <Text style={sheet.body}>生成前按Tarvo账号的套餐、模型和算力报价确认。</Text>
      <Button title="关闭" onPress={onClose} />
    </View>
  </Sheet>
);

const styles = StyleSheet.create({
  rules: { gap: 14, padding: 16, paddingTop: 20 },
});
