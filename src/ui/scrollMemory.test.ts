import { createScrollMemory } from "./scrollMemory";

test("a page scrolls back once it has grown tall enough", () => {
  const place = { current: 0 };
  const before = createScrollMemory(place);
  before.scrolled(900);
  const back = createScrollMemory(place);
  expect(back.measured({ height: 800 })).toBe(900);
  expect(back.measured({ contentHeight: 1000 })).toBe(900);
  back.scrolled(200);
  expect(place.current).toBe(900);
  expect(back.measured({ contentHeight: 1700 })).toBe(900);
  expect(back.measured({ contentHeight: 2000 })).toBeUndefined();
  back.scrolled(300);
  expect(place.current).toBe(300);
});

test("a finger on the page ends the wait", () => {
  const memory = createScrollMemory({ current: 900 });
  memory.dragged();
  expect(memory.measured({ height: 800, contentHeight: 5000 })).toBeUndefined();
});
