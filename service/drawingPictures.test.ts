import { drawingProfile } from "@/tools/image/drawing/drawingProfile";
import { drawingPictures } from "./drawingPictures";

test("every picture that the drawing page names can be painted", () => {
  const { styles, referenceModes, examples } = drawingProfile;
  const addresses = [
    ...styles.map(({ cover }) => cover),
    ...[...referenceModes, ...examples].map(({ imageUrl }) => imageUrl),
  ];
  const names = addresses.map((address) => new URL(address).pathname.replace("/drawing/", ""));
  expect([...drawingPictures.keys()].sort()).toEqual(names.sort());
});
