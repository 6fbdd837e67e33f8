import type { ReactNode } from "react";
import { KeyboardAvoidingView, Modal, Pressable, Text, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { mobile } from "./palettes";
import {
  Consent,
  createSheetStyles,
  SheetPage,
  type VoiceConsentProps,
  type VoiceSheetProps,
} from "./sheetParts";

export const sheetStyles = createSheetStyles({
  page: mobile.surface,
  panel: mobile.surface,
  ink: mobile.ink,
  label: mobile.ink,
  body: mobile.body,
  muted: mobile.muted,
  link: mobile.primary,
  line: mobile.line,
  error: "#d8453e",
  field: mobile.surface,
  tile: mobile.page,
  fieldEdge: mobile.line,
  checkboxEdge: mobile.faint,
  primary: mobile.primary,
  onPrimary: "#ffffff",
  primaryRadius: 12,
});

export function VoiceSheet({ backLabel = "返回声音克隆", ...sheet }: VoiceSheetProps) {
  return (
    <SheetPage
      {...sheet}
      backLabel={backLabel}
      backMark={<Text style={sheetStyles.blue}>返回</Text>}
      styles={sheetStyles}
    />
  );
}

interface VoiceDialogProps {
  visible: boolean;
  title: string;
  onClose(): void;
  children?: ReactNode;
}

export function VoiceDialog({ visible, title, onClose, children }: VoiceDialogProps) {
  return (
    <Modal transparent visible={visible} animationType="fade" onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={sheetStyles.shade}>
        <SafeAreaView edges={["bottom"]} style={sheetStyles.dialog}>
          <View style={sheetStyles.heading}>
            <Text numberOfLines={2} style={[sheetStyles.sectionTitle, { flex: 1 }]}>
              {title}
            </Text>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="关闭音色操作"
              style={sheetStyles.textButton}
              onPress={onClose}
            >
              <Text style={sheetStyles.muted}>取消</Text>
            </Pressable>
          </View>
          {children}
        </SafeAreaView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

export function VoiceConsent(consent: VoiceConsentProps) {
  return <Consent {...consent} styles={sheetStyles} tick="#ffffff" />;
}
