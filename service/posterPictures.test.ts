import { poster } from "@/catalog/toolCatalog/poster";
import { posterPictures } from "./posterPictures";

test("every example of the poster page has its picture", () => {
  const names = poster.examples.map(({ imageUrl }) =>
    new URL(imageUrl).pathname.replace("/poster/", ""),
  );
  expect([...posterPictures.keys()]).toEqual(names);
});
