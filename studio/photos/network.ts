/** A picture, or what a network makes of one on the way: rows of dots with some values each. */
export interface Grid {
  high: number;
  wide: number;
  deep: number;
  data: Float32Array;
}

type Layer = (inputs: Grid[]) => Grid;
type Step = { layer: Layer; inputs: number[]; output: number };

const same = 0;

/**
 * A trained network from a file in the common format for phones. Knows the few kinds of layers that
 * small networks for pictures are made of. Of its results only the first ones need be wanted.
 */
export function readNetwork(file: Buffer, wanted?: number) {
  const root = table(file, file.readUInt32LE(0));
  const [graph] = root.tables(2);
  if (!graph) throw new Error("The network is empty");
  const contents = root.tables(4).map((buffer) => buffer.bytes(0));
  const kinds = root.tables(1).map((code) => Math.max(code.byte(0), code.number(3)));
  const shapes = graph.tables(0).map((tensor) => tensor.numbers(0));
  const fixed = graph.tables(0).map((tensor, index) => {
    const content = contents[tensor.number(2)]!;
    return content.length > 0 ? grid(shapes[index]!, decode(content, tensor.byte(1))) : undefined;
  });
  const [entry = 0] = graph.numbers(1);
  const ends = graph.numbers(2).slice(0, wanted);
  const needed = new Set(ends);
  const steps: Step[] = [];
  for (const operation of graph.tables(3).reverse()) {
    const inputs = operation.numbers(1),
      [output = 0] = operation.numbers(2);
    if (!needed.has(output)) continue;
    for (const input of inputs) needed.add(input);
    const kind = kinds[operation.number(0)]!;
    const make = layers[kind];
    if (!make) throw new Error(`The network needs layers of kind ${kind}`);
    steps.unshift({ layer: make(operation.table(4), shapes[output]!), inputs, output });
  }
  const [, high = 1, wide = 1] = shapes[entry]!;

  function run(picture: Grid): Grid[] {
    const grids = [...fixed];
    grids[entry] = picture;
    for (const { layer, inputs, output } of steps)
      grids[output] = layer(inputs.map((input) => grids[input]!));
    return ends.map((end) => grids[end]!);
  }
  return { high, wide, run };
}

/** Weights come as [kernels, rows, columns, depth]; all else has one entry in front. */
function grid(shape: readonly number[], data: Float32Array): Grid {
  const [, high = 1, wide = 1, deep = shape.length === 1 ? data.length : 1] = shape;
  return { high, wide, deep, data };
}

const blank = (high: number, wide: number, deep: number): Grid => ({
  high,
  wide,
  deep,
  data: new Float32Array(high * wide * deep),
});

type Make = (options: Table, shape: readonly number[]) => Layer;

const each =
  (change: (value: number) => number): Make =>
  () =>
  ([input]) => ({ ...input!, data: input!.data.map(change) });

/** The second grid may be a single dot, which then goes with every dot of the first. */
const both =
  (join: (one: number, other: number) => number): Make =>
  (options) =>
  ([one, other]) => {
    const { data } = other!;
    const joined = one!.data.map((value, at) => join(value, data[at % data.length]!));
    return activate({ ...one!, data: joined }, options.byte(0));
  };

const positive = (value: number) => Math.max(0, value);
const clamped = (value: number) => Math.min(6, Math.max(0, value));

/** Where the first window begins, above or left of the picture. */
const lead = (padding: number, from: number, to: number, window: number, step: number) =>
  padding === same ? Math.floor(Math.max(0, (to - 1) * step + window - from) / 2) : 0;

/** Visits every dot of the result with the dots of the input that its window covers. */
function slide(
  input: Grid,
  output: Grid,
  [rows, columns]: readonly [number, number],
  [down, across]: readonly [number, number],
  padding: number,
  visit: (to: number, from: number, cell: number) => void,
) {
  const top = lead(padding, input.high, output.high, rows, down);
  const left = lead(padding, input.wide, output.wide, columns, across);
  for (let y = 0; y < output.high; y++) {
    for (let x = 0; x < output.wide; x++) {
      const to = (y * output.wide + x) * output.deep;
      for (let row = 0; row < rows; row++) {
        const fromY = y * down + row - top;
        if (fromY < 0 || fromY >= input.high) continue;
        for (let column = 0; column < columns; column++) {
          const fromX = x * across + column - left;
          if (fromX < 0 || fromX >= input.wide) continue;
          visit(to, (fromY * input.wide + fromX) * input.deep, row * columns + column);
        }
      }
    }
  }
}

