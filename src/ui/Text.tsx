import { Text as NativeText, type TextProps as NativeTextProps } from "react-native";
import { largestLetters, type Theme, texts, useTheme } from "./theme";

interface TextProps extends NativeTextProps {
  /** What the words are, which gives their size. */
  kind?: keyof typeof texts;
  tone?: "ink" | "body" | "muted" | "faint" | "link" | "error" | "onPrimary";
}

const tones: Partial<Record<keyof typeof texts, keyof Theme & TextProps["tone"]>> = {
  body: "body",
  small: "body",
  note: "muted",
  tiny: "muted",
};
const headings: TextProps["kind"][] = ["heading", "title", "section"];

/** Words on a page, in the colours of its theme. */
export function Text({ kind = "body", tone = tones[kind] ?? "ink", style, ...text }: TextProps) {
  const theme = useTheme();
  return (
    <NativeText
      accessibilityRole={headings.includes(kind) ? "header" : undefined}
      maxFontSizeMultiplier={largestLetters}
      {...text}
      style={[texts[kind], { color: theme[tone] }, style]}
    />
  );
}
