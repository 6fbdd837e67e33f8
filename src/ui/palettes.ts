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
  folder: { fill: "#fff6e6", icon: "#e8990c" },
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

/** Thin layers between a picture and what stands on it. */
export const veils = { light: "#ffffff14", dark: "#00000073" } as const;

/** Lights in the place of something that is being made. */
export const glow = { blue: "#2862ff", violet: "#8f5bff", teal: "#16b8c9" } as const;

/** Where a film shows what a tool does. */
export const guide = { page: "#000000", outline: { from: "#4c7dff", to: "#b45cff" } } as const;

/** Behind the photo that is to speak: a cool light, and a warm one once there is a photo. */
export const photoStage = {
  empty: { from: "#39424a", middle: { color: "#242a2e", offset: 0.5 }, to: orlim.page },
  chosen: { from: "#402b2d", middle: { color: "#303437", offset: 0.5 }, to: orlim.page },
} as const;

/** Marks on examples of what to do and what not. */
export const verdicts = { good: "#1fa463", bad: "#d8453e" } as const;

/** Words on a picture. */
export const caption = { ink: "#ffffff", shadow: "#000000" } as const;

/** The card that says who is signed in, with the team's figures on a panel. */
export const accountCard = {
  ground: { from: "#e1dfff", middle: { color: "#c9c7e6", offset: 0.48 }, to: "#aaa5d4" },
  ring: "#ffffff",
  words: { ink: "#24213f", muted: "#565279", raised: "#ffffff66" },
  panel: { surface: "#211f36", line: "#45426a", ink: "#ffffff", muted: "#a6a3c4" },
} as const;

/** The large cards at the top of the home page. */
export const heroCard = { panel: "#d6d6d6", title: "#ffffff", description: "#b4b8ba" } as const;

/** Behind the two ways into video creation, with the colour of the icon on it. */
export const entryCards = {
  blue: { from: "#1c3558", to: "#1a2030", icon: "#3485ff" },
  violet: { from: "#352e60", to: "#201e30", icon: "#7664ff" },
} as const;

/** The cards of the writing tools, one colour after another; and the glow behind a tool's page. */
export const writingCards = [
  { from: "#22304a", to: "#1b1d1f", accent: "#7ea2ff" },
  { from: "#332a4a", to: "#1b1d1f", accent: "#b49bff" },
  { from: "#1f3a3c", to: "#1b1d1f", accent: "#6fd3cf" },
  { from: "#402e24", to: "#1b1d1f", accent: "#ffb27a" },
] as const;

/** The bar with the tabs, which floats over the pages. */
export const dock = {
  bar: "#494b49e8",
  tab: "#646763aa",
  label: "#d1d3d0",
  selected: mobile.primary,
  onSelected: "#ffffff",
  assistant: "#333638",
} as const;
