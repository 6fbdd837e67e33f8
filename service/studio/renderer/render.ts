import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Colour, lightOfByte } from "./colour";
import { here, type Part, smooth, type Texture, unit, type Vec } from "./sculpt";

export type Light = {
  /** Towards the main light. */
  key: Vec;
  keyColour: Colour;
  sky: Colour;
  ground: Colour;
  /** Towards the light from behind that draws the edges. */
  rim: Vec;
  rimColour: Colour;
};

type Camera = {
  /** Pixels for one unit at depth 0. */
  zoom: number;
  /** Where the origin stands, in pixels. */
  x: number;
  y: number;
  /** Units from the origin to the eye. */
  distance: number;
};

export type Rendered = {
  canvas: Canvas;
  /** Where a point lies on the picture. */
  at(point: Vec): readonly [number, number];
};

/** Samples along each side of a pixel, for smooth edges. */
const FINE = 2;
const NOTHING = -1e9;
/** Screen x, y, depth, normal x, y, z and texture u, v of each vertex. */
const STRIDE = 8;

type Grid = { start: number; rows: number; columns: number };

type Scene = {
  vertices: Float32Array;
  /** Which part each vertex belongs to. */
  partOf: Uint16Array;
  grids: Grid[];
};

type View = {
  width: number;
  height: number;
  depth: Float32Array;
  /** Twice the first vertex of the quad, plus one for its lower half; −1 for none. */
  triangle: Int32Array;
};

