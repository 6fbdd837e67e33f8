import type { ExpoConfig } from "expo/config";
import manifest from "./package.json";
import builds from "./src/core/builds.json";

const product = process.env.TARVO_PRODUCT ?? "merged";
if (!(product in builds)) throw new Error(`TARVO_PRODUCT is one of ${Object.keys(builds)}`);
const { displayName, slug, packageName, version, versionCode } =
  builds[product as keyof typeof builds];

const config: ExpoConfig = {
  name: displayName,
  slug,
  version: version ?? manifest.version,
  platforms: ["android", "web"],
  orientation: "portrait",
  userInterfaceStyle: "automatic",
  icon: "./assets/icon.png",
  web: { bundler: "metro", output: "single" },
  android: {
    package: packageName,
    versionCode: versionCode ?? undefined,
    adaptiveIcon: { foregroundImage: "./assets/icon-foreground.png", backgroundColor: "#111315" },
  },
  extra: {
    tarvoProduct: product,
    gateway: process.env.TARVO_GATEWAY,
    accountOrigin: process.env.TARVO_ACCOUNT_ORIGIN,
    websiteOrigin: process.env.TARVO_WEBSITE_ORIGIN,
    assetOrigin: process.env.TARVO_ASSET_ORIGIN,
    downloadOrigin: process.env.TARVO_DOWNLOAD_ORIGIN,
    mediaHostPattern: process.env.TARVO_MEDIA_HOST_PATTERN,
    feedbackFormUrl: process.env.TARVO_FEEDBACK_URL,
  },
  experiments: { reactCompiler: true },
};

export default config;
