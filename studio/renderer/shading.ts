import type { Camera, Light } from "./camera";
import { type Colour, fromLight, lightOfByte, mix } from "./colour";
import { smooth } from "./curves";
import { occlusion } from "./occlusion";
import { FINE, type Scene, STRIDE, type View } from "./raster";
import type { Material, Part, Texture } from "./sculpt";
import type { Reaches } from "./shadows";
import { unit } from "./space";

// Every sample needs them: a constant of the same file is read faster than an imported one.
const stride = STRIDE,
  fine = FINE;

/** Bytes for light 0 to 4 along a film's curve: deep shadows, and bright parts that keep their colour. */
export const byteOfLight = Uint8ClampedArray.from({ length: 4097 }, (_, step) => {
  const light = (step / 4096) * 4 * 0.8;
  const film = Math.min(
    1,
    (light * (2.51 * light + 0.03)) / (light * (2.43 * light + 0.59) + 0.14),
  );
  return 255 * fromLight(film);
});

function toByte(light: number) {
  return byteOfLight[light >= 4 ? 4096 : light <= 0 ? 0 : (light * 1024) | 0]!;
}

const FIELDS = 9;

const fields = ["soft", "gloss", "mirror", "fuzz", "glow"] as const;

/** The same as a coat of paint on steel; skin and lamps stay what they are. */
const plated = (material: Material): Material =>
  (material.soft ?? 0) > 0.5 || material.glow
    ? material
    : { colour: mix(material.colour, STEEL, 0.45), gloss: 0.85, mirror: 0.55 };

const STEEL: Colour = [0.34, 0.38, 0.44];

/** Colour, these fields, and light from behind of each part, as plain numbers. */
const materialTable = (parts: readonly Part[], isOnSteel = false) =>
  Float32Array.from(
    parts.flatMap(({ around, material }) => {
      const made = isOnSteel ? plated(material) : material;
      const own = fields.map((field) => made[field] ?? 0);
      return [...made.colour, ...own, around ? 0 : 1];
    }),
  );

/** Two tall lamps, a wide one above and a pale floor, as they show in something polished. */
function studioLamps(x: number, y: number): number {
  const tall = smooth(0.95, 0.75, Math.abs(y));
  return (
    1.5 * smooth(-0.86, -0.8, x) * smooth(-0.5, -0.56, x) * tall +
    0.7 * smooth(0.66, 0.7, x) * smooth(0.84, 0.8, x) * tall +
    0.9 * smooth(-0.6, -0.72, y) * smooth(0.5, 0.3, Math.abs(x)) +
    0.12 * smooth(0.1, 0.9, y)
  );
}

/** What is seen from where, and the light that reaches it. */
interface Lit {
  view: View;
  scene: Scene;
  parts: readonly Part[];
  light: Light;
  camera: Camera;
  reaches: Reaches;
}

