import { StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { pageWide } from "./pageWidth";
import { dark, light, type Theme, useTheme } from "./theme";

/** The entries from which screens build the content of their sheets, in one theme. */
function createSheetStyles(theme: Theme) {
  const row: ViewStyle = { flexDirection: "row", alignItems: "center" };
  const listEntry: ViewStyle = {
    ...row,
    minHeight: 52,
    gap: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.line,
  };
  const text = (fontSize: number, color: string): TextStyle => ({ fontSize, color });
  return StyleSheet.create({
    page: { gap: 20 },
    section: { gap: 12 },
    sectionTitle: { ...text(16, theme.ink), fontWeight: "600" },
    label: { ...text(14, theme.ink), fontWeight: "500" },
    body: { ...text(14, theme.body), lineHeight: 22 },
    note: { ...text(12, theme.muted), lineHeight: 18 },
    muted: text(14, theme.muted),
    blue: text(14, theme.link),
    error: { ...text(13, theme.error), lineHeight: 20 },
    input: {
      ...text(15, theme.ink),
      minHeight: 46,
      paddingHorizontal: 14,
      paddingVertical: 11,
      borderRadius: 10,
      borderWidth: 1,
      borderColor: theme.line,
      backgroundColor: theme.raised,
    },
    field: { gap: 8 },
    selectRow: { ...listEntry, justifyContent: "space-between" },
    value: { ...text(14, theme.body), flex: 1, textAlign: "right" },
    arrow: text(18, theme.muted),
    textButton: { minWidth: 44, minHeight: 44, alignItems: "center", justifyContent: "center" },
    primary: {
      minHeight: 48,
      paddingHorizontal: 20,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 24,
      backgroundColor: theme.primary,
    },
    white: { ...text(15, theme.onPrimary), fontWeight: "600" },
    disabled: { opacity: 0.45 },
    heading: { ...row, minHeight: 44, justifyContent: "space-between", gap: 12 },
    footer: {
      ...row,
      justifyContent: "space-between",
      gap: 16,
      paddingTop: 12,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: theme.line,
    },
    choice: { ...listEntry, minHeight: 56, paddingVertical: 8 },
    choiceInfo: { flex: 1, gap: 3 },
    choiceText: text(15, theme.body),
    chosen: { ...text(15, theme.link), fontWeight: "600" },
    price: { ...text(20, theme.link), fontWeight: "700" },
    unit: text(12, theme.muted),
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
    sample: { ...listEntry, minHeight: 60, paddingVertical: 8 },
    sampleIcon: {
      width: 42,
      height: 42,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 10,
      backgroundColor: theme.raised,
    },
    sheet: { ...pageWide, flex: 1, backgroundColor: theme.page },
    header: {
      ...row,
      height: 52,
      paddingHorizontal: 16,
      justifyContent: "space-between",
    },
    back: { minWidth: 38, minHeight: 44, justifyContent: "center" },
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
  });
}

export const sheetStyles = createSheetStyles(light);
export const orlimSheetStyles = createSheetStyles(dark);

/** Those that belong to the page. */
export const useSheetStyles = () => (useTheme().isDark ? orlimSheetStyles : sheetStyles);
