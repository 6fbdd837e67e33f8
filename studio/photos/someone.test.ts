import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { sharesOf } from "./mask";
import { findFace } from "./sight";
import { someoneOn } from "./someone";
import { openTestEyes } from "./testing/openTestEyes";

beforeAll(openTestEyes);

test("whoever a photo cuts off below reaches its lower edge", () => {
  const photo = paint(readBrief("汉服女写真 竹林", 3), 300, 400);
  const cover = sharesOf(someoneOn(photo, findFace(photo), true)!, photo);
  const wideAt = (row: number) =>
    cover.subarray(300 * row, 300 * (row + 1)).reduce((sum, share) => sum + share, 0);
  expect(wideAt(399)).toBeGreaterThan(0.9 * wideAt(379));
});
