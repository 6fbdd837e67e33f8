import { Text, type TextProps } from "react-native";
import { useDesignScale } from "@/ui/pageWidth";
import { largestLetters, useTheme } from "@/ui/theme";

interface DesignTextProps extends TextProps {
  /** On a phone that is 1080 wide. */
  size: number;
  /** On a narrow one, in points. */
  least?: number;
  tone?: "ink" | "body" | "muted";
}

/** Words that grow with the width of the phone, as the pictures around them do. */
export function DesignText({ size, least = 0, tone = "ink", style, ...text }: DesignTextProps) {
  const theme = useTheme();
  const fontSize = Math.max(least, size * useDesignScale());
  return (
    <Text
      maxFontSizeMultiplier={largestLetters}
      {...text}
      style={[{ fontSize, color: theme[tone] }, style]}
    />
  );
}
