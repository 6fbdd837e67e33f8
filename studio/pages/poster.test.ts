/*
 * Paints the same small poster with and without a date, and expects the date to darken its lowest
 * 8 rows by more than 30 percent.
 */
import { lumaOf } from "../renderer/colour";
import { meanOf } from "../renderer/paint";
import { drawPoster } from "./poster";

test("a poster of nothing but its title still tells when and where", async () => {
  const lightBelow = async (text: string) =>
    lumaOf(meanOf(await drawPoster({ text, seed: 3, width: 90, height: 120 }), 0, 112, 90, 8));
  const title = "极简海报，标题“重新开始”";
  const told = await lightBelow(`${title}，10月8日上午九点`);
  // Small print stands on a dark ground.
  expect(told).toBeLessThan(0.7 * (await lightBelow(title)));
});
