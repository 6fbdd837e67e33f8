import { assetOrigin } from "@/core/settings";

const media = (name: string | number) => `${assetOrigin}/translation/${name}.png`;

const entry = (id: 335 | 336 | 337, title: string, subtitle: string) => ({
  id,
  title,
  subtitle,
  cover: media(`${id}-cover`),
  icon: media(`${id}-icon`),
});

/** The first page of the tool: a picture, and a card for each of its modes. */
export const translationEntryConfig = {
  cover: `${assetOrigin}/translation/cover.jpg`,
  items: [
    entry(335, "面对面对话", "畅快沟通全世界"),
    entry(336, "拍照翻译", "菜单/路标, 不求人"),
    entry(337, "同声传译", "交流毫无障碍"),
  ],
};

export type TranslationEntry = (typeof translationEntryConfig.items)[number];
