import { assetOrigin } from "@/core/settings";
import { interiorCatalog } from "./interiorCatalog";

const media = (name: string) => `${assetOrigin}/interior/${name}.jpg`;

/** The scenes and their styles with pictures of what comes of them. */
export const interior = {
  materialCategoryList: interiorCatalog.scenes.map(({ id, name, styles }) => ({
    id,
    name,
    imageUrl: media(`${id}`),
    detailList: styles.map((style) => ({ ...style, imageUrl: media(`${id}-${style.id}`) })),
  })),
};
