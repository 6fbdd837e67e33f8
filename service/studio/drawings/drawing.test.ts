import { createCanvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { studioWords, titleOf } from "../picture/promptWords";
import { drawPrompt } from "./drawing";
import { type LookName, looks } from "./looks";

const size = { width: 60, height: 80 };
const wish = { text: "橘猫在窗台上晒太阳", seed: 1, ...size };
const bytesOf = (canvas: { data(): Buffer }) => canvas.data().toString("base64");

test("each style gives a picture of its own", async () => {
  const pictures = new Set<string>();
  const isLook = (name: string): name is LookName => name in looks;
  for (const look of Object.keys(looks).filter(isLook)) {
    pictures.add(bytesOf(await drawPrompt({ ...wish, look })));
  }
  expect(pictures.size).toBe(Object.keys(looks).length);
});

test.each([
  ["a photo", 90, 120],
  ["a banner", 3000, 4],
  ["a single dot", 1, 1],
])("each use of %s changes the drawing", async (_, width, height) => {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.fillStyle = "#20c060";
  pen.fillRect(0, 0, width, height);
  const photo = canvas.toBuffer("image/png");
  const draw = async (mode?: 0 | 1 | 2) =>
    bytesOf(
      await drawPrompt({
        ...wish,
        look: "clear",
        ...(mode !== undefined && { reference: { photo, mode } }),
      }),
    );
  const plain = await draw();
  for (const mode of [0, 1, 2] as const) expect(await draw(mode)).not.toBe(plain);
});

test.each([
  ["橘猫叼着绳子救出一只小狗，人们惊叹", { kind: "animal", animal: "tabby", friend: "dog" }],
  ["清晨的咖啡店里，一只橘猫在打瞌睡，窗外下雨", { kind: "animal", animal: "tabby" }],
  ["海边回头微笑的少女", { kind: "person" }],
  ["戴耳机的男生坐在地铁里看书", { kind: "person", holds: "headphones" }],
  ["外婆的手工小笼包", { kind: "thing", thing: "buns" }],
  ["一杯草莓奶昔，粉色背景", { kind: "thing", thing: "bubbletea" }],
  ["新品海报，一瓶气泡水立在碎冰上，柠檬环绕", { kind: "thing", thing: "bottle" }],
  ["儿童绘本：小熊种下一颗种子", { kind: "animal", animal: "bear" }],
  ["青绿山水长卷的一角", { kind: "view" }],
])("“%s” is about what a reader would say", (prompt, subject) => {
  expect(readBrief(studioWords(prompt), 1).subject).toMatchObject(subject);
});

test.each([
  ["左上角大标题“冰一夏”，右下角写“第二件半价”", "冰一夏"],
  ["竖排题字：万里赴戎机，关山度若飞。国风厚涂", "万里赴戎机，关山度若飞"],
])("“%s” asks for writing", (prompt, title) => {
  expect(titleOf(prompt, 1)).toEqual({ title, isAsked: true });
});
