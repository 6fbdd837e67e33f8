import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Camera, Light } from "./camera";
import { clear, FINE, gather, look, type Scene, STRIDE } from "./raster";
import type { Part } from "./sculpt";
import { shade } from "./shading";
import { castShadows } from "./shadows";

/** Draws forms as a camera sees them; where there are none, the picture stays clear. */
export function render(
  width: number,
  height: number,
  camera: Camera,
  light: Light,
  parts: readonly Part[],
): Canvas {
  const canvas = createCanvas(width, height);
  const scene = gather(parts, camera.zoom * FINE);
  const reaches = castShadows(scene, parts, light.key);
  const { left, top, ...frame } = project(scene, camera, width, height);
  if (frame.width <= 0 || frame.height <= 0) return canvas;
  const view = look(frame.width * FINE, frame.height * FINE, scene, parts);
  if (parts.some(({ unseen }) => unseen)) clear(view, scene, parts);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(frame.width, frame.height);
  const moved = { ...camera, x: camera.x - left, y: camera.y - top };
  shade(image.data, { view, scene, parts, light, camera: moved, reaches });
  pen.putImageData(image, left, top);
  return canvas;
}

/** Moves all vertices to their samples, and finds the part of the picture that they cover. */
function project({ vertices }: Scene, camera: Camera, width: number, height: number) {
  const near = camera.zoom * camera.distance;
  let left = width,
    top = height,
    right = 0,
    bottom = 0;
  for (let at = 0; at < vertices.length; at += STRIDE) {
    const size = near / (camera.distance - vertices[at + 2]!);
    const x = vertices[at]! * size + camera.x,
      y = vertices[at + 1]! * size + camera.y;
    if (x < left) left = x;
    if (x > right) right = x;
    if (y < top) top = y;
    if (y > bottom) bottom = y;
    vertices[at] = x;
    vertices[at + 1] = y;
  }
  left = Math.max(0, Math.floor(left) - 1);
  top = Math.max(0, Math.floor(top) - 1);
  for (let at = 0; at < vertices.length; at += STRIDE) {
    vertices[at] = (vertices[at]! - left) * FINE;
    vertices[at + 1] = (vertices[at + 1]! - top) * FINE;
  }
  return {
    left,
    top,
    width: Math.min(width, Math.ceil(right) + 2) - left,
    height: Math.min(height, Math.ceil(bottom) + 2) - top,
  };
}
