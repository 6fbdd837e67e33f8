/*
 * Loads the Expo config once for each product, runs its Android mods without writing files, and
 * hands the resulting package name and manifest metadata to `allowsNativeUpdater`. A config and an
 * updater check that disagree about a product fail here.
 */
import { AndroidConfig, compileModsAsync } from "expo/config-plugins";
import { allowsNativeUpdater, type Product } from "@/core/products";

/** What the Android project of a product would say. */
async function generate(product: Product) {
  process.env.TARVO_PRODUCT = product;
  // The config reads TARVO_PRODUCT while it loads. A module left in the cache would still describe
  // the previous product.
  jest.resetModules();
  const { default: config } = await import("./app.config");
  const introspection = {
    projectRoot: __dirname,
    platforms: ["android" as const],
    introspect: true,
  };
  const { _internal, android } = await compileModsAsync(config, introspection);
  return { manifest: _internal?.modResults.android.manifest, android };
}

test.each<Product>(["merged", "orlim", "lumo"])(
  "the app %s takes the updater in its own package",
  async (product) => {
    const { manifest, android } = await generate(product);
    const meta = (name: string) =>
      AndroidConfig.Manifest.getMainApplicationMetaDataValue(manifest, `tarvo.${name}`);
    const packageName = android?.package;
    const updater = { packageName, productId: meta("product"), updateRoot: meta("updateRoot") };
    expect(allowsNativeUpdater(product, updater)).toBe(true);
  },
);
