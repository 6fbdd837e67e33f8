import { StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { pageWide } from "./pageWidth";
import { dark, light, type Theme, useTheme } from "./theme";

/** What `VoiceSheet`, `VoiceDialog` and `VoiceConsent` look like, in one theme. */
function createSheetStyles(theme: Theme) {
  const row: ViewStyle = { flexDirection: "row", alignItems: "center" };
  const text = (fontSize: number, color: string): TextStyle => ({ fontSize, color });
  return StyleSheet.create({
    sheet: { ...pageWide, flex: 1, backgroundColor: theme.page },
    header: {
      ...row,
      height: 52,
      paddingHorizontal: 16,
      justifyContent: "space-between",
    },
    back: { minWidth: 38, minHeight: 44, justifyContent: "center" },
    blue: text(14, theme.link),
    title: { ...text(17, theme.ink), flex: 1, fontWeight: "600", textAlign: "center" },
    content: { padding: 16, paddingBottom: 32, gap: 20 },
    shade: { flex: 1, justifyContent: "flex-end", backgroundColor: theme.shade },
    dialog: {
      ...pageWide,
      paddingTop: 10,
      paddingHorizontal: 16,
      paddingBottom: 16,
      gap: 14,
      borderTopLeftRadius: 18,
      borderTopRightRadius: 18,
      backgroundColor: theme.surface,
    },
    heading: { ...row, minHeight: 44, justifyContent: "space-between", gap: 12 },
    sectionTitle: { ...text(16, theme.ink), fontWeight: "600" },
    textButton: { minWidth: 44, minHeight: 44, alignItems: "center", justifyContent: "center" },
    muted: text(14, theme.muted),
    consent: { ...row, minHeight: 44, gap: 10 },
    consentText: { ...text(13, theme.body), flex: 1, lineHeight: 20 },
    checkbox: {
      width: 18,
      height: 18,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 5,
      borderWidth: 1,
      borderColor: theme.faint,
    },
    checked: { borderColor: theme.primary, backgroundColor: theme.primary },
  });
}

const sheetStyles = createSheetStyles(light);
const orlimSheetStyles = createSheetStyles(dark);

/** Those that belong to the page. */
export const useSheetStyles = () => (useTheme().isDark ? orlimSheetStyles : sheetStyles);
