import type { Canvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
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

/** Whether a place belongs to the eyes, the nose or the mouth of a face. */
export function isFeature(face: Face, x: number, y: number): boolean {
  const { aside, below } = seenFrom(face, x, y);
  const isNose = Math.hypot(aside, below - 0.65) < 0.25,
    isMouth = Math.hypot(aside, below - 1) < 0.45;
  return isNose || isMouth || farFromEye(face, x, y) < 0.25;
}

/** How far a place is from the nearer eye of a face, in sizes of that face. */
export function farFromEye(face: Face, x: number, y: number): number {
  const { aside, below } = seenFrom(face, x, y);
  return Math.hypot(below, aside - 0.48);
}

/** Pimples and moles get the colours around them: what is dark on a face, small and round, above any beard. */
function clearSpots(photo: Canvas, faces: readonly Face[], reach: number) {
  redraw(photo, (data, image) =>
    withOpenCv((cv, keep) => {
      const [colours, light, dark, names, facts] = [
        keep(cv.matFromImageData(image)),
        keep(new cv.Mat(image.height, image.width, cv.CV_8U)),
        keep(new cv.Mat()),
        keep(new cv.Mat()),
        keep(new cv.Mat()),
      ];
      const square = (part: number) => {
        const side = 2 * Math.round(part * reach) + 1;
        return keep(cv.Mat.ones(side, side, cv.CV_8U));
      };
      cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
      // What is red is darkest in green.
      light.data.set(colours.data.filter((_, at) => at % 3 === 1));
      // Pores and grain are no spots.
      cv.GaussianBlur(light, light, new cv.Size(0, 0), 0.3 + 0.012 * reach);
      cv.morphologyEx(light, dark, cv.MORPH_BLACKHAT, square(0.08));
      cv.threshold(dark, dark, 7, 255, cv.THRESH_BINARY);
      const count = cv.connectedComponentsWithStats(dark, names, facts, keep(new cv.Mat()));
      const isSpot = range(count).map((name) => {
        const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(name * 5);
        return faces.some((face) => isSpotOn(face, left + wide / 2, top + high / 2, wide, high));
      });
      dark.data.set(names.data32S.map((name) => (isSpot[name] ? 255 : 0)));
      cv.dilate(dark, dark, square(0.02));
      cv.inpaint(colours, dark, colours, 3, cv.INPAINT_TELEA);
      for (const [dot, isDark] of dark.data.entries())
        if (isDark) data.set(colours.data.subarray(3 * dot, 3 * dot + 3), 4 * dot);
    }),
  );
}

/** Whether something dark is as small and round as a pimple, and lies where a face shows nothing but skin. */
function isSpotOn(face: Face, x: number, y: number, wide: number, high: number): boolean {
  const { aside, below } = seenFrom(face, x, y);
  const long = Math.max(wide, high) / sizeOf(face);
  const isRound = long > 0.02 && long < 0.25 && Math.max(wide, high) < 2.5 * Math.min(wide, high);
  const isInner = Math.hypot(aside / 1.05, (below - 0.45) / 1.3) < 0.85;
  return isRound && isInner && below < 1 && !isFeature(face, x, y);
}

/** Skin without spots, and a little lighter; eyes, lips and hair stay clear. */
export function smooth(photo: Canvas): () => void {
  const faces = facesOn(photo);
  return () => {
    const { width, height } = photo;
    const reach = Math.max(...faces.map(sizeOf));
    clearSpots(photo, faces, reach);
    redraw(photo, (data, image) => {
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
