import { drawingProfile } from "@/pictures/drawing/drawingProfile";
import { muscleStyles } from "@/pictures/muscle/muscleStyles";
import { portrait } from "@/pictures/portrait/portrait";
import { poster } from "@/pictures/poster/poster";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { orlimTemplateScreenData } from "@/templates/orlimTemplateScreenData";
import type { Job } from "../studio/jobs";
import { drawingPictures } from "./drawingPictures";
import { musclePictures } from "./musclePictures";
import { portraitPictures } from "./portraitPictures";
import { posterPictures } from "./posterPictures";
import { templatePictures } from "./templatePictures";

const { styles, referenceModes, examples } = drawingProfile;

test.each<[string, Map<string, Job>, string[]]>([
  [
    "drawing",
    drawingPictures,
    [
      ...styles.map(({ cover }) => cover),
      ...[...referenceModes, ...examples].map(({ imageUrl }) => imageUrl),
    ],
  ],
  ["muscle", musclePictures, [...muscleStyles[1], ...muscleStyles[2]].map(({ url }) => url)],
  [
    "portrait",
    portraitPictures,
    [...portrait.headList, ...portrait.detailList.flatMap(({ detailList }) => detailList)].map(
      ({ imageUrl }) => imageUrl,
    ),
  ],
  ["poster", posterPictures, poster.examples.map(({ imageUrl }) => imageUrl)],
  [
    "templates",
    templatePictures,
    [
      ...orlimTemplates.flatMap(({ avatarUrl, imageUrl, detailUrl, imageList = [] }) => [
        avatarUrl,
        imageUrl,
        detailUrl,
        ...imageList,
      ]),
      ...orlimTemplateScreenData.banners.map(({ displayUrl }) => displayUrl),
    ],
  ],
])("the pictures of the %s page are those that it names", (page, pictures, addresses) => {
  const names = addresses.map((address) => new URL(address).pathname.replace(`/${page}/`, ""));
  expect([...pictures.keys()].sort()).toEqual([...new Set(names)].sort());
});
