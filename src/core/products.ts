import * as v from "valibot";
import buildTable from "./builds.json";
import { reader } from "./records";
import { downloadOrigin } from "./settings";

/** Both editions in one app, the standard edition alone, or the commerce edition alone. */
export type Product = keyof typeof buildTable;

export const appVersion = "0.1.8";

const readProduct = reader(
  v.optional(v.picklist(["merged", "orlim", "lumo"]), "merged"),
  "手机产品构建配置无效",
);

export const readMobileProduct = (extra: Record<string, unknown> = {}): Product =>
  readProduct(extra.tarvoProduct);

export const productCommerceEdition = (product: Product, stored?: string | null) =>
  product === "lumo" || (product === "merged" && stored === "commerce");

export const usesEditionPreference = (product: Product) => product === "merged";

/** Where a product's updates are published. */
export const updateRoot = (product: Product) =>
  `${downloadOrigin}/${buildTable[product].downloadDirectory}/`;

/** Only the updater of the same product may replace this app. */
export function allowsNativeUpdater(product: Product, updater: unknown): boolean {
  if (typeof updater !== "object" || updater === null || Array.isArray(updater)) return false;
  const identity = {
    packageName: buildTable[product].packageName,
    productId: product,
    updateRoot: updateRoot(product),
  };
  const names = ["packageName", "productId", "updateRoot"] as const;
  const isNamed = names.some((name) => Reflect.get(updater, name) !== undefined);
  if (product === "merged" && !isNamed) return true;
  return names.every((name) => Reflect.get(updater, name) === identity[name]);
}
