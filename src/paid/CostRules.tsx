import { useState } from "react";
import { View } from "react-native";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { CostLinks } from "./CostLinks";

const usual = "生成前按Tarvo账号的套餐、模型和算力报价确认。";

/** What a tool says in other words than most. */
export interface Rules {
  title?: string;
  label?: string;
  text?: string;
  closeLabel?: string;
}

/** How a tool's work is paid for, and the way to plans and points. */
export function CostRules({ onBilling, ...rules }: Rules & { onBilling(): void }) {
  const { title = "🔥 消耗规则", label = "消耗规则", text = usual } = rules;
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <CostLinks
        rules={{ title, label, onPress: () => setOpen(true) }}
        plans={{ title: "套餐与算力 ›", label: "套餐与算力", onPress: onBilling }}
      />
      <Sheet
        name={isOpen ? "rules" : undefined}
        closeLabel={rules.closeLabel ?? "关闭消耗规则"}
        onClose={close}
      >
        <View style={{ gap: 14, padding: 16, paddingTop: 20 }}>
          <Text kind="section">消耗规则</Text>
          <Text>{text}</Text>
          <Button title="关闭" onPress={close} />
        </View>
      </Sheet>
    </>
  );
}
