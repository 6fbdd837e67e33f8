/*
 * Plays a reader's return to a page that is still growing, with the saved offset of 900 held until
 * the page can reach it or a finger takes over.
 */
import { createScrollMemory } from "./scrollMemory";

test("a page scrolls back once it has grown tall enough", () => {
  const offsets = new Map<string, number>();
  const before = createScrollMemory(offsets, "page");
  before.scrolled(900);
  const back = createScrollMemory(offsets, "page");
  expect(back.measured({ height: 800 })).toBe(900);
  expect(back.measured({ contentHeight: 1000 })).toBe(900);
  // The wait is still on, so this scroll must not overwrite the saved 900. It ends at a content
  // height of 900 + 800 - 2 = 1698, which 1700 reaches.
  back.scrolled(200);
  expect(offsets.get("page")).toBe(900);
  expect(back.measured({ contentHeight: 1700 })).toBe(900);
  expect(back.measured({ contentHeight: 2000 })).toBeUndefined();
  back.scrolled(300);
  expect(offsets.get("page")).toBe(300);
});

test("a finger on the page ends the wait", () => {
  const memory = createScrollMemory(new Map([["page", 900]]), "page");
  memory.dragged();
  expect(memory.measured({ height: 800, contentHeight: 5000 })).toBeUndefined();
});
