import { grimacing } from "./grimaces";

const moments = Array.from({ length: 60 }, (_, at) => at / 10);
const playOf = (title: string, seed = 1) => moments.map(grimacing(title, seed));

test("brows dance, and eyes that can't open stay shut", () => {
  const brows = playOf("欢快抖眉毛").map((mien) => mien.brows?.[0] ?? 0);
  expect(Math.max(...brows) - Math.min(...brows)).toBeGreaterThan(0.8);
  expect(playOf("不能睁开眼").every(({ eyes }) => eyes[0] === 1 && eyes[1] === 1)).toBe(true);
});

test("templates that share a title don't play the same", () => {
  const plays = [92004, 92007, 92008].map((id) => JSON.stringify(playOf("抖音热门", id)));
  expect(new Set(plays).size).toBe(3);
});
