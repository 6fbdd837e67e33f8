import { Text } from "@/ui/Text";

/** The number that a step is about, with its middle left out. */
export const MaskedPhone = ({ phone }: { phone?: string }) => (
  <Text kind="heading" accessibilityRole="text" style={{ letterSpacing: 1 }}>
    {phone}
  </Text>
);
