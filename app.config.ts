import type { ExpoConfig } from "expo/config";
import { AndroidConfig, type ConfigPlugin, withAndroidStyles } from "expo/config-plugins";
import manifest from "./package.json";
import builds from "./src/core/builds.json";

const product = process.env.TARVO_PRODUCT ?? "merged";
if (!(product in builds)) throw new Error(`TARVO_PRODUCT is one of ${Object.keys(builds)}`);
const { displayName, slug, packageName, version, versionCode } =
  builds[product as keyof typeof builds];

const dark = "#111315";

/** Colours for what the system draws in the app's window. */
const withThemeColors: ConfigPlugin<Record<string, string>> = (config, colors) =>
  withAndroidStyles(config, (mod) => {
    const parent = AndroidConfig.Styles.getAppThemeGroup();
    for (const [name, value] of Object.entries(colors)) {
      const item = { add: true, parent, name, value };
      mod.modResults = AndroidConfig.Styles.assignStylesValue(mod.modResults, item);
    }
    return mod;
  });

const config: ExpoConfig = {
  name: displayName,
  slug,
  version: version ?? manifest.version,
  platforms: ["android", "web"],
  orientation: "portrait",
  icon: "./assets/icon.png",
  web: { bundler: "metro", output: "single" },
  android: {
    package: packageName,
    versionCode: versionCode ?? undefined,
    adaptiveIcon: { foregroundImage: "./assets/icon-foreground.png", backgroundColor: dark },
    // Sessions and receipts belong to one phone. The rules of expo-secure-store see to it where the
    // system moves an app's data to a new phone all the same.
    allowBackup: false,
    blockedPermissions: [
      // Pictures and files come through the system's pickers, which ask for nothing.
      "android.permission.READ_EXTERNAL_STORAGE",
      "android.permission.READ_MEDIA_AUDIO",
      "android.permission.READ_MEDIA_IMAGES",
      "android.permission.READ_MEDIA_VIDEO",
      "android.permission.READ_MEDIA_VISUAL_USER_SELECTED",
      // Only a debug build shows something over other apps, and it asks for that itself.
      "android.permission.SYSTEM_ALERT_WINDOW",
    ],
  },
  plugins: [
    "expo-secure-store",
    ["expo-splash-screen", { image: "./assets/icon.png", imageWidth: 104, backgroundColor: dark }],
    // The page colours the buttons itself, so that the system needs no veil behind them.
    ["expo-navigation-bar", { enforceContrast: false }],
  ],
  extra: {
    tarvoProduct: product,
    gateway: process.env.TARVO_GATEWAY,
    accountOrigin: process.env.TARVO_ACCOUNT_ORIGIN,
    websiteOrigin: process.env.TARVO_WEBSITE_ORIGIN,
    assetOrigin: process.env.TARVO_ASSET_ORIGIN,
    downloadOrigin: process.env.TARVO_DOWNLOAD_ORIGIN,
    mediaHostPattern: process.env.TARVO_MEDIA_HOST_PATTERN,
    auditionHosts: process.env.TARVO_AUDITION_HOSTS,
    videoLinkHosts: process.env.TARVO_VIDEO_LINK_HOSTS,
    analysisVideoHosts: process.env.TARVO_ANALYSIS_VIDEO_HOSTS,
    feedbackFormUrl: process.env.TARVO_FEEDBACK_URL,
  },
  experiments: { reactCompiler: true },
};

export default withThemeColors(config, {
  // The caret, and the handles around chosen text.
  colorAccent: "#2862ff",
  // Shows for a moment between the splash and the first page.
  "android:windowBackground": dark,
});