export function render(
  width: number,
  height: number,
  camera: Camera,
  light: Light,
  parts: readonly Part[],
): Rendered {
  const scene = gather(parts, camera.zoom * FINE);
  const reaches = castShadows(scene, parts, light.key);
  const frame = project(scene, camera, width, height);
  const canvas = createCanvas(width, height);
  if (frame.width > 0 && frame.height > 0) {
    const view = look(frame.width * FINE, frame.height * FINE, scene, parts);
    if (parts.some(({ unseen }) => unseen)) clear(view, scene, parts);
    const pen = canvas.getContext("2d");
    const image = pen.createImageData(frame.width, frame.height);
    shade(
      image.data,
      view,
      scene,
      parts,
      light,
      { ...camera, x: camera.x - frame.left, y: camera.y - frame.top },
      reaches,
    );
    pen.putImageData(image, frame.left, frame.top);
  }
  return {
    canvas,
    at([x, y, z]) {
      const size = (camera.zoom * camera.distance) / (camera.distance - z);
      return [camera.x + x * size, camera.y + y * size];
    },
  };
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

/** Points closer than this many samples add nothing. */
const CLOSE = 2.4;

/** All vertices in the world, one after the other; `zoom` is the samples for one unit. */
function gather(parts: readonly Part[], zoom: number): Scene {
  const steps = parts.map(({ sheet: { points, rows, columns }, place = here }) => {
    const middle = ((rows >> 1) * columns + (columns >> 1)) * 3,
      below = middle + columns * 3;
    const size = Math.hypot(place[0]!, place[3]!, place[6]!) * zoom;
    const gap =
      Math.hypot(
        points[below]! - points[middle]!,
        points[below + 1]! - points[middle + 1]!,
        points[below + 2]! - points[middle + 2]!,
      ) * size;
    return gap < CLOSE && rows > 8 && columns > 8 ? 2 : 1;
  });
  const grids: Grid[] = [];
  let count = 0;
  parts.forEach(({ sheet }, part) => {
    const rows = Math.ceil((sheet.rows - 1) / steps[part]!) + 1,
      columns = Math.ceil((sheet.columns - 1) / steps[part]!) + 1;
    grids.push({ start: count, rows, columns });
    count += rows * columns;
  });
  const vertices = new Float32Array(count * STRIDE);
  const partOf = new Uint16Array(count);
  parts.forEach(({ sheet, place = here }, part) => {
    const { points, normals, places } = sheet;
    const step = steps[part]!,
      { start, rows, columns } = grids[part]!;
    const [
      xx = 1,
      xy = 0,
      xz = 0,
      yx = 0,
      yy = 1,
      yz = 0,
      zx = 0,
      zy = 0,
      zz = 1,
      mx = 0,
      my = 0,
      mz = 0,
    ] = place;
    partOf.fill(part, start, start + rows * columns);
    for (let row = 0, at = start * STRIDE; row < rows; row++) {
      const line = Math.min(sheet.rows - 1, row * step) * sheet.columns;
      for (let column = 0; column < columns; column++, at += STRIDE) {
        const index = line + Math.min(sheet.columns - 1, column * step),
          from = index * 3;
        const x = points[from]!,
          y = points[from + 1]!,
          z = points[from + 2]!;
        const nx = normals[from]!,
          ny = normals[from + 1]!,
          nz = normals[from + 2]!;
        vertices[at] = xx * x + xy * y + xz * z + mx;
        vertices[at + 1] = yx * x + yy * y + yz * z + my;
        vertices[at + 2] = zx * x + zy * y + zz * z + mz;
        vertices[at + 3] = xx * nx + xy * ny + xz * nz;
        vertices[at + 4] = yx * nx + yy * ny + yz * nz;
        vertices[at + 5] = zx * nx + zy * ny + zz * nz;
        vertices[at + 6] = places[index * 2]!;
        vertices[at + 7] = places[index * 2 + 1]!;
      }
    }
  });
  return { vertices, partOf, grids };
}

/** Finds the nearest triangle at each sample. */
function look(
  width: number,
  height: number,
  { vertices, grids }: Scene,
  parts: readonly Part[],
  forShadow = false,
): View {
  const view: View = {
    width,
    height,
    depth: new Float32Array(width * height).fill(NOTHING),
    triangle: new Int32Array(width * height).fill(-1),
  };
  parts.forEach(({ around, open = false }, part) => {
    if (forShadow && around) return;
    const { start, rows, columns } = grids[part]!;
    // Shadows are soft: every other point is enough for them.
    const step = forShadow && rows > 8 && columns > 8 ? 2 : 1;
    for (let row = 0; row < rows - 1; row += step) {
      const above = start + row * columns,
        below = start + Math.min(rows - 1, row + step) * columns;
      for (let column = 0; column < columns - 1; column += step) {
        const next = Math.min(columns - 1, column + step);
        fill(
          view,
          vertices,
          above + column,
          above + next,
          below + column,
          (above + column) * 2,
          open,
        );
        fill(
          view,
          vertices,
          below + next,
          below + column,
          above + next,
          (above + column) * 2 + 1,
          open,
        );
      }
    }
  });
  return view;
}

/** Takes out what is unseen; nothing behind it comes back. */
function clear({ triangle }: View, { partOf }: Scene, parts: readonly Part[]) {
  for (let sample = 0; sample < triangle.length; sample++) {
    const id = triangle[sample]!;
    if (id >= 0 && parts[partOf[id >> 1]!]!.unseen) triangle[sample] = -1;
  }
}

function fill(
  { width, height, depth, triangle }: View,
  vertices: Float32Array,
  a: number,
  b: number,
  c: number,
  id: number,
  open: boolean,
) {
  const ax = vertices[a * STRIDE]!,
    ay = vertices[a * STRIDE + 1]!,
    az = vertices[a * STRIDE + 2]!;
  const bx = vertices[b * STRIDE]! - ax,
    by = vertices[b * STRIDE + 1]! - ay;
  const cx = vertices[c * STRIDE]! - ax,
    cy = vertices[c * STRIDE + 1]! - ay;
  const area = bx * cy - by * cx;
  // What faces away can only be seen on something open.
  if (area === 0 || (area < 0 && !open)) return;
  const top = Math.max(0, Math.ceil(ay + Math.min(0, by, cy)));
  const bottom = Math.min(height - 1, Math.floor(ay + Math.max(0, by, cy)));
  if (top > bottom) return;
  const leftmost = Math.max(0, Math.ceil(ax + Math.min(0, bx, cx)));
  const rightmost = Math.min(width - 1, Math.floor(ax + Math.max(0, bx, cx)));
  if (leftmost > rightmost) return;
  // The parts that b and c have in a point change evenly along a row.
  const stepB = cy / area,
    stepC = -by / area,
    stepA = -stepB - stepC;
  const bz = vertices[b * STRIDE + 2]! - az,
    cz = vertices[c * STRIDE + 2]! - az;
  const stepZ = stepB * bz + stepC * cz;
  for (let y = top; y <= bottom; y++) {
    const dx = leftmost - ax,
      dy = y - ay;
    const partB = (dx * cy - dy * cx) / area,
      partC = (bx * dy - by * dx) / area;
    const partA = 1 - partB - partC;
    let from = 0,
      to = rightmost - leftmost;
    if (stepA > 0) from = Math.max(from, -partA / stepA);
    else if (stepA < 0) to = Math.min(to, -partA / stepA);
    else if (partA < 0) continue;
    if (stepB > 0) from = Math.max(from, -partB / stepB);
    else if (stepB < 0) to = Math.min(to, -partB / stepB);
    else if (partB < 0) continue;
    if (stepC > 0) from = Math.max(from, -partC / stepC);
    else if (stepC < 0) to = Math.min(to, -partC / stepC);
    else if (partC < 0) continue;
    const first = Math.ceil(from - 1e-3),
      last = Math.floor(to + 1e-3);
    let z = az + (partB + stepB * first) * bz + (partC + stepC * first) * cz;
    for (
      let at = y * width + leftmost + first, end = at + last - first;
      at <= end;
      at++, z += stepZ
    ) {
      if (z > depth[at]!) {
        depth[at] = z;
        triangle[at] = id;
      }
    }
  }
}

const SHADOW_SIZE = 300;

type Reaches = (x: number, y: number, z: number) => number;

/** Sees the scene from the main light, and tells how much of that light reaches a point, 0 to 1. */
function castShadows(scene: Scene, parts: readonly Part[], key: Vec): Reaches {
  const [kx, ky, kz] = unit(key);
  const flat = Math.hypot(kx, kz) || 1;
  const ax = kz / flat,
    az = -kx / flat;
  const bx = ky * az,
    by = kz * ax - kx * az,
    bz = -ky * ax;
  const { vertices } = scene;
  const seen = new Float32Array(vertices.length);
  let minA = Infinity,
    maxA = -Infinity,
    minB = Infinity,
    maxB = -Infinity;
  for (let at = 0; at < vertices.length; at += STRIDE) {
    const x = vertices[at]!,
      y = vertices[at + 1]!,
      z = vertices[at + 2]!;
    const a = ax * x + az * z,
      b = bx * x + by * y + bz * z;
    seen[at] = a;
    seen[at + 1] = b;
    seen[at + 2] = kx * x + ky * y + kz * z;
    if (parts[scene.partOf[at / STRIDE]!]!.around) continue;
    if (a < minA) minA = a;
    if (a > maxA) maxA = a;
    if (b < minB) minB = b;
    if (b > maxB) maxB = b;
  }
  const span = Math.max(maxA - minA, maxB - minB) * 1.01;
  const zoom = SHADOW_SIZE / span;
  for (let at = 0; at < seen.length; at += STRIDE) {
    seen[at] = (seen[at]! - minA) * zoom;
    seen[at + 1] = (seen[at + 1]! - minB) * zoom;
  }
  const { depth } = look(SHADOW_SIZE, SHADOW_SIZE, { ...scene, vertices: seen }, parts, true);
  const slack = span * 0.008;
  const blur = span * 0.012;
  function shadowed(at: number, own: number) {
    const over = depth[at]! - own;
    return over <= 0 ? 0 : over >= blur ? 1 : over / blur;
  }
  return function reaches(x, y, z) {
    const a = (ax * x + az * z - minA) * zoom - 1.5,
      b = (bx * x + by * y + bz * z - minB) * zoom - 1.5;
    const column = a | 0,
      row = b | 0;
    if (column < 0 || row < 0 || column > SHADOW_SIZE - 4 || row > SHADOW_SIZE - 4) return 1;
    const own = kx * x + ky * y + kz * z + slack;
    const first = row * SHADOW_SIZE + column,
      last = first + 3 * SHADOW_SIZE;
    const corners =
      shadowed(first, own) +
      shadowed(first + 3, own) +
      shadowed(last, own) +
      shadowed(last + 3, own);
    if (corners === 0) return 1;
    if (corners === 4) return 0;
    const tx = a - column,
      ty = b - row;
    let dark = 0;
    for (let down = 0, at = first; down < 4; down++, at += SHADOW_SIZE) {
      const weight = down === 0 ? 1 - ty : down === 3 ? ty : 1;
      dark +=
        weight *
        (shadowed(at, own) * (1 - tx) +
          shadowed(at + 1, own) +
          shadowed(at + 2, own) +
          shadowed(at + 3, own) * tx);
    }
    return 1 - dark / 9;
  };
}

/** Bytes for light 0 to 4 along a film's curve: deep shadows, and bright parts that keep their colour. */
const byteOfLight = Uint8ClampedArray.from({ length: 4097 }, (_, step) => {
  const light = (step / 4096) * 4 * 0.8;
  const film = Math.min(
    1,
    (light * (2.51 * light + 0.03)) / (light * (2.43 * light + 0.59) + 0.14),
  );
  return 255 * (film <= 0.0031308 ? film * 12.92 : 1.055 * film ** (1 / 2.4) - 0.055);
});

function toByte(light: number) {
  return byteOfLight[light >= 4 ? 4096 : light <= 0 ? 0 : (light * 1024) | 0]!;
}

const FIELDS = 9;

/** Colour, softness, gloss, mirror, fuzz, glow and light from behind of each part, as plain numbers. */
function materialTable(parts: readonly Part[]): Float32Array {
  return Float32Array.from(
    parts.flatMap(
      ({ around, material: { colour, soft = 0, gloss = 0, mirror = 0, fuzz = 0, glow = 0 } }) => [
        ...colour,
        soft,
        gloss,
        mirror,
        fuzz,
        glow,
        around ? 0 : 1,
      ],
    ),
  );
}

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

function shade(
  pixels: Uint8ClampedArray,
  view: View,
  { vertices, partOf, grids }: Scene,
  parts: readonly Part[],
  light: Light,
  camera: Camera,
  reaches: Reaches,
) {
  const { width, depth, triangle } = view;
  const columns = width / FINE;
  const hidden = occlusion(view);
  const near = camera.zoom * camera.distance * FINE;
  const centreX = camera.x * FINE,
    centreY = camera.y * FINE;
  const [kx, ky, kz] = unit(light.key);
  const [rx, ry, rz] = unit(light.rim);
  const [hx, hy, hz] = unit([kx, ky, kz + 1]);
  const [keyR, keyG, keyB] = light.keyColour;
  const [skyR, skyG, skyB] = light.sky;
  const [groundR, groundG, groundB] = light.ground;
  const [rimR, rimG, rimB] = light.rimColour;
  const table = materialTable(parts);
  const textures = parts.map(({ material }) => material.texture);
  const columnsOf = Int32Array.from(grids, (grid) => grid.columns);
  const texel = new Float32Array(4);
  let red = 0,
    green = 0,
    blue = 0;

  function shadeSample(sample: number, x: number, y: number, open: number) {
    const id = triangle[sample]!;
    const quad = id >> 1;
    const part = partOf[quad]!;
    const material = part * FIELDS;
    const below = quad + columnsOf[part]!;
    const a = (id & 1 ? below + 1 : quad) * STRIDE;
    const b = (id & 1 ? below : quad + 1) * STRIDE;
    const c = (id & 1 ? quad + 1 : below) * STRIDE;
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
    if (inside) open *= 0.8;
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
    const z = depth[sample]!;
    const away = (camera.distance - z) / near;
    const facing = kx * nx + ky * ny + kz * nz;
    const lit = inside
      ? 0.3
      : facing > -soft * 0.5
        ? reaches((x - centreX) * away + nx * 0.03, (y - centreY) * away + ny * 0.03, z + nz * 0.03)
        : 0;
    // Red light travels furthest under the skin.
    const fallR =
      Math.max(0, (facing + soft * 0.5) / (1 + soft * 0.5)) * (lit + soft * 0.22 * (1 - lit));
    const fallG = Math.max(0, (facing + soft * 0.2) / (1 + soft * 0.2)) * lit;
    const fallB = Math.max(0, (facing + soft * 0.14) / (1 + soft * 0.14)) * lit;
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
      red += keyR * lamps;
      green += keyG * lamps;
      blue += keyB * lamps;
    }
    red +=
      r * ((groundR + (skyR - groundR) * up) * (open + sheen) + keyR * fallR + glow) +
      rimR * back * (0.25 + r) +
      keyR * shine;
    green +=
      g * ((groundG + (skyG - groundG) * up) * (open + sheen) + keyG * fallG + glow) +
      rimG * back * (0.25 + g) +
      keyG * shine;
    blue +=
      bl * ((groundB + (skyB - groundB) * up) * (open + sheen) + keyB * fallB + glow) +
      rimB * back * (0.25 + bl) +
      keyB * shine;
  }

  // Samples of one material share their shading; only where materials meet is each shaded alone.
  const kindOf = Int32Array.from(parts, ({ material }) =>
    parts.findIndex((other) => other.material === material),
  );
  const kind = (id: number) => (id < 0 ? -1 : kindOf[partOf[id >> 1]!]!);
  function shadeEdge(
    first: number,
    inA: number,
    inB: number,
    inC: number,
    inD: number,
    x: number,
    y: number,
    open: number,
  ): number {
    const a = kind(inA),
      b = kind(inB),
      c = kind(inC),
      d = kind(inD);
    let shaded = 0;
    if (a >= 0) {
      shadeSample(first, x, y, open);
      shaded++;
    }
    if (d >= 0 && d !== a) {
      shadeSample(first + width + 1, x + 1, y + 1, open);
      shaded++;
    }
    if (b >= 0 && b !== a && b !== d) {
      shadeSample(first + 1, x + 1, y, open);
      shaded++;
    }
    if (c >= 0 && c !== a && c !== d && c !== b) {
      shadeSample(first + width, x, y + 1, open);
      shaded++;
    }
    return shaded;
  }

  for (let row = 0, to = 0; row * FINE < view.height; row++) {
    for (let column = 0, a = row * FINE * width; column < columns; column++, a += FINE, to += 4) {
      const b = a + 1,
        c = a + width,
        d = c + 1;
      const inA = triangle[a]!,
        inB = triangle[b]!,
        inC = triangle[c]!,
        inD = triangle[d]!;
      if ((inA & inB & inC & inD) === -1) continue;
      const open = 1 - hidden(column, row);
      const x = column * FINE,
        y = row * FINE;
      red = green = blue = 0;
      let shaded = 1;
      if (inA === inB && inA === inC && inA === inD) shadeSample(a, x, y, open);
      else shaded = shadeEdge(a, inA, inB, inC, inD, x, y, open);
      pixels[to] = toByte(red / shaded);
      pixels[to + 1] = toByte(green / shaded);
      pixels[to + 2] = toByte(blue / shaded);
      pixels[to + 3] =
        63.75 * ((inA < 0 ? 0 : 1) + (inB < 0 ? 0 : 1) + (inC < 0 ? 0 : 1) + (inD < 0 ? 0 : 1));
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

/** How much of the sky something nearer hides at a pixel, 0 to 1, on a coarse grid. */
function occlusion({ width, height, depth }: View): (column: number, row: number) => number {
  const step = 4 * FINE;
  const columns = Math.ceil(width / step) + 1,
    rows = Math.ceil(height / step) + 1;
  const coarse = new Float32Array(columns * rows);
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      coarse[row * columns + column] =
        depth[Math.min(height - 1, row * step) * width + Math.min(width - 1, column * step)]!;
    }
  }
  const reach = Math.max(2, Math.round(columns / 50));
  const hidden = new Float32Array(columns * rows);
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const own = coarse[row * columns + column]! + 0.02;
      if (own < 0.5 * NOTHING) continue;
      let sum = 0;
      for (let r = Math.max(0, row - reach); r <= Math.min(rows - 1, row + reach); r++) {
        for (let c = Math.max(0, column - reach); c <= Math.min(columns - 1, column + reach); c++) {
          const over = coarse[r * columns + c]! - own;
          if (over > 0) sum += Math.min(over, 0.25);
        }
      }
      hidden[row * columns + column] = Math.min(0.75, (sum / (2 * reach + 1) ** 2) * 7);
    }
  }
  return (x, y) => {
    const fx = (x * FINE) / step,
      fy = (y * FINE) / step;
    const column = fx | 0,
      row = fy | 0;
    const tx = fx - column,
      ty = fy - row,
      at = row * columns + column;
    return (
      (hidden[at]! * (1 - tx) + hidden[at + 1]! * tx) * (1 - ty) +
      (hidden[at + columns]! * (1 - tx) + hidden[at + columns + 1]! * tx) * ty
    );
  };
}
