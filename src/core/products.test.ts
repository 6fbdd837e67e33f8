import manifest from "../../package.json";
import {
  allowsNativeUpdater,
  appVersion,
  type Product,
  productCommerceEdition,
  readMobileProduct,
  updateRoot,
} from "./products";

test("names the version of the app", () => expect(appVersion).toBe(manifest.version));

test("a build without a product is the merged one, a wrong product does not start", () => {
  expect([readMobileProduct(), readMobileProduct({ tarvoProduct: "lumo" })]).toEqual([
    "merged",
    "lumo",
  ]);
  for (const tarvoProduct of [null, "", "Merged", 1]) {
    expect(() => readMobileProduct({ tarvoProduct })).toThrow("手机产品构建配置无效");
  }
});

test.each<[Product, string | undefined, boolean]>([
  ["merged", undefined, false],
  ["merged", "standard", false],
  ["merged", "commerce", true],
  ["orlim", "commerce", false],
  ["lumo", undefined, true],
])("%s with the choice %s", (product, stored, isCommerce) => {
  expect(productCommerceEdition(product, stored)).toBe(isCommerce);
});

const identity = (product: Product, packageName: string) => ({
  packageName,
  productId: product,
  updateRoot: updateRoot(product),
});

test.each<[string, Product, unknown, boolean]>([
  ["none", "merged", undefined, false],
  ["a list", "merged", [], false],
  ["one without a name", "merged", {}, true],
  ["one without a name", "orlim", {}, false],
  ["its own", "orlim", identity("orlim", "com.tarvo.orlim"), true],
  ["another product's", "orlim", identity("lumo", "com.tarvo.lumo"), false],
  ["half its own", "merged", { productId: "merged" }, false],
])("an updater that is %s, in %s", (_, product, updater, isAllowed) => {
  expect(allowsNativeUpdater(product, updater)).toBe(isAllowed);
});
