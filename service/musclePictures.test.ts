import { muscleStyles } from "@/catalog/toolCatalog/muscleStyles";
import { musclePictures } from "./musclePictures";

test("every picture that the muscle page names can be painted", () => {
  const addresses = [...muscleStyles[1], ...muscleStyles[2]].map(({ url }) => url);
  const names = addresses.map((address) => new URL(address).pathname.replace("/muscle/", ""));
  expect([...musclePictures.keys()].sort()).toEqual(names.sort());
});
