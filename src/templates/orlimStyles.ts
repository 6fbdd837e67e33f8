/** The colours of the templates. */
export const orlimStyles = {
  bg: "#111315",
  surface: "#1c1e1e",
  text: "#fff",
  muted: "#9da2a7",
  accent: "#2862ff",
} as const;
