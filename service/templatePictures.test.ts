import { orlimTemplates } from "@/catalog/templates/orlimTemplateCatalog";
import { orlimTemplateScreenData } from "@/catalog/templates/orlimTemplateScreenData";
import { templatePictures } from "./templatePictures";

test("every picture and film that the templates name can be made", () => {
  const addresses = [
    ...orlimTemplates.flatMap(({ avatarUrl, imageUrl, detailUrl, imageList = [] }) => [
      avatarUrl,
      imageUrl,
      detailUrl,
      ...imageList,
    ]),
    ...orlimTemplateScreenData.banners.map(({ displayUrl }) => displayUrl),
  ];
  const names = addresses.map((address) => new URL(address).pathname.replace("/templates/", ""));
  expect(names.filter((name) => !templatePictures.has(name))).toEqual([]);
});
