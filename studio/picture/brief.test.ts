import { readWish } from "../words/readWish";
import { readBrief } from "./brief";

test.each([
  ["橘猫趴在窗台上晒太阳，窗外下着雪", { room: "window", mood: "snow" }],
  ["海边的灯塔，海浪拍打礁石", { subject: { kind: "view" }, land: ["sea", "lighthouse", "rocks"] }],
  ["绿皮火车穿过麦田", { subject: { thing: "toy 🚂", tint: expect.anything() } }],
])("%s is seen as it is told", (text, brief) => {
  expect(readBrief(readWish(text), 3)).toMatchObject(brief);
});
