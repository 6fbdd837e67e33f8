import { dirname, join } from "node:path";
import { loadImage } from "@napi-rs/canvas";
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { blank } from "../../renderer/paint";
import { produce } from "../production";
import { headsOn } from "./heads";

beforeAll(openTestEyes);

test("a camera comes nearer to a group that stands far away, and cuts off nobody's head", async () => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const group = await loadImage(join(folder, "demo/sample2.jpg"));
  const [width, height] = [1200, 1200];
  const pen = blank(width, height);
  pen.fillStyle = "#456";
  pen.fillRect(0, 0, width, height);
  pen.drawImage(group, 0, 0, 1200, 854);
  const pictures = [await pen.canvas.encode("png")];
  const script = "他们慢慢露出微笑，镜头慢慢推近";
  const film = { text: "", script, seed: 1, seconds: 5, width, height, pictures };
  const { takes } = await produce({ ...film, script: "镜头慢慢推近" });
  const [take] = takes();
  const { near, focus = [0.5, 0.5] } = take!;
  expect(near[1]).toBeGreaterThan(near[0] + 0.1);
  const { left, right, top, foot } = headsOn(pen.canvas)!;
  const seen = 1 / near[1];
  const [x, y] = focus.map((part) => part * (1 - seen)) as [number, number];
  expect([left / width >= x - 0.01, right / width <= x + seen + 0.01]).toEqual([true, true]);
  expect([top / height >= y - 0.01, foot / height <= y + seen + 0.01]).toEqual([true, true]);
  // Who smiles on a photo is on it, and nobody painted.
  const smiling = (await produce(film)).takes();
  expect(smiling.map(({ brief, living }) => [brief.subject.kind, living !== undefined])).toEqual(
    smiling.map(() => ["view", true]),
  );
});
