import { imageEdits } from "@/pictures/instruction/imageEdits";
import { interior } from "@/pictures/interior/interior";
import { translationEntryConfig } from "@/pictures/translation/translationEntryConfig";
import { createService } from "../service";

test("every picture of the tools that change photos is there", async () => {
  const service = createService({ now: Date.now });
  const { cover, items } = translationEntryConfig;
  const addresses = [
    ...Object.values(imageEdits)
      .flatMap(({ materialList }) => materialList)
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
      status: (await service.request(address)).status,
    })),
  );
  expect(replies.filter(({ status }) => status !== 200)).toEqual([]);
});
