/** Films of people who look into the camera, for who has none at hand. */
export const avatarExamples = [
  { id: 1, title: "职场女主播" },
  { id: 2, title: "居家男主播" },
];

export type AvatarExample = (typeof avatarExamples)[number];

/** How a film can be made. Forms and receipts name a mode by its number. */
export const avatarModes = [
  { mode: 0, title: "标准模式", content: "口型跟随配音，保留原视频的动作和画面" },
] as const;
