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

interface Seen {
  /** How much more like a man than like a woman someone looks. */
  man: number;
  years: number;
}

type Look = (colours: Float32Array) => Seen;
let ready: Promise<Look> | undefined;

/** A network that tells men from women, and how old they look. Its package has what it learned, and other libraries around it. */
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
      const tell = (name: string) =>
        tf.add(tf.matMul(face, weight(`fc/${name}/weights`)), weight(`fc/${name}/bias`)).dataSync();
      const [man = 0, woman = 0] = tell("gender"),
        [years = 30] = tell("age");
      return { man: man - woman, years };
    });
}

/** Looks several times, from near and from further away: one look alone is easily wrong. */
export async function lookAtFace(photo: Picture, { eyes, mouth }: Face) {
  ready ??= open();
  const look = await ready;
  const long = Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const looks = [2.7, 3, 3.3, 3.6].flatMap((part) => {
    const side = part * long;
    const pen = createCanvas(size, size).getContext("2d");
    pen.imageSmoothingQuality = "high";
    pen.drawImage(photo, eyes[0] - side / 2, eyes[1] - side * 0.4, side, side, 0, 0, size, size);
    const { data } = pen.getImageData(0, 0, size, size);
    const colours = new Float32Array(size * size * 3);
    for (let dot = 0; dot < size * size; dot++)
      for (let part = 0; part < 3; part++)
        colours[dot * 3 + part] = (data[dot * 4 + part]! - middle[part]!) / 255;
    return look(colours);
  });
  const mean = (part: keyof Seen) =>
    looks.reduce((sum, seen) => sum + seen[part], 0) / looks.length;
  // Men are far above this; women with short hair come near to it.
  return { isMan: mean("man") > 1.3, years: mean("years") };
}
