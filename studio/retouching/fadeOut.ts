import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { copyOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** So much of the shorter side of a photo is seen again beyond its edges. */
const rim = 0.07;

/** A photo whose edges fade into soft colours, so many dots above it, and then as it is turned to the left. */
export function fadeOut(photo: Picture, added: readonly number[]): Canvas {
  const most = rim * Math.min(photo.width, photo.height);
  const whole = added.reduce((picture, side) => turned(above(picture, side, most)), copyOf(photo));
  // The pen of this one is turned.
  return copyOf(whole);
}

function turned(picture: Canvas): Canvas {
  const pen = createCanvas(picture.height, picture.width).getContext("2d");
  pen.translate(0, picture.width);
  pen.rotate(-Math.PI / 2);
  pen.drawImage(picture, 0, 0);
  return pen.canvas;
}

function above(photo: Canvas, added: number, most: number): Canvas {
  if (added <= 0) return photo;
  const { width, height } = photo;
  const canvas = createCanvas(width, height + added);
  const pen = canvas.getContext("2d");
  pen.drawImage(photo, 0, added);
  // As in a mirror, and the wider the farther away, so that nothing is seen again as it was.
  const rim = Math.min(added, most);
  for (let away = 0; away < added; away++) {
    const from = away / (1 + away * (1 / rim - 1 / added));
    pen.drawImage(photo, 0, Math.min(height - 1, from), width, 1, 0, added - 1 - away, width, 1);
  }
  const near = copyOf(canvas);
  const softer = (size: number, reach: number, from: number, to: number) => {
    const soft = createCanvas(width, added).getContext("2d");
    soft.imageSmoothingQuality = "high";
    soft.drawImage(blurred(copyOf(near, size), reach), 0, 0, width, height + added);
    const fading = soft.createLinearGradient(0, added - from * rim, 0, added - to * rim);
    fading.addColorStop(0, "transparent");
    fading.addColorStop(1, "#000");
    soft.globalCompositeOperation = "destination-in";
    soft.fillStyle = fading;
    soft.fillRect(0, 0, width, added);
    pen.drawImage(soft.canvas, 0, 0);
  };
  softer(900, 4, 0, 0.4);
  softer(300, 7, 0.1, 1);
  softer(100, 9, 0.3, 2);
  addGrain(canvas, added);
  return canvas;
}

function blurred(picture: Canvas, reach: number): Canvas {
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, picture.width, picture.height);
  withOpenCv((cv, keep) => {
    const dots = keep(cv.matFromImageData(image));
    cv.GaussianBlur(dots, dots, new cv.Size(0, 0), reach);
    image.data.set(dots.data);
  });
  pen.putImageData(image, 0, 0);
  return picture;
}

/** What is quite smooth looks painted. */
function addGrain(picture: Canvas, height: number) {
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, picture.width, height);
  const random = createRandom(5);
  for (let at = 0; at < image.data.length; at += 4)
    for (let part = 0, grain = random.between(-2.5, 2.5); part < 3; part++)
      image.data[at + part]! += grain;
  pen.putImageData(image, 0, 0);
}
