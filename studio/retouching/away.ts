import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { flood } from "../photos/flood";
import { alphaOf, maskOf } from "../photos/mask";
import { findPet } from "../photos/pets";
import { findAllFaces } from "../photos/sight";
import { type Standing, standingOn } from "../photos/standing";
import { Impossible } from "../refusal";
import { blank, copyOf } from "../renderer/paint";

/** Behind more than this part of a photo nobody knows what there is. */
const most = 0.35;
/** What it costs to take something from the other end of a photo: a table goes on as it is beside a cup. */
const away = 147 * 60 ** 2,
  never = 1e7;

/** Takes away what stands on a photo, and shows what was behind it; `isOne` if one of several people is meant. */
export function takeAway(
  photo: Canvas,
  name: string,
  choose: (all: readonly Standing[]) => readonly Standing[],
  isOne: boolean,
): () => Canvas {
  const all = standingOn(photo);
  const chosen = choose(all);
  if (chosen.length === 0) throw new Impossible(`照片里没有找到可以去掉的“${name}”`);
  const allowed = ({ isPerson, name = "" }: Standing) =>
    isPerson && !isOne ? Number.POSITIVE_INFINITY : isPerson || /[猫狗]/.test(name) ? 1 : 0;
  const staying = all.filter((one) => !chosen.includes(one));
  const isBeside = (one: Standing) =>
    one.isPerson && staying.some((other) => other.isPerson && touch(one, other));
  if (chosen.some((one) => isBeside(one) || facesIn(photo, one) > allowed(one)))
    throw new Impossible(`“${name}”和旁边的人或宠物挨在一起，没办法单独去掉`);
  if (chosen.reduce((sum, { share }) => sum + share, 0) > most)
    throw new Impossible(`“${name}”占了照片的一大半，去掉后补不出背景`);
  return () => {
    const { width, height } = photo;
    const gaps = createCanvas(width, height);
    const pen = gaps.getContext("2d");
    const room = Math.max(width, height) / 90;
    // Around it its shade and its edge go, too.
    for (const outline of chosen.map(wholeOf))
      for (let turn = 0; turn < 16; turn++)
        pen.drawImage(
          outline,
          room * Math.cos((turn / 8) * Math.PI),
          room * Math.sin((turn / 8) * Math.PI) + room / 2,
          width,
          height,
        );
    return fill(photo, gaps, costsOn(photo, staying));
  };
}

/** What is near goes on in a gap, and nothing that stays is there twice. */
const costsOn = (photo: Canvas, staying: readonly Standing[]) => (size: number) => {
  const { width, height } = copyOf(photo, size);
  const pen = blank(width, height);
  for (const { outline } of staying) pen.drawImage(outline, 0, 0, width, height);
  const isTaken = alphaOf(pen);
  return (x: number, y: number, fromX: number, fromY: number) => {
    const [aside, down] = [(x - fromX) / size, (y - fromY) / size];
    return away * (aside ** 2 + 4 * down ** 2) + (isTaken[fromY * width + fromX] ? never : 0);
  };
};

/** Nobody leaves the coffee there without its cup: what is around on all sides goes as well. */
function wholeOf({ outline }: Standing): Canvas {
  const cover = alphaOf(outline.getContext("2d"));
  const { width } = outline;
  const rim = [...cover.keys()].filter(
    (dot) =>
      dot < width || dot >= cover.length - width || dot % width === 0 || dot % width === width - 1,
  );
  const around = flood(outline, rim, (dot) => cover[dot]! < 128);
  return maskOf(
    around.map((open) => 255 - open),
    width,
  );
}

/** Whether hardly anything lies between two people: then one may be a leg of somebody behind the other. */
function touch({ outline }: Standing, other: Standing): boolean {
  const pen = createCanvas(outline.width, outline.height).getContext("2d");
  pen.filter = "blur(4px)";
  pen.drawImage(outline, 0, 0);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(other.outline, 0, 0);
  return alphaOf(pen).some((cover) => cover > 8);
}

/** How many people and pets are a part of what stands there in one piece. */
function facesIn(photo: Canvas, { outline }: Standing): number {
  const pen = outline.getContext("2d");
  const scale = outline.width / photo.width;
  const pet = findPet(photo);
  const faces = [...findAllFaces(photo).map(({ mouth }) => mouth), ...(pet ? [pet.mouth] : [])];
  return faces.filter(([x, y]) => pen.getImageData(x * scale, y * scale, 1, 1).data[3]! > 0).length;
}
