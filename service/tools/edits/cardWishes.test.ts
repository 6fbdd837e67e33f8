import { editExamples } from "@/pictures/instruction/editExamples";
import { cards, demandKnown } from "./cardWishes";

/** Short wishes are read without it. */
const studio = { draw: jest.fn() };

const examples = (tool: 419 | 420, card: keyof typeof cards) =>
  editExamples[tool].map(({ prompt }): [keyof typeof cards, string] => [card, prompt]);

test.each<[keyof typeof cards, string]>([
  ...examples(419, "details"),
  ...examples(420, "makeover"),
  ["details", "这是贵州高山樱桃，给我生成一套电商主图和详情页。"],
  ["details", "帮我做一个好看的详情页"],
  ["details", "给高山樱桃做详情页"],
  ["details", "自己种的茄子，早上刚摘的，3块一斤，小区里送到家"],
  ["details", "闲置书桌，一米二长，放在阳台用过半年，120元自提"],
  ["makeover", "帮我看看适合什么发型"],
  ["makeover", "我是什么脸型"],
])("%s can show all of “%s”", async (card, wish) => {
  await expect(demandKnown(cards[card], wish, studio)).resolves.toBeUndefined();
});

test.each<[keyof typeof cards, string, string]>([
  ["details", "把这张沙发放进明亮的客厅，做成详情页", "客厅"],
  ["details", "为这辆露营车做详情页：停在湖边草地", "草地"],
  ["makeover", "把我变成老虎", "老虎"],
  ["makeover", "推荐六种发型", "六种发型"],
  ["makeover", "给我换个发型", "换"],
])("%s refuses “%s” before it has a price", async (card, wish, unknown) => {
  await expect(demandKnown(cards[card], wish, studio)).rejects.toThrow(unknown);
});
