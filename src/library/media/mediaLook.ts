import { mobile, orlim } from "@/ui/palettes";

export interface MediaLook {
  ink: string;
  muted: string;
  /** Behind buttons, and the empty part of a progress bar. */
  control: string;
  error: string;
}

const light: MediaLook = {
  ink: mobile.ink,
  muted: mobile.muted,
  control: mobile.page,
  error: "#d8453e",
};

const dark: MediaLook = {
  ink: orlim.ink,
  muted: orlim.muted,
  control: orlim.raised,
  error: orlim.error,
};

/** The colours of previews and players, which stand on light pages and in dark sheets. */
export const mediaLook = (isDark = false) => (isDark ? dark : light);