/** Adds the light of one sample to `sum`. `x` and `y` are its place, `open` how much of the sky it sees. */
function createShader({ view, scene, parts, light, camera, reaches }: Lit, sum: Float64Array) {
  const { depth, triangle } = view,
    { vertices, partOf, grids } = scene;
  const near = camera.zoom * camera.distance * fine;
  const centreX = camera.x * fine,
    centreY = camera.y * fine;
  const [kx, ky, kz] = unit(light.key);
  const [rx, ry, rz] = unit(light.rim);
  const [hx, hy, hz] = unit([kx, ky, kz + 1]);
  const [keyR, keyG, keyB] = light.keyColour;
  const [skyR, skyG, skyB] = light.sky;
  const [groundR, groundG, groundB] = light.ground;
  const [rimR, rimG, rimB] = light.rimColour;
  const [evenR, evenG, evenB] = light.even ?? [0, 0, 0];
  const isDrawn = light.even !== undefined;
  const table = materialTable(parts, light.isOnSteel);
  const textures = parts.map(({ material }) => material.texture);
  const columnsOf = Int32Array.from(grids, (grid) => grid.columns);
  const texel = new Float32Array(4);

  return (sample: number, x: number, y: number, open: number) => {
    // The corners of its triangle, and the part that each has in it.
    const id = triangle[sample]!;
    const quad = id >> 1;
    const part = partOf[quad]!;
    const material = part * FIELDS;
    const below = quad + columnsOf[part]!;
    const a = (id & 1 ? below + 1 : quad) * stride;
    const b = (id & 1 ? below : quad + 1) * stride;
    const c = (id & 1 ? quad + 1 : below) * stride;
    const ax = vertices[a]!,
      ay = vertices[a + 1]!;
    const bx = vertices[b]! - ax,
      by = vertices[b + 1]! - ay,
      cx = vertices[c]! - ax,
      cy = vertices[c + 1]! - ay;
    const area = bx * cy - by * cx;
    const partB = ((x - ax) * cy - (y - ay) * cx) / area,
      partC = (bx * (y - ay) - by * (x - ax)) / area,
      partA = 1 - partB - partC;
    // The way that the surface faces there, towards the viewer.
    let nx = partA * vertices[a + 3]! + partB * vertices[b + 3]! + partC * vertices[c + 3]!;
    let ny = partA * vertices[a + 4]! + partB * vertices[b + 4]! + partC * vertices[c + 4]!;
    let nz = partA * vertices[a + 5]! + partB * vertices[b + 5]! + partC * vertices[c + 5]!;
    const length = Math.sqrt(nx * nx + ny * ny + nz * nz) || 1;
    // What is seen from behind is the inside of a sleeve or of hair: in shade.
    const inside = nz < -0.25 * length;
    const side = (inside ? -1 : 1) / length;
    nx *= side;
    ny *= side;
    nz *= side;
    const free = inside ? open * 0.8 : open;
    // What it is made of.
    let r = table[material]!,
      g = table[material + 1]!,
      bl = table[material + 2]!;
    const soft = table[material + 3]!,
      gloss = table[material + 4]!,
      mirror = table[material + 5]!,
      fuzz = table[material + 6]!,
      glow = table[material + 7]!,
      fromBehind = table[material + 8]!;
    const texture = textures[part];
    if (texture) {
      const u = partA * vertices[a + 6]! + partB * vertices[b + 6]! + partC * vertices[c + 6]!;
      const v = partA * vertices[a + 7]! + partB * vertices[b + 7]! + partC * vertices[c + 7]!;
      readTexture(texture, u, v, texel);
      const cover = texel[3]!;
      r = r * (1 - cover) + texel[0]!;
      g = g * (1 - cover) + texel[1]!;
      bl = bl * (1 - cover) + texel[2]!;
    }
    // How much of the main light arrives: through the eye's ray back into the world.
    const z = depth[sample]!;
    const away = (camera.distance - z) / near;
    const facing = kx * nx + ky * ny + kz * nz;
    const lit = inside
      ? 0.3
      : facing > -soft * 0.5
        ? reaches((x - centreX) * away + nx * 0.03, (y - centreY) * away + ny * 0.03, z + nz * 0.03)
        : 0;
    // Red light travels furthest under the skin, but no shadow on a face is red.
    const under = soft * (1 - lit);
    let fallR = Math.max(0, (facing + soft * 0.5) / (1 + soft * 0.5)) * (lit + under * 0.34);
    let fallG = Math.max(0, (facing + soft * 0.2) / (1 + soft * 0.2)) * (lit + under * 0.3);
    let fallB = Math.max(0, (facing + soft * 0.14) / (1 + soft * 0.14)) * (lit + under * 0.27);
    // Whoever draws parts light from shade by an edge.
    if (isDrawn) fallR = fallG = fallB = smooth(0.3, 0.36, fallG);
    // Sky above and ground below, the light from behind at the edges, and what is polished.
    const up = 0.5 - 0.5 * ny;
    const edge = 1 - Math.max(0, nz);
    const back = inside
      ? 0
      : fromBehind * edge * edge * Math.max(0, rx * nx + ry * ny + rz * nz + 0.3) * 1.6;
    const sheen = fuzz * edge * edge * 0.6;
    const towards = hx * nx + hy * ny + hz * nz;
    const shine =
      gloss === 0 || lit === 0 || towards < 0.6
        ? 0
        : gloss * lit * towards ** (8 + gloss * 90) * (0.4 + gloss);
    if (mirror > 0) {
      const lamps = mirror * (0.25 + 0.75 * edge) * studioLamps(2 * nz * nx, 2 * nz * ny);
      sum[0]! += keyR * lamps;
      sum[1]! += keyG * lamps;
      sum[2]! += keyB * lamps;
    }
    sum[0]! +=
      r * ((groundR + (skyR - groundR) * up) * (free + sheen) + keyR * fallR + evenR + glow) +
      rimR * back * (0.12 + r) +
      keyR * shine;
    sum[1]! +=
      g * ((groundG + (skyG - groundG) * up) * (free + sheen) + keyG * fallG + evenG + glow) +
      rimG * back * (0.12 + g) +
      keyG * shine;
    sum[2]! +=
      bl * ((groundB + (skyB - groundB) * up) * (free + sheen) + keyB * fallB + evenB + glow) +
      rimB * back * (0.12 + bl) +
      keyB * shine;
  };
}

