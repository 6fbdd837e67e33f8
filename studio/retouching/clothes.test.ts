import { between, type Joint } from "../photos/joints";
import { sharesOf } from "../photos/mask";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank, copyOf, flow, oval } from "../renderer/paint";
import { garmentOf, mayHideThings } from "./clothes";

beforeAll(openTestEyes);

const pairOf = (aside: number, y: number, seen: number): [Joint, Joint] => [
  [200 + aside, y, seen],
  [200 - aside, y, seen],
];

/** A portrait that ends at the chest, in a shirt that goes from one colour to another. */
function portrait(left: string, right = left) {
  const pen = blank(400, 400);
  pen.fillStyle = "#33241c";
  oval(pen, 200, 130, 66, 76);
  pen.fillStyle = "#d9a789";
  oval(pen, 200, 150, 47, 60);
  pen.fillRect(172, 190, 56, 70);
  const body = { shoulders: pairOf(110, 280, 1), hips: pairOf(70, 580, 0.1) };
  const shirt = pen.createLinearGradient(60, 0, 340, 0);
  shirt.addColorStop(0, left);
  shirt.addColorStop(1, right);
  pen.fillStyle = shirt;
  pen.fill(
    flow(
      [
        [60, 400],
        [85, 275],
        [170, 240],
        [200, 262],
        [230, 240],
        [315, 275],
        [340, 400],
      ],
      true,
    ),
  );
  const photo = copyOf(pen.canvas);
  const wall = photo.getContext("2d");
  wall.globalCompositeOperation = "destination-over";
  wall.fillStyle = "#c9ccc4";
  wall.fillRect(0, 0, 400, 400);
  const someone = {
    cover: sharesOf(pen.canvas, photo),
    face: { eyes: [200, 130], mouth: [200, 175] } as const,
    body: {
      ...body,
      nose: [200, 155, 1] as const,
      ears: pairOf(50, 140, 1),
      elbows: pairOf(140, 430, 0.2),
      wrists: pairOf(130, 560, 0.1),
      knees: pairOf(70, 850, 0),
      ankles: pairOf(70, 1100, 0),
      metre: 610,
      neck: between(...body.shoulders),
      waist: between(...body.hips),
      across: [1, 0] as const,
      down: [0, 1] as const,
      front: 1,
    },
  };
  return { photo, someone };
}

test("a shirt on a portrait is found whole, without neck, hair and wall, and is no skirt", () => {
  const { photo, someone } = portrait("#2f5fae");
  const found = garmentOf(photo, someone, "top")!;
  const shareAt = (x: number, y: number) => found[y * 400 + x]!;
  expect(Math.min(shareAt(100, 300), shareAt(200, 330), shareAt(300, 380))).toBeGreaterThan(0.9);
  expect(Math.max(shareAt(200, 225), shareAt(200, 70), shareAt(30, 350))).toBeLessThan(0.1);
  expect(garmentOf(photo, someone, "dress")).toBeUndefined();
});

test("a shirt of which nobody can tell where it ends and skin begins is not surely found", () => {
  const { photo, someone } = portrait("#2f5fae", "#d9a789");
  expect(garmentOf(photo, someone, "top")).toBeUndefined();
});

test.each([
  ["#26282e", "before her chest", true, 0],
  ["#2f5fae", "before her chest", false, 0],
  ["#26282e", "beside her", false, 200],
])("cloth in %s may hide what a hand %s holds: %s", (colour, _, mayHide, aside) => {
  const { photo, someone } = portrait(colour);
  const cloth = garmentOf(photo, someone, "top")!;
  const hand: Joint = [200 + aside, 330, 1];
  const body = { ...someone.body, elbows: [hand, hand], wrists: [hand, hand] } as const;
  expect(mayHideThings(photo, cloth, body)).toBe(mayHide);
});
