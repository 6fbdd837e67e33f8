import type { ReactNode } from "react";
import { View } from "react-native";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";

interface StoredControlProps {
  /** Stands there when the stored change can't be read. */
  unreadable?: ReactNode;
  /** What is pending, in words; nothing while nothing is. */
  pending?: { title: string; note: string; check: string };
  reload: string;
  disabled: boolean;
  onCheck(): void;
  onReload(): void;
}

/** The change that the phone still keeps, above everything else: no other one can begin before. */
export function StoredControl({ unreadable, pending, reload, ...props }: StoredControlProps) {
  const { disabled, onCheck, onReload } = props;
  if (!pending && !unreadable) return null;
  return (
    <View style={{ gap: 8 }}>
      {unreadable}
      {pending && (
        <Notice
          kind="info"
          text={pending.title}
          note={pending.note}
          action={{ title: pending.check, disabled, onPress: onCheck }}
        />
      )}
      <Button kind="link" title={reload} disabled={disabled} onPress={onReload} />
    </View>
  );
}
