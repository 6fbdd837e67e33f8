/*
 * Runs search and paging against the app's own catalogue, so the expected titles and lengths
 * depend on its data.
 */
import { orlimTemplates } from "./orlimTemplateCatalog";
import { orlimTemplateScreenData } from "./orlimTemplateScreenData";
import {
  channelTemplates,
  chooseChannel,
  createTemplateBrowser,
  searchRows,
  showNextPage,
} from "./templateBrowser";

// Only the ASCII colon marks a tool; with the full-width one the whole text is sought in titles,
// and nothing matches.
test.each([
  ["猫咪", ["猫咪搬砖", "猫咪做饭", "猫咪坐上露营车"]],
  ["图生视频:猫咪", ["猫咪搬砖", "猫咪做饭"]],
  ["图生视频：猫咪", []],
  [" 婚礼mv ", ["婚礼MV｜十里红妆"]],
])("a search for %p", (text, expected) => {
  expect(searchRows(text, orlimTemplates).map(({ title }) => title)).toEqual(
    expect.arrayContaining(expected),
  );
  // `arrayContaining([])` accepts any list, so emptiness needs its own check.
  expect(searchRows(text, orlimTemplates).length === 0).toBe(expected.length === 0);
});

test("a channel grows by pages to its end, and another one starts with its first", () => {
  const browser = createTemplateBrowser();
  const shown = () => channelTemplates(browser.getState());
  const { popularIds } = orlimTemplateScreenData;
  expect(shown().map(({ id }) => id)).toEqual(popularIds.slice(0, 12));

  // More steps than pages: `showNextPage` must stop by itself at the end.
  for (let step = 0; step < 40; step++) showNextPage(browser);
  const popular = orlimTemplates.filter(({ sourceCategoryIds }) => sourceCategoryIds.includes(63));
  expect(new Set(shown())).toEqual(new Set(popular));
  const others = popular.filter(({ id }) => !popularIds.includes(id));
  // The sort is stable, so unranked templates keep their catalogue order.
  expect(shown().slice(popularIds.length)).toEqual(others);

  chooseChannel(browser, 69);
  expect(shown()).toHaveLength(12);
  const first = shown();
  showNextPage(browser);
  expect(shown().slice(0, 12)).toEqual(first);
  expect(shown()).toHaveLength(24);
});