/** Fills the pixels of a picture with the light of their samples. */
export function shade(pixels: Uint8ClampedArray, lit: Lit) {
  const { view, scene, parts } = lit;
  const { width, height, triangle } = view;
  const hidden = occlusion(view);
  const sum = new Float64Array(3);
  const shadeSample = createShader(lit, sum);
  const kindOf = Int32Array.from(parts, ({ material }) =>
    parts.findIndex((other) => other.material === material),
  );
  const kind = (id: number) => (id < 0 ? -1 : kindOf[scene.partOf[id >> 1]!]!);

  for (let y = 0, to = 0; y < height; y += fine) {
    for (let x = 0, first = y * width; x < width; x += fine, first += fine, to += 4) {
      const a = triangle[first]!,
        b = triangle[first + 1]!,
        c = triangle[first + width]!,
        d = triangle[first + width + 1]!;
      if ((a & b & c & d) === -1) continue;
      const open = 1 - hidden(x / fine, y / fine, view.depth[first]!);
      sum.fill(0);
      let shaded = 0;
      // Where materials meet each sample is shaded; elsewhere one tells for all.
      const own = kind(a);
      const isEdge = a !== b || a !== c || a !== d;
      const isMixed = isEdge && (own !== kind(b) || own !== kind(c) || own !== kind(d));
      for (let corner = 0; corner < (isMixed ? 4 : 1); corner++) {
        const right = corner & 1,
          low = corner >> 1;
        const sample = first + right + low * width;
        if (triangle[sample]! < 0) continue;
        shadeSample(sample, x + right, y + low, open);
        shaded++;
      }
      pixels[to] = toByte(sum[0]! / shaded);
      pixels[to + 1] = toByte(sum[1]! / shaded);
      pixels[to + 2] = toByte(sum[2]! / shaded);
      const covered = (a < 0 ? 0 : 1) + (b < 0 ? 0 : 1) + (c < 0 ? 0 : 1) + (d < 0 ? 0 : 1);
      pixels[to + 3] = 63.75 * covered;
    }
  }
}

/** Light and cover of a texture between its four nearest texels, the light already weighted by the cover. */
function readTexture({ width, height, data }: Texture, u: number, v: number, out: Float32Array) {
  const x = Math.min(width - 1.001, Math.max(0, u * width - 0.5)),
    y = Math.min(height - 1.001, Math.max(0, v * height - 0.5));
  const column = x | 0,
    row = y | 0;
  const tx = x - column,
    ty = y - row;
  const light = lightOfByte;
  out[0] = out[1] = out[2] = out[3] = 0;
  let at = (row * width + column) * 4;
  for (let corner = 0; corner < 4; corner++) {
    const cover = ((corner & 1 ? tx : 1 - tx) * (corner & 2 ? ty : 1 - ty) * data[at + 3]!) / 255;
    out[0]! += light[data[at]!]! * cover;
    out[1]! += light[data[at + 1]!]! * cover;
    out[2]! += light[data[at + 2]!]! * cover;
    out[3]! += cover;
    at += corner === 1 ? (width - 1) * 4 : 4;
  }
}
