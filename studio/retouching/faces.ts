import type { Canvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { type Dot, redraw } from "../renderer/paint";

export function facesOn(photo: Canvas): readonly Face[] {
  const faces = findAllFaces(photo);
  if (faces.length === 0) throw new Impossible("照片里没有看到清晰的正脸，请换一张照片");
  return faces;
}

/** A face measures things by the way from its eyes to its mouth: so far aside of the eyes, and so far below. */
export function placeOn({ eyes, mouth }: Face, aside: number, below: number): Dot {
  const [x, y] = [mouth[0] - eyes[0], mouth[1] - eyes[1]];
  return [eyes[0] + x * below + y * aside, eyes[1] + y * below - x * aside];
}

/** Where a place is from a face: aside of its eyes and below them, by the way from eyes to mouth. */
export function seenFrom(face: Face, x: number, y: number) {
  const { eyes, mouth } = face;
  const long = sizeOf(face) ** 2;
  const [across, down] = [mouth[0] - eyes[0], mouth[1] - eyes[1]];
  const aside = Math.abs((x - eyes[0]) * down - (y - eyes[1]) * across) / long,
    below = ((x - eyes[0]) * across + (y - eyes[1]) * down) / long;
  return { aside, below, far: Math.hypot(aside, below) };
}

/** Skin without spots, and a little lighter; eyes, lips and hair stay clear. */
export function smooth(photo: Canvas): () => void {
  const faces = facesOn(photo);
  return () => {
    const { width, height } = photo;
    redraw(photo, (data, image) => {
      const reach = Math.max(...faces.map(sizeOf));
      const even = withOpenCv((cv, keep) => {
        const [colours, calm] = [keep(cv.matFromImageData(image)), keep(new cv.Mat())];
        cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
        const size = Math.min(15, 2 * Math.round(reach / 16) + 3);
        cv.bilateralFilter(colours, calm, size, 34, size);
        return calm.data.slice();
      });
      const isSkin = skinOn(photo, faces);
      for (let dot = 0; dot < width * height; dot++) {
        const share = isSkin(dot);
        if (share === 0) continue;
        for (let part = 0; part < 3; part++) {
          const clear = Math.min(255, even[dot * 3 + part]! * 1.035 + 5);
          data[dot * 4 + part]! += (clear - data[dot * 4 + part]!) * 0.8 * share;
        }
      }
    });
  };
}

/** How surely a dot shows skin, by the cheeks of those on the photo; for their arms also by their necks. */
export function skinOn(
  photo: Canvas,
  faces: readonly Face[],
  hasArms = false,
): (dot: number) => number {
  const { data } = photo.getContext("2d").getImageData(0, 0, photo.width, photo.height);
  const toneAt = (at: number) => {
    const light = data[at]! + data[at + 1]! + data[at + 2]! + 1;
    return [data[at]! / light, data[at + 1]! / light, light / 765] as const;
  };
  const toneOf = (face: Face, aside: number, below: number) => {
    const [x, y] = placeOn(face, aside, below);
    return toneAt((Math.round(y) * photo.width + Math.round(x)) * 4);
  };
  const cheeks = faces.flatMap((face) => [0.45, -0.45].map((aside) => toneOf(face, aside, 0.55)));
  // Necks and arms are browner than cheeks, unless a collar is there.
  const necks = (hasArms ? faces : [])
    .flatMap((face) => [0.2, -0.2].map((aside) => toneOf(face, aside, 2)))
    .filter(([red, green, light]) =>
      cheeks.some(
        (cheek) =>
          Math.hypot(red - cheek[0], green - cheek[1]) < 0.06 && Math.abs(light - cheek[2]) < 0.3,
      ),
    );
  return (dot) => {
    const [red, green, light] = toneAt(dot * 4);
    // What is nearly black has hardly a colour.
    if (hasArms && light < 0.16) return 0;
    const apart = Math.min(
      ...[...cheeks, ...necks].map(
        (cheek) =>
          Math.hypot(red - cheek[0], green - cheek[1]) * 18 + Math.abs(light - cheek[2]) * 1.1,
      ),
    );
    return Math.min(1, Math.max(0, 1.7 - 2 * apart));
  };
}