function withBias(high: number, wide: number, bias: Float32Array): Grid {
  const output = blank(high, wide, bias.length);
  for (let at = 0; at < output.data.length; at += bias.length) output.data.set(bias, at);
  return output;
}

const activate = (output: Grid, kind: number): Grid => {
  if (kind === 0) return output;
  return { ...output, data: output.data.map(kind === 1 ? positive : clamped) };
};

const convolve: Make =
  (options, [, high = 1, wide = 1]) =>
  ([input, weights, bias]) => {
    const { data, deep } = input!;
    const output = withBias(high, wide, bias!.data);
    const kernels = output.deep,
      size = weights!.high * weights!.wide * deep;
    const steps = [options.number(2), options.number(1)] as const;
    const { data: shares } = weights!,
      { data: sums } = output;
    const visit = (to: number, from: number, cell: number) => {
      const start = cell * deep;
      let kernel = 0;
      // Four sums at once are three times as fast: a single one waits for itself at every step.
      for (; kernel + 3 < kernels; kernel += 4) {
        const one = start + kernel * size,
          two = one + size,
          three = two + size,
          four = three + size;
        let a = 0,
          b = 0,
          c = 0,
          d = 0;
        for (let part = 0; part < deep; part++) {
          const value = data[from + part]!;
          a += value * shares[one + part]!;
          b += value * shares[two + part]!;
          c += value * shares[three + part]!;
          d += value * shares[four + part]!;
        }
        sums[to + kernel]! += a;
        sums[to + kernel + 1]! += b;
        sums[to + kernel + 2]! += c;
        sums[to + kernel + 3]! += d;
      }
      for (; kernel < kernels; kernel++)
        for (let part = 0; part < deep; part++)
          sums[to + kernel]! += data[from + part]! * shares[start + kernel * size + part]!;
    };
    slide(input!, output, [weights!.high, weights!.wide], steps, options.byte(0), visit);
    return activate(output, options.byte(3));
  };

/** Each layer of depth by itself. */
const convolveApart: Make =
  (options, [, high = 1, wide = 1]) =>
  ([input, weights, bias]) => {
    const { data, deep } = input!;
    const output = withBias(high, wide, bias!.data);
    const steps = [options.number(2), options.number(1)] as const;
    const visit = (to: number, from: number, cell: number) => {
      for (let part = 0; part < deep; part++)
        output.data[to + part]! += data[from + part]! * weights!.data[cell * deep + part]!;
    };
    slide(input!, output, [weights!.high, weights!.wide], steps, options.byte(0), visit);
    return activate(output, options.byte(4));
  };

const pool =
  (isMean: boolean): Make =>
  (options, [, high = 1, wide = 1]) =>
  ([input]) => {
    const { data, deep } = input!;
    const output = blank(high, wide, deep);
    if (!isMean) output.data.fill(Number.NEGATIVE_INFINITY);
    const window = [options.number(4), options.number(3)] as const;
    const steps = [options.number(2), options.number(1)] as const;
    const share = 1 / (window[0] * window[1]);
    const visit = (to: number, from: number) => {
      for (let part = 0; part < deep; part++) {
        const value = data[from + part]!;
        const old = output.data[to + part]!;
        output.data[to + part] = isMean ? old + value * share : Math.max(old, value);
      }
    };
    slide(input!, output, window, steps, options.byte(0), visit);
    return output;
  };

const enlarge: Make =
  (options, [, high = 1, wide = 1]) =>
  ([input]) => {
    const { data, deep } = input!;
    const output = blank(high, wide, deep);
    const middle = options.byte(3) === 1 ? 0.5 : 0;
    const place = (at: number, from: number, to: number) => {
      const exact = Math.min(from - 1, Math.max(0, ((at + middle) * from) / to - middle));
      const first = Math.floor(exact);
      return [first, Math.min(from - 1, first + 1), exact - first] as const;
    };
    for (let y = 0; y < high; y++) {
      const [top, foot, down] = place(y, input!.high, high);
      for (let x = 0; x < wide; x++) {
        const [left, right, across] = place(x, input!.wide, wide);
        const at = (row: number, column: number) => (row * input!.wide + column) * deep;
        const corners = [at(top, left), at(top, right), at(foot, left), at(foot, right)] as const;
        const to = (y * wide + x) * deep;
        for (let part = 0; part < deep; part++) {
          const [a, b, c, d] = corners.map((corner) => data[corner + part]!) as [
            number,
            number,
            number,
            number,
          ];
          output.data[to + part] =
            (a * (1 - across) + b * across) * (1 - down) + (c * (1 - across) + d * across) * down;
        }
      }
    }
    return output;
  };

