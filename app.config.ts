import type { ExpoConfig } from "expo/config";
import {
  AndroidConfig,
  type ConfigPlugin,
  withAndroidManifest,
  withAndroidStyles,
  withAppBuildGradle,
} from "expo/config-plugins";
import manifest from "./package.json";
import builds from "./src/core/builds.json";

const product = process.env.TARVO_PRODUCT ?? "merged";
if (!(product in builds)) throw new Error(`TARVO_PRODUCT is one of ${Object.keys(builds)}`);
const { displayName, slug, packageName, downloadDirectory, version, versionCode } =
  builds[product as keyof typeof builds];
const { TARVO_GATEWAY: gateway, TARVO_DOWNLOAD_ORIGIN: downloadOrigin } = process.env;

/** 108 for 0.1.8. Phones take only a package whose code is higher than that of the installed one. */
const codeOf = (version: string) =>
  version.split(".").reduce((code, part) => code * 100 + Number(part), 0);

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

/** Tells the updater in `modules/` whose updates it installs, and where they are published. */
const withUpdates: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    const origin = downloadOrigin || "https://download.tarvo.test";
    const identity = {
      "tarvo.product": product,
      "tarvo.updateRoot": `${origin}/${downloadDirectory}/`,
      "tarvo.gateway": gateway,
    };
    for (const [name, value] of Object.entries(identity)) {
      // An earlier build may have left its own.
      AndroidConfig.Manifest.removeMetaDataItemFromMainApplication(app, name);
      if (value) AndroidConfig.Manifest.addMetaDataItemToMainApplication(app, name, value);
    }
    return mod;
  });

/** The generated project would sign releases with a key that everybody has. */
const withReleaseKey: ConfigPlugin = (config) =>
  withAppBuildGradle(config, (mod) => {
    const line = '\napply from: "../../scripts/releaseKey.gradle"\n';
    if (!mod.modResults.contents.includes(line)) mod.modResults.contents += line;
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
    versionCode: versionCode ?? codeOf(manifest.version),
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
    gateway,
    accountOrigin: process.env.TARVO_ACCOUNT_ORIGIN,
    websiteOrigin: process.env.TARVO_WEBSITE_ORIGIN,
    assetOrigin: process.env.TARVO_ASSET_ORIGIN,
    downloadOrigin,
    mediaHostPattern: process.env.TARVO_MEDIA_HOST_PATTERN,
    auditionHosts: process.env.TARVO_AUDITION_HOSTS,
    videoLinkHosts: process.env.TARVO_VIDEO_LINK_HOSTS,
    analysisVideoHosts: process.env.TARVO_ANALYSIS_VIDEO_HOSTS,
    feedbackFormUrl: process.env.TARVO_FEEDBACK_URL,
  },
  experiments: { reactCompiler: true },
};

export default withThemeColors(withReleaseKey(withUpdates(config)), {
  // The caret, and the handles around chosen text.
  colorAccent: "#2862ff",
  // Shows for a moment between the splash and the first page.
  "android:windowBackground": dark,
});
