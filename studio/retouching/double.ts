import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { openTensors } from "../photos/tensors";

/** The side of the squares that are doubled one after the other, and how much around them is seen with them. */
const tile = 224,
  rim = 8;

type Double = (data: Uint8ClampedArray, width: number, height: number) => Promise<Float32Array>;
let ready: Promise<Double> | undefined;

/** A network that doubles pictures, with the library that it needs. */
async function open(): Promise<Double> {
  const tf = await openTensors();
  const { loadLayersModel } = await import("@tensorflow/tfjs-layers");
  const place = dirname(require.resolve("@upscalerjs/esrgan-slim/2x"));
  const folder = join(place, "../../../../../../models/x2");
  const { modelTopology, weightsManifest } = JSON.parse(
    readFileSync(join(folder, "model.json"), "utf8"),
  );
  const [{ weights, paths }] = weightsManifest;
  const weightData = new Uint8Array(readFileSync(join(folder, paths[0]))).buffer;
  const model = await loadLayersModel(
    tf.io.fromMemory({ modelTopology, weightSpecs: weights, weightData }),
  );
  return async (data, width, height) => {
    const colours = new Float32Array(width * height * 3);
    for (let dot = 0; dot < width * height; dot++)
      for (let part = 0; part < 3; part++) colours[dot * 3 + part] = data[dot * 4 + part]! / 255;
    const result = tf.tidy(() => {
      const found = model.predict(tf.tensor4d(colours, [1, height, width, 3]));
      return Array.isArray(found) ? found[0]! : found;
    });
    const doubled = await result.data<"float32">();
    result.dispose();
    return doubled;
  };
}

/** Twice as large, with edges as sharp as they were. */
export async function double(picture: Canvas, tell: (done: number) => void): Promise<Canvas> {
  ready ??= open();
  const run = await ready;
  const { width, height } = picture;
  const framed = createCanvas(width + 2 * rim, height + 2 * rim);
  const pen = framed.getContext("2d");
  pen.drawImage(picture, 0, 0, framed.width, framed.height);
  pen.drawImage(picture, rim, rim);
  const canvas = createCanvas(width * 2, height * 2);
  const target = canvas.getContext("2d");
  for (let top = 0; top < height; top += tile) {
    for (let left = 0; left < width; left += tile) {
      const wide = Math.min(tile, width - left) + 2 * rim,
        high = Math.min(tile, height - top) + 2 * rim;
      const doubled = await run(pen.getImageData(left, top, wide, high).data, wide, high);
      const image = target.createImageData(wide * 2, high * 2);
      for (let dot = 0; dot < wide * high * 4; dot++) {
        for (let part = 0; part < 3; part++)
          image.data[dot * 4 + part] = 255 * doubled[dot * 3 + part]!;
        image.data[dot * 4 + 3] = 255;
      }
      const [x, y] = [2 * (left - rim), 2 * (top - rim)];
      target.putImageData(
        image,
        x,
        y,
        2 * rim,
        2 * rim,
        2 * (wide - 2 * rim),
        2 * (high - 2 * rim),
      );
    }
    tell(Math.min(1, (top + tile) / height));
  }
  return canvas;
}