/** Makes a square of dots of each one. */
const unfold: Make =
  (_options, [, high = 1, wide = 1]) =>
  ([input, weights, bias]) => {
    const { data, deep } = input!;
    const output = withBias(high, wide, bias!.data);
    const step = high / input!.high;
    for (let y = 0; y < high; y++) {
      for (let x = 0; x < wide; x++) {
        const from = (Math.floor(y / step) * input!.wide + Math.floor(x / step)) * deep;
        const cell = ((y % step) * step + (x % step)) * deep;
        for (let kernel = 0; kernel < output.deep; kernel++)
          for (let part = 0; part < deep; part++)
            output.data[(y * wide + x) * output.deep + kernel]! +=
              data[from + part]! * weights!.data[kernel * step * step * deep + cell + part]!;
      }
    }
    return output;
  };

/** Room on all sides, as much as on the other, and more depth; without anything in it. */
const surround: Make =
  (_options, [, high = 1, wide = 1, deep = 1]) =>
  ([input]) => {
    const output = blank(high, wide, deep);
    const top = (high - input!.high) / 2,
      left = (wide - input!.wide) / 2;
    for (let dot = 0; dot < input!.high * input!.wide; dot++) {
      const to = (top + Math.floor(dot / input!.wide)) * wide + left + (dot % input!.wide);
      output.data.set(input!.data.subarray(dot * input!.deep, (dot + 1) * input!.deep), to * deep);
    }
    return output;
  };

const join: Make = (_options, shape) => (inputs) => {
  const data = new Float32Array(inputs.reduce((sum, input) => sum + input.data.length, 0));
  let at = 0;
  for (const input of inputs) {
    data.set(input.data, at);
    at += input.data.length;
  }
  return grid(shape, data);
};

/** By the numbers that the format gives them. */
const layers: Record<number, Make | undefined> = {
  0: both((one, other) => one + other),
  1: pool(true),
  2: join,
  3: convolve,
  4: convolveApart,
  // Weights are kept short in the file; they were read in full.
  6: each((value) => value),
  14: each((value) => 1 / (1 + Math.exp(-value))),
  17: pool(false),
  18: both((one, other) => one * other),
  19: each(positive),
  22:
    (_options, shape) =>
    ([input]) =>
      grid(shape, input!.data),
  23: enlarge,
  32: unfold,
  34: surround,
  54: both((value, slope) => (value < 0 ? value * slope : value)),
  117: each((value) => (value * clamped(value + 3)) / 6),
};

/** Numbers of full or half length. */
function decode(content: Buffer, type: number): Float32Array {
  if (type !== 1)
    return Float32Array.from({ length: content.length / 4 }, (_, at) =>
      content.readFloatLE(at * 4),
    );
  return Float32Array.from({ length: content.length / 2 }, (_, at) => {
    const bits = content.readUInt16LE(at * 2);
    const power = (bits >> 10) & 31,
      part = bits & 1023;
    const size = power === 0 ? part * 2 ** -24 : (1 + part / 1024) * 2 ** (power - 15);
    return bits >> 15 ? -size : size;
  });
}

/** One record of the file: its fields by number. A field that is not there reads as 0 or empty. */
interface Table {
  byte(field: number): number;
  number(field: number): number;
  numbers(field: number): number[];
  bytes(field: number): Buffer;
  table(field: number): Table;
  tables(field: number): Table[];
}

function table(file: Buffer, start: number): Table {
  const fields = start - file.readInt32LE(start);
  const place = (field: number) => {
    const entry = 4 + field * 2;
    const offset = entry < file.readUInt16LE(fields) ? file.readUInt16LE(fields + entry) : 0;
    return offset && start + offset;
  };
  const follow = (at: number) => at + file.readUInt32LE(at);
  const list = <T>(field: number, size: number, read: (at: number) => T): T[] => {
    const at = place(field);
    if (!at) return [];
    const first = follow(at);
    const length = file.readUInt32LE(first);
    return Array.from({ length }, (_, index) => read(first + 4 + index * size));
  };
  return {
    byte: (field) => (place(field) ? file.readInt8(place(field)) : 0),
    number: (field) => (place(field) ? file.readInt32LE(place(field)) : 0),
    numbers: (field) => list(field, 4, (at) => file.readInt32LE(at)),
    tables: (field) => list(field, 4, (at) => table(file, follow(at))),
    table: (field) => table(file, place(field) ? follow(place(field)) : start),
    bytes(field) {
      const at = place(field);
      if (!at) return Buffer.alloc(0);
      const first = follow(at);
      return file.subarray(first + 4, first + 4 + file.readUInt32LE(first));
    },
  };
}
