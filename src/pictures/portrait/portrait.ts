import { assetOrigin } from "@/core/settings";
import { popularPortraits, portraitChannels, portraitStyles } from "./portraitStyles";

const media = (name: string | number) => `${assetOrigin}/portrait/${name}.jpg`;

const templatesOf = (channelId: number) =>
  portraitStyles
    .filter(({ categoryIds }) => categoryIds.includes(channelId))
    .map(({ id, title }) => ({ id, title, imageUrl: media(id) }));

const rankOf = ({ id }: { id: number }) => popularPortraits.indexOf(id);
const popular = templatesOf(100).sort((one, other) => rankOf(one) - rankOf(other));

/** What the portrait tool shows: its channels, and banners that lead to some of them. */
export const portrait = {
  headList: portraitChannels
    .filter(({ hasBanner }) => hasBanner)
    .map(({ id, name }) => ({ id, name, imageUrl: media(`banner-${id}`) })),
  detailList: [
    { id: 100, name: "热门", detailList: popular },
    ...portraitChannels.map(({ id, name }) => ({ id, name, detailList: templatesOf(id) })),
  ],
};

export type PortraitTemplate = (typeof popular)[number];

const templates = portrait.detailList.flatMap(({ detailList }) => detailList);
export const findPortrait = (id: number) => templates.find((template) => template.id === id);
