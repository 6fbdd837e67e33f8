// Builds the package that users get, for the product that TARVO_PRODUCT names.
import { spawnSync } from "node:child_process";
import { copyFileSync, existsSync, mkdirSync, rmSync } from "node:fs";
import builds from "../src/core/builds.json";

const { TARVO_PRODUCT = "merged", TARVO_GATEWAY, ...settings } = process.env;
const isThere = (path = "") => path !== "" && existsSync(path);

const demands = {
  "ANDROID_HOME has to name the folder of the Android SDK": isThere(settings.ANDROID_HOME),
  "TARVO_KEYSTORE has to name the file with the app's key": isThere(settings.TARVO_KEYSTORE),
  "TARVO_KEYSTORE_PASSWORD is missing": settings.TARVO_KEYSTORE_PASSWORD,
  "TARVO_KEY_ALIAS has to name the key in that file": settings.TARVO_KEY_ALIAS,
  "TARVO_GATEWAY is for local running, a release has none": !TARVO_GATEWAY,
  [`TARVO_PRODUCT is one of ${Object.keys(builds)}`]: TARVO_PRODUCT in builds,
};
const unmet = Object.entries(demands).flatMap(([demand, isMet]) => (isMet ? [] : [demand]));
if (unmet.length > 0) {
  console.error(["No release was built:", ...unmet].join("\n  "));
  process.exit(1);
}

/** What fails says so itself. */
function run(command: string, values: string[], cwd = ".") {
  const { status } = spawnSync(command, values, { cwd, stdio: "inherit" });
  if (status !== 0) process.exit(1);
}

// Nothing of an earlier build, or of another product, gets in.
rmSync("android", { recursive: true, force: true });
run("npx", ["expo", "prebuild", "--platform", "android", "--no-install"]);
// The other types of processor are those of emulators.
run(
  "./gradlew",
  ["assembleRelease", "-PreactNativeArchitectures=armeabi-v7a,arm64-v8a"],
  "android",
);

const { slug } = builds[TARVO_PRODUCT as keyof typeof builds];
mkdirSync("build", { recursive: true });
copyFileSync("android/app/build/outputs/apk/release/app-release.apk", `build/${slug}.apk`);
console.log(`build/${slug}.apk`);
