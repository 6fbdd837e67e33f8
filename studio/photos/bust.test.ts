import { blank } from "../renderer/paint";
import { hanging } from "./bust";
import { openTestEyes } from "./testing/openTestEyes";

beforeAll(openTestEyes);

test("hair stays where it hangs from a head, and goes where clothes part it from one", () => {
  const [hair, clothes] = [blank(200, 200), blank(200, 200)];
  hair.fillRect(40, 0, 40, 160);
  hair.fillRect(40, 120, 130, 16);
  // It still hangs by a thread.
  hair.fillRect(80, 98, 80, 2);
  hair.fillRect(158, 98, 2, 30);
  clothes.fillRect(90, 100, 60, 100);
  const pen = hanging(hair.canvas, clothes.canvas).getContext("2d");
  const isSeen = (x: number, y: number) => pen.getImageData(x, y, 1, 1).data[3]! > 0;
  expect([isSeen(60, 20), isSeen(60, 128), isSeen(120, 128)]).toEqual([true, true, true]);
  expect([isSeen(158, 128), isSeen(120, 98)]).toEqual([false, false]);
});
