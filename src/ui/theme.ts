import { createContext, use } from "react";
import { lumoPalette, mobile, orlim, orlimAccount } from "./palettes";

/** What every control needs to stand on a page, whatever the page looks like. */
export interface Theme {
  page: string;
  /** Cards and groups on the page, and what stands out from them. */
  surface: string;
  raised: string;
  line: string;
  ink: string;
  body: string;
  muted: string;
  faint: string;
  /** Line icons of menus. */
  icon: string;
  /** Words that can be tapped, and the button that matters most. */
  link: string;
  primary: string;
  onPrimary: string;
  error: string;
  /** Behind a message about a failure. */
  errorFill: string;
  /** Over the page, under a sheet or a dialog. */
  shade: string;
  isDark: boolean;
}

/** The standard edition. */
export const dark: Theme = {
  page: orlim.page,
  surface: orlim.surface,
  raised: orlim.raised,
  line: orlim.edge,
  ink: orlim.ink,
  body: orlim.secondary,
  muted: orlim.muted,
  faint: orlimAccount.faint,
  icon: orlimAccount.icon,
  // The primary blue is too dark to be read as text on a dark page.
  link: "#7ea2ff",
  primary: orlim.primary,
  onPrimary: orlim.onPrimary,
  error: orlim.error,
  errorFill: "#ffb5a414",
  shade: "#000000a6",
  isDark: true,
};

/** Where templates are chosen by their pictures: the words are brighter. */
export const gallery: Theme = {
  ...dark,
  surface: "#1c1e1e",
  ink: "#ffffff",
  muted: "#9da2a7",
};

/** For what is made by the finest means. */
export const golden: Theme = {
  ...dark,
  link: "#f3d594",
  primary: "#ecc67f",
  onPrimary: "#2b2112",
};

/** The team's files, and the pages that follow the desktop client. */
export const light: Theme = {
  page: mobile.page,
  surface: mobile.surface,
  raised: mobile.page,
  line: mobile.line,
  ink: mobile.ink,
  body: mobile.body,
  muted: mobile.muted,
  faint: mobile.faint,
  icon: mobile.icon,
  link: mobile.primary,
  primary: mobile.primary,
  onPrimary: "#ffffff",
  error: "#d8453e",
  errorFill: "#d8453e14",
  shade: "#0000007a",
  isDark: false,
};

/** The commerce edition. */
export const commerce: Theme = {
  page: lumoPalette.page,
  surface: lumoPalette.surface,
  raised: lumoPalette.raised,
  line: lumoPalette.line,
  ink: lumoPalette.ink,
  body: lumoPalette.muted,
  muted: lumoPalette.hint,
  faint: lumoPalette.disabledText,
  icon: lumoPalette.muted,
  link: lumoPalette.mint,
  primary: lumoPalette.mint,
  onPrimary: lumoPalette.onMint,
  error: lumoPalette.error,
  errorFill: "#ffb8aa14",
  shade: "#000000a6",
  isDark: true,
};

const Current = createContext(dark);

/** Around a page that isn't dark: `<Themed value={light}>`. */
export const Themed = Current;
export const useTheme = () => use(Current);

/** Some phones double their letters; the pages hold together up to this. */
export const largestLetters = 1.3;

/** Sizes of text, by what the words are. */
export const texts = {
  /** A sum that is to be agreed to. */
  price: { fontSize: 34, lineHeight: 42, fontWeight: "700" },
  heading: { fontSize: 22, lineHeight: 30, fontWeight: "700" },
  title: { fontSize: 17, lineHeight: 24, fontWeight: "600" },
  section: { fontSize: 16, lineHeight: 22, fontWeight: "600" },
  /** Entries of lists, and what the user writes. */
  entry: { fontSize: 15, lineHeight: 21 },
  body: { fontSize: 14, lineHeight: 22 },
  small: { fontSize: 13, lineHeight: 20 },
  note: { fontSize: 12, lineHeight: 18 },
  tiny: { fontSize: 11, lineHeight: 16 },
} as const;

export const spaces = { tight: 4, small: 8, medium: 12, large: 16, wide: 24 } as const;
export const radii = { control: 10, card: 12, group: 20, sheet: 22, round: 999 } as const;
