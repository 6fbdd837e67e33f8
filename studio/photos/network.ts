import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { blank, type Pen } from "../renderer/paint";
import { type Net, type OpenCv, withOpenCv } from "./openCv";

interface Place {
  package: string;
  file: string;
  /** Some files hold more than a network. */
  start?(content: Buffer): number;
}

interface Trained extends Place {
  /** The side of the square that it looks at. */
  size: number;
  /** It sees colours from this value to 1. */
  lowest: 0 | -1;
  /** What it is asked for, by the names that it gives. */
  results: string[];
}

/** A trained network of a package, read when it is first needed. */
export function network({ size, lowest, results, ...place }: Trained) {
  const black = lowest === 0 ? 0 : 127.5;
  let net: Net | undefined;

  /** Looks at what is drawn. */
  function look(draw: (pen: Pen) => void): Float32Array[] {
    const pen = blank(size, size);
    draw(pen);
    return withOpenCv((cv, keep) => {
      net ??= read(cv, contentOf(place));
      const seen = keep(cv.matFromImageData(pen.getImageData(0, 0, size, size)));
      cv.cvtColor(seen, seen, cv.COLOR_RGBA2RGB);
      const square = new cv.Size(size, size),
        middle = new cv.Scalar(black, black, black, 0);
      const input = cv.blobFromImage(
        seen,
        1 / (255 - black),
        square,
        middle,
        false,
        false,
        cv.CV_32F,
      );
      const found = keep(new cv.MatVector());
      net.setInput(keep(input));
      net.forward2(found, results);
      return results.map((_, index) => keep(found.get(index)).data32F.slice());
    });
  }
  return { size, look };
}

export function contentOf({ package: name, file, start }: Place): Buffer {
  const folder = dirname(require.resolve(`${name}/package.json`));
  const content = readFileSync(join(folder, file));
  return start ? content.subarray(start(content)) : content;
}

function read(cv: OpenCv, content: Buffer): Net {
  const file = "network.tflite";
  cv.FS.writeFile(file, content);
  // The newer engine forgets all results but the last.
  const net = cv.readNetFromTFLite(file, cv.dnn_EngineType.ENGINE_CLASSIC);
  cv.FS.unlink(file);
  return net;
}
