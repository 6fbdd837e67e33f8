import { type Canvas, createCanvas, loadImage } from "@napi-rs/canvas";
import { modelPresets } from "@/fashion/catalog/modelPresets";
import { createEasel, readings } from "../../../studio/studio";

const easel = createEasel(1);
afterAll(() => easel.close());

const [width, height] = [120, 160];

/** What colour a dot has, as people would say. */
function nameOf([red = 0, green = 0, blue = 0]: number[]): string {
  const light = Math.max(red, green, blue),
    dark = Math.min(red, green, blue);
  if (light < 75) return "black";
  if (light - dark < 25 && dark > 150) return "white";
  return blue === light ? "blue" : green === light ? "green" : "brown";
}

/** The colour that most dots of a small square have. */
function colourAt(picture: Canvas, x: number, y: number): string | undefined {
  const side = 5;
  const { data } = picture
    .getContext("2d")
    .getImageData(Math.round(x * width) - 2, Math.round(y * height) - 2, side, side);
  const names = Array.from({ length: side * side }, (_, dot) =>
    nameOf([...data.subarray(4 * dot, 4 * dot + 3)]),
  );
  const countOf = (name: string) => names.filter((one) => one === name).length;
  return names.sort((one, other) => countOf(other) - countOf(one))[0];
}

/** What the words of each example say is worn above and below the waist; a dress or nothing said is left out. */
const worn: Record<string, readonly [above: string, below: string]> = {
  青春少年: ["black", "white"],
  小男孩: ["blue", "blue"],
  户外男模: ["green", "brown"],
  商务男模: ["black", "black"],
  运动男模: ["black", "black"],
  商务女模: ["white", "white"],
};

async function drawModel(text: string): Promise<Canvas> {
  const drawn = await easel.draw({ kind: "model", text, seed: 2, width, height });
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(await loadImage(drawn), 0, 0, width, height);
  return canvas;
}

test.each(modelPresets)("$name comes out as the words say", async ({ name, prompt }) => {
  expect(readings.undrawableAlone(prompt, true)).toBeUndefined();
  const model = await drawModel(prompt);
  const seen = [colourAt(model, 0.55, 0.42), colourAt(model, 0.55, 0.72)];
  if (worn[name]) expect(seen).toEqual(worn[name]);
});

test("a coat hangs below the hips, and a jacket ends there", async () => {
  const below = async (top: string) =>
    colourAt(await drawModel(`女模特，黑色${top}，白色裤子`), 0.47, 0.7);
  expect([await below("大衣"), await below("夹克")]).toEqual(["black", "white"]);
});

test("below an open jacket one sees the shirt that was told of", async () => {
  const shirts = ["蓝色衬衫", "绿色T恤"].map(async (shirt) =>
    colourAt(await drawModel(`男模特，黑色西装，${shirt}`), 0.5, 0.29),
  );
  expect(await Promise.all(shirts)).toEqual(["blue", "green"]);
});

test.each([
  ["黑人男模特，穿白色背心", undefined],
  ["一对双胞胎女孩，穿粉色连衣裙", "双胞胎女孩"],
  ["女模特抱着一只猫", "猫"],
  ["女模特骑着白马", "骑着白马"],
  ["女模特，拎一个包", "包"],
  ["小男孩穿恐龙睡衣", "恐龙睡衣"],
])("of “%s” the picture of a model would lack %s", (wish, missing) => {
  expect(readings.undrawableAlone(wish, true)?.name).toBe(missing);
});
