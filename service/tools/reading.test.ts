import { createEasel } from "../../studio/studio";
import { read } from "./reading";

const easel = createEasel(1);
afterAll(easel.close);

test("a long text is read by the studio, and tells the same", async () => {
  const draw = jest.fn(easel.draw);
  const long = "一只橘猫在窗台上晒太阳。".repeat(20);
  for (const text of ["一只橘猫", `${long}一只麒麟踏着祥云。`]) {
    const missing = await read({ draw }, "undrawable", text);
    expect(missing?.name).toBe(text === "一只橘猫" ? undefined : "麒麟");
  }
  expect(draw).toHaveBeenCalledTimes(1);
  expect(await read({ draw }, "secondsToFill", long)).toBeGreaterThan(100);
});
