import {
  characterGroups,
  exampleGroups,
  photoAvatarConfig,
  photoStyles,
} from "@/avatars/photo/photoAvatarCatalog";
import { lumoCatalog, lumoTemplateFields } from "@/commerce/catalog/lumoCatalog";
import { fashionRegistry, modelCreation } from "@/fashion/catalog/fashionRegistry";
import { asPerson } from "@/fashion/catalog/modelPresets";
import { novelFormCatalog } from "@/novels/catalog/novelFormCatalog";
import { drawingProfile } from "@/pictures/drawing/drawingProfile";
import { muscleStyles } from "@/pictures/muscle/muscleStyles";
import { portrait } from "@/pictures/portrait/portrait";
import { poster } from "@/pictures/poster/poster";
import { textSpeechRegistry } from "@/sounds/speech/textSpeechRegistry";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { orlimTemplateScreenData } from "@/templates/orlimTemplateScreenData";
import { playImageCatalog } from "@/videos/dance/playImageCatalog";
import { effectProfiles, effectTool } from "@/videos/effects/effectTools";
import { sampleMedia } from "@/videos/effects/sampleMedia";
import { examplesOf } from "@/videos/profiles/exampleCase";
import { nativeReferenceProfiles } from "@/videos/profiles/nativeReferenceProfiles";
import { orlimVideoProfiles } from "@/videos/profiles/orlimVideoProfiles";
import type { Job } from "../../studio/studio";
import { characterPictures } from "./characterPictures";
import { commercePictures } from "./commercePictures";
import { drawingPictures } from "./drawingPictures";
import { fashionPictures } from "./fashionPictures";
import { musclePictures } from "./musclePictures";
import { novelPictures } from "./novelPictures";
import { portraitPictures } from "./portraitPictures";
import { posterPictures } from "./posterPictures";
import { referencePictures } from "./referencePictures";
import { samplePictures } from "./samplePictures";
import { speechTracks } from "./speechTracks";
import { templatePictures } from "./templatePictures";
import { videoPictures } from "./videoPictures";
import { voicePictures } from "./voicePictures";

const { styles, referenceModes, examples } = drawingProfile;

test.each<[string, Map<string, Job>, string[]]>([
  [
    "characters",
    characterPictures,
    [
      ...characterGroups.flatMap(({ characterList }) => characterList),
      ...exampleGroups.flatMap(({ characterList }) => characterList),
      ...photoStyles,
      { imageUrl: photoAvatarConfig.popupUrl },
    ].map(({ imageUrl }) => imageUrl),
  ],
  [
    "drawing",
    drawingPictures,
    [
      ...styles.map(({ cover }) => cover),
      ...[...referenceModes, ...examples].map(({ imageUrl }) => imageUrl),
    ],
  ],
  [
    "uploads",
    commercePictures,
    [
      ...lumoCatalog.templates.flatMap((template) => [
        template.cover,
        template.video,
        ...(template.product_images ?? []),
        ...lumoTemplateFields(template).flatMap(({ type, example }) =>
          type === "image" ? example : [],
        ),
      ]),
      ...lumoCatalog.toolConfigurations.flatMap(({ shoppingVideos }) =>
        shoppingVideos.flatMap(({ cover, video }) => [cover, video]),
      ),
      ...lumoCatalog.entries.flatMap(({ image }) => (image.includes("/uploads/") ? image : [])),
    ],
  ],
  [
    "fashion",
    fashionPictures,
    [
      ...fashionRegistry.models,
      ...fashionRegistry.clothes,
      fashionRegistry.uploadGuides.model,
      fashionRegistry.uploadGuides.cloth,
      ...modelCreation.presets.map(({ url }) => ({ url: asPerson(url) })),
    ].map(({ url }) => url),
  ],
  ["muscle", musclePictures, [...muscleStyles[1], ...muscleStyles[2]].map(({ url }) => url)],
  [
    "portrait",
    portraitPictures,
    [...portrait.headList, ...portrait.detailList.flatMap(({ detailList }) => detailList)].map(
      ({ imageUrl }) => imageUrl,
    ),
  ],
  [
    "novels",
    novelPictures,
    Object.values(novelFormCatalog.profiles)
      .flat()
      .flatMap(({ configList, music }) => [
        ...configList.flatMap(({ styleList }) => styleList.map(({ cover }) => cover)),
        ...music.flatMap(({ bgmList }) => bgmList.flatMap(({ url, imageUrl }) => [url, imageUrl])),
      ]),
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
  [
    "references",
    referencePictures,
    nativeReferenceProfiles
      .flatMap(examplesOf)
      .flatMap(({ imageUrl, videoUrl, imageList = [] }) => [imageUrl, videoUrl, ...imageList]),
  ],
  [
    "samples",
    samplePictures,
    [
      ...playImageCatalog.flatMap(({ items }) => items),
      ...effectProfiles.flatMap((id) => effectTool(id).groups).flatMap(({ items }) => items),
    ].flatMap((item) => {
      const { imageUrl, videoUrl } = sampleMedia(item.id);
      return "isStill" in item && item.isStill ? imageUrl : [imageUrl, videoUrl];
    }),
  ],
  [
    "videos",
    videoPictures,
    orlimVideoProfiles
      .flatMap(examplesOf)
      .flatMap(({ imageUrl, videoUrl, imageList = [] }) => [imageUrl, videoUrl, ...imageList]),
  ],
  [
    "voices",
    voicePictures,
    textSpeechRegistry.voices.flatMap(({ avatar, tryUrl }) => [avatar, tryUrl]),
  ],
  ["tracks", speechTracks, textSpeechRegistry.music.map(({ url }) => url)],
])("the files of the %s page are those that it names", (page, pictures, addresses) => {
  const names = addresses.map((address) => {
    const { pathname, search } = new URL(address);
    return pathname.replace(`/${page}/`, "") + search;
  });
  expect([...pictures.keys()].sort()).toEqual([...new Set(names)].sort());
});
