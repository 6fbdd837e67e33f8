import { Text } from "react-native";
import { orlim } from "./palettes";
import {
  Consent,
  createSheetStyles,
  SheetPage,
  type VoiceConsentProps,
  type VoiceSheetProps,
} from "./sheetParts";

export const orlimSheetStyles = createSheetStyles({
  page: orlim.page,
  panel: orlim.page,
  ink: orlim.ink,
  label: orlim.ink,
  body: orlim.secondary,
  muted: orlim.muted,
  // The primary blue is too dark to be read as text on a dark page.
  link: "#7ea2ff",
  line: orlim.edge,
  error: orlim.error,
  field: orlim.raised,
  tile: orlim.raised,
  fieldEdge: orlim.raised,
  checkboxEdge: orlim.muted,
  primary: orlim.primary,
  onPrimary: orlim.onPrimary,
  primaryRadius: 24,
});

export function VoiceSheet({ backLabel = "返回", ...sheet }: VoiceSheetProps) {
  return (
    <SheetPage
      {...sheet}
      backLabel={backLabel}
      backMark={<Text style={{ color: orlim.ink, fontSize: 30, lineHeight: 36 }}>‹</Text>}
      styles={orlimSheetStyles}
    />
  );
}

export function VoiceConsent(consent: VoiceConsentProps) {
  return <Consent {...consent} styles={orlimSheetStyles} tick={orlim.onPrimary} />;
}
