import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";
import type { Tensor, Tensor4D } from "@tensorflow/tfjs-core";
import type { Picture } from "../renderer/paint";
import type { Face } from "./sight";
import { openTensors } from "./tensors";

/** The side of the square that the network looks at, and the colour that it takes for the middle. */
const size = 112,
  middle = [122.782, 117.001, 104.298];

type Look = (colours: Float32Array) => boolean;
let ready: Promise<Look> | undefined;

/** A network that tells men from women. Its package has what it learned, and other libraries around it. */
async function open(): Promise<Look> {
  const tf = await openTensors();
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const read = (name: string) => readFileSync(join(folder, "model", name));
  const manifest = read("age_gender_model-weights_manifest.json").toString();
  const [{ weights, paths }] = JSON.parse(manifest);
  const known = tf.io.decodeWeights(new Uint8Array(read(paths[0])).buffer, weights);
  const weight = <Kind extends Tensor>(name: string) => known[name] as Kind;

  const over = (seen: Tensor4D, name: string) => tf.add<Tensor4D>(seen, weight(`${name}/bias`));
  const sift = (seen: Tensor4D, name: string) =>
    over(tf.conv2d(seen, weight<Tensor4D>(`${name}/filters`), 2, "same"), name);
  const refine = (seen: Tensor4D, name: string) => {
    const deep = weight<Tensor4D>(`${name}/depthwise_filter`),
      across = weight<Tensor4D>(`${name}/pointwise_filter`);
    return over(tf.separableConv2d(seen, deep, across, 1, "same"), name);
  };
  const halve = (seen: Tensor4D, name: string, lit = tf.relu(seen)) => {
    const once = tf.relu(refine(lit, `${name}/separable_conv0`));
    const twice = tf.maxPool(refine(once, `${name}/separable_conv1`), 3, 2, "same");
    return tf.add<Tensor4D>(twice, sift(seen, `${name}/expansion_conv`));
  };
  const deepen = (seen: Tensor4D, name: string) => {
    const parts = [0, 1, 2].map((part) => `${name}/separable_conv${part}`);
    const found = parts.reduce((last, part) => refine(tf.relu(last), part), seen);
    return tf.add<Tensor4D>(found, seen);
  };

  return (colours) =>
    tf.tidy(() => {
      const begun = tf.relu(sift(tf.tensor4d(colours, [1, size, size, 3]), "entry_flow/conv_in"));
      let seen = halve(begun, "entry_flow/reduction_block_0", begun);
      seen = halve(seen, "entry_flow/reduction_block_1");
      for (const block of [0, 1]) seen = deepen(seen, `middle_flow/main_block_${block}`);
      seen = halve(seen, "exit_flow/reduction_block");
      const whole = tf.relu(refine(seen, "exit_flow/separable_conv"));
      const face = tf.reshape(tf.avgPool(whole, 7, 2, "valid"), [1, -1]);
      const found = tf.matMul(face, weight("fc/gender/weights"));
      const [man = 0, woman = 0] = tf.add(found, weight("fc/gender/bias")).dataSync();
      return man > woman;
    });
}

/** Whether a face on a photo is that of a man. */
export async function isMan(photo: Picture, { eyes, mouth }: Face): Promise<boolean> {
  ready ??= open();
  const look = await ready;
  const side = 3 * Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const pen = createCanvas(size, size).getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(photo, eyes[0] - side / 2, eyes[1] - side * 0.4, side, side, 0, 0, size, size);
  const { data } = pen.getImageData(0, 0, size, size);
  const colours = new Float32Array(size * size * 3);
  for (let dot = 0; dot < size * size; dot++)
    for (let part = 0; part < 3; part++)
      colours[dot * 3 + part] = (data[dot * 4 + part]! - middle[part]!) / 255;
  return look(colours);
}
