/** The light look of the pages that follow the desktop client. */
export const desktop = {
  canvas: "#f3f6fb",
  surface: "#ffffff",
  edge: "#dbe2ec",
  line: "#e2eaf5",
  ink: "#172033",
  secondary: "#273650",
  muted: "#858e9e",
  primary: "#2862ff",
  active: "#1266d6",
  link: "#1677ff",
  cardRadius: 14,
  controlRadius: 8,
  titleSize: 23,
  sectionSize: 19,
  bodySize: 14,
  captionSize: 12,
  script: { fill: "#f0f6ff", icon: "#3485ff" },
  batch: { fill: "#faf4ff", icon: "#b544ff" },
  clip: { fill: "#f1f2ff", icon: "#7664ff" },
} as const;

/** The light look of the phone's own pages. */
export const mobile = {
  page: "#f4f5f7",
  surface: "#ffffff",
  ink: "#292f3a",
  body: "#535c6b",
  muted: "#8b93a1",
  faint: "#adb5c1",
  line: "#edf0f4",
  primary: desktop.primary,
  icon: "#4874c7",
  cardRadius: 12,
  groupRadius: 10,
} as const;

/** The dark look of the standard edition. */
export const orlim = {
  page: "#111315",
  surface: "#1b1d1f",
  raised: "#292c2e",
  edge: "#303437",
  ink: "#eef0f2",
  secondary: "#c3c7ca",
  muted: "#858c91",
  primary: mobile.primary,
  onPrimary: "#ffffff",
  error: "#ffb5a4",
  cardRadius: 18,
} as const;

/** `mobile` in dark: a page written against one can switch to the other. */
export const orlimAccount = {
  page: orlim.page,
  surface: orlim.surface,
  ink: orlim.ink,
  body: orlim.secondary,
  muted: orlim.muted,
  faint: "#666d72",
  line: orlim.edge,
  primary: orlim.primary,
  icon: "#dde2e5",
  cardRadius: 18,
  groupRadius: 20,
} as const satisfies Record<keyof typeof mobile, string | number>;

/** The look of the commerce edition. */
export const lumoPalette = {
  page: "#111315",
  surface: "#232827",
  raised: "#1a1f1d",
  ink: "#eef3ef",
  muted: "#b4beb8",
  hint: "#929e96",
  line: "#343b36",
  mint: "#95e2e8",
  mintEnd: "#baffd0",
  onMint: "#14372f",
  tint: "#203a31",
  onTint: "#bce9d7",
  selected: "#294c3d",
  selectedLine: "#689985",
  disabled: "#353c37",
  disabledText: "#8e9a91",
  error: "#ffb8aa",
} as const;
