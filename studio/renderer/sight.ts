import { type Camera, onPicture } from "./camera";
import { gather, look, STRIDE } from "./raster";
import type { Part } from "./sculpt";

/** How large something is, in parts of the picture: what one sees of it, what lies beside it, and the whole. */
export interface Size {
  seen: number;
  cut: number;
  whole: number;
}

/** Finds out what a camera sees of each thing, without any light or colour. */
export function survey(width: number, height: number, camera: Camera, parts: readonly Part[]) {
  // The picture is in the middle of a sheet three times as wide and high.
  const [wide, high] = [3 * width, 3 * height];
  const beside = { ...camera, x: camera.x + width, y: camera.y + height };
  const front = scan(wide, high, beside, parts);
  const isInside = (dot: number) => {
    const [x, y] = [(dot % wide) - width, Math.floor(dot / wide) - height];
    return x >= 0 && x < width && y >= 0 && y < height;
  };
  const sizes = new Map<string, Size>();
  const dots = width * height;
  for (const name of new Set(parts.flatMap(({ of }) => of ?? []))) {
    const own = parts.filter(({ of }) => of === name);
    const whole = scan(wide, high, beside, own).filter(Boolean).length / dots;
    sizes.set(name, { seen: 0, cut: 0, whole });
  }
  front.forEach((part, dot) => {
    const size = part?.of && sizes.get(part.of);
    if (size) size[isInside(dot) ? "seen" : "cut"] += 1 / dots;
  });
  return { sizes, at: (x: number, y: number) => front[(y + height) * wide + x + width] };
}

/** All triangles of some parts, where a camera has them on its picture. */
export function onScreen(camera: Camera, parts: readonly Part[]) {
  const scene = gather(parts, camera.zoom);
  const { vertices } = scene;
  for (let at = 0; at < vertices.length; at += STRIDE) {
    const [x, y] = onPicture(camera, [vertices[at]!, vertices[at + 1]!, vertices[at + 2]!]);
    vertices[at] = x;
    vertices[at + 1] = y;
  }
  return scene;
}

/** The nearest part at each dot. */
function scan(width: number, height: number, camera: Camera, parts: readonly Part[]) {
  const scene = onScreen(camera, parts);
  const { triangle } = look(width, height, scene, parts);
  return Array.from(triangle, (id) => (id < 0 ? undefined : parts[scene.partOf[id >> 1]!]));
}
