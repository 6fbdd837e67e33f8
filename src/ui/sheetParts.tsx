import type { ReactNode } from "react";
import {
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { pageWide } from "./pageWidth";
import { SafePage } from "./SafePage";
import { UIIcon } from "./UIIcon";

interface SheetLook {
  page: string;
  panel: string;
  ink: string;
  label: string;
  body: string;
  muted: string;
  link: string;
  line: string;
  error: string;
  field: string;
  tile: string;
  fieldEdge: string;
  checkboxEdge: string;
  primary: string;
  onPrimary: string;
  primaryRadius: number;
}

/** The entries from which screens build the content of their sheets, in one look. */
export function createSheetStyles(look: SheetLook) {
  const row: ViewStyle = { flexDirection: "row", alignItems: "center" };
  const listEntry: ViewStyle = {
    ...row,
    minHeight: 52,
    gap: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: look.line,
  };
  const text = (fontSize: number, color: string): TextStyle => ({ fontSize, color });
  return StyleSheet.create({
    page: { gap: 20 },
    section: { gap: 12 },
    sectionTitle: { ...text(16, look.ink), fontWeight: "600" },
    label: { ...text(14, look.label), fontWeight: "500" },
    body: { ...text(14, look.body), lineHeight: 22 },
    note: { ...text(12, look.muted), lineHeight: 18 },
    muted: text(14, look.muted),
    blue: text(14, look.link),
    error: { ...text(13, look.error), lineHeight: 20 },
    input: {
      ...text(15, look.ink),
      minHeight: 46,
      paddingHorizontal: 14,
      paddingVertical: 11,
      borderRadius: 10,
      borderWidth: 1,
      borderColor: look.fieldEdge,
      backgroundColor: look.field,
    },
    field: { gap: 8 },
    selectRow: { ...listEntry, justifyContent: "space-between" },
    value: { ...text(14, look.body), flex: 1, textAlign: "right" },
    arrow: text(18, look.muted),
    textButton: { minWidth: 44, minHeight: 44, alignItems: "center", justifyContent: "center" },
    primary: {
      minHeight: 48,
      paddingHorizontal: 20,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: look.primaryRadius,
      backgroundColor: look.primary,
    },
    white: { ...text(15, look.onPrimary), fontWeight: "600" },
    disabled: { opacity: 0.45 },
    heading: { ...row, minHeight: 44, justifyContent: "space-between", gap: 12 },
    footer: {
      ...row,
      justifyContent: "space-between",
      gap: 16,
      paddingTop: 12,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: look.line,
    },
    choice: { ...listEntry, minHeight: 56, paddingVertical: 8 },
    choiceInfo: { flex: 1, gap: 3 },
    choiceText: text(15, look.body),
    chosen: { ...text(15, look.link), fontWeight: "600" },
    price: { ...text(20, look.link), fontWeight: "700" },
    unit: text(12, look.muted),
    consent: { ...row, minHeight: 44, gap: 10 },
    consentText: { ...text(13, look.body), flex: 1, lineHeight: 20 },
    checkbox: {
      width: 18,
      height: 18,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 5,
      borderWidth: 1,
      borderColor: look.checkboxEdge,
    },
    checked: { borderColor: look.primary, backgroundColor: look.primary },
    sample: { ...listEntry, minHeight: 60, paddingVertical: 8 },
    sampleIcon: {
      width: 42,
      height: 42,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 10,
      backgroundColor: look.tile,
    },
    sheet: { ...pageWide, flex: 1, backgroundColor: look.page },
    header: {
      ...row,
      height: 52,
      paddingHorizontal: 16,
      justifyContent: "space-between",
    },
    back: { minWidth: 38, minHeight: 44, justifyContent: "center" },
    title: { ...text(17, look.ink), flex: 1, fontWeight: "600", textAlign: "center" },
    content: { padding: 16, paddingBottom: 32, gap: 20 },
    shade: { flex: 1, justifyContent: "flex-end", backgroundColor: "#0000007a" },
    dialog: {
      ...pageWide,
      paddingTop: 10,
      paddingHorizontal: 16,
      paddingBottom: 16,
      gap: 14,
      borderTopLeftRadius: 18,
      borderTopRightRadius: 18,
      backgroundColor: look.panel,
    },
  });
}

type SheetStyles = ReturnType<typeof createSheetStyles>;

export interface VoiceSheetProps {
  visible: boolean;
  title: string;
  onClose(): void;
  backLabel?: string;
  children?: ReactNode;
}

interface SheetPageProps extends VoiceSheetProps {
  styles: SheetStyles;
  backMark: ReactNode;
}

export function SheetPage(props: SheetPageProps) {
  const { styles, backMark, backLabel, visible, title, onClose, children } = props;
  return (
    <Modal
      visible={visible}
      animationType="slide"
      backdropColor={styles.sheet.backgroundColor}
      onRequestClose={onClose}
    >
      <SafePage style={styles.sheet}>
        <View style={styles.header}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={backLabel}
            style={styles.back}
            onPress={onClose}
          >
            {backMark}
          </Pressable>
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          <View style={balance} />
        </View>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          {children}
        </ScrollView>
      </SafePage>
    </Modal>
  );
}

/** As wide as the back control, so that the title stays in the middle. */
const balance: ViewStyle = { width: 38 };

export interface VoiceConsentProps {
  checked: boolean;
  onChange(): void;
  label: string;
  /** What stands beside the box, where that isn't the label. */
  text?: string;
  disabled?: boolean;
}

interface ConsentProps extends VoiceConsentProps {
  styles: SheetStyles;
  tick: string;
}

export function Consent({
  styles,
  tick,
  checked,
  onChange,
  label,
  text = label,
  disabled = false,
}: ConsentProps) {
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={checked}
      disabled={disabled}
      style={styles.consent}
      onPress={onChange}
    >
      <View style={[styles.checkbox, checked && styles.checked]}>
        {checked && <UIIcon name="check" size={13} color={tick} />}
      </View>
      <Text style={styles.consentText}>{text}</Text>
    </Pressable>
  );
}
