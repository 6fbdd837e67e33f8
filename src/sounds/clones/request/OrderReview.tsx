/*
 * Shows a priced order with its agreement and a way back to editing. The caller supplies the
 * order's details as children and the remaining terms, which go on to `QuoteAgreement` untouched;
 * going back is left to the flow's `cancelQuote`.
 */
import type { ComponentProps, ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";

interface OrderReviewProps extends Omit<ComponentProps<typeof QuoteAgreement>, "flow" | "words"> {
  /**
   * `cancelQuote` is handed to the button as a bare function, so it must work without `this`.
   */
  flow: ComponentProps<typeof QuoteAgreement>["flow"] & { cancelQuote(): void };
  /**
   * Replaces the words of `QuoteAgreement`: `consent` is passed on to it as `consentText`.
   */
  words: { title: string; edit: string; consent: string; confirm: string };
  /** What was priced. */
  children: ReactNode;
}

/** Takes the place of the form while there is a price for it. */
export function OrderReview({ flow, words, children, ...terms }: OrderReviewProps) {
  const disabled = useWaiting(flow);
  return (
    <Group style={styles.card}>
      <View style={styles.heading}>
        <Text kind="title">{words.title}</Text>
        <HeaderButton title={words.edit} disabled={disabled} onPress={flow.cancelQuote} />
      </View>
      {children}
      <QuoteAgreement {...terms} flow={flow} words={{ ...words, consentText: words.consent }} />
    </Group>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
