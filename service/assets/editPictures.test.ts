import { mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { imageEdits } from "@/pictures/instruction/imageEdits";
import { interior } from "@/pictures/interior/interior";
import { translationEntryConfig } from "@/pictures/translation/translationEntryConfig";
import { createAssetFiles } from "./assetFiles";
import { createAssets } from "./assets";

test("every picture of the tools that change photos is there", async () => {
  const folder = mkdtempSync(join(tmpdir(), "assets-"));
  const nothing = { draw: async () => Buffer.alloc(0) };
  const host = createAssets(createAssetFiles({ folder, painter: nothing }));
  const { cover, items } = translationEntryConfig;
  const addresses = [
    ...Object.values(imageEdits)
      .flat()
      .flatMap(({ imageUrl, serverUrl }) => [imageUrl, serverUrl]),
    ...interior.materialCategoryList
      .flatMap((scene) => [scene, ...scene.detailList])
      .map(({ imageUrl }) => imageUrl),
    cover,
    ...items.flatMap((item) => [item.cover, item.icon]),
  ];
  const replies = await Promise.all(
    addresses.map(async (address) => ({
      address,
      status: (await host.request(address)).status,
    })),
  );
  expect(replies.filter(({ status }) => status !== 200)).toEqual([]);
});
