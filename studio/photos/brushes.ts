import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { contours } from "../picture/styles";
import { copyOf, redraw, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { withOpenCv } from "./openCv";
import { findAllFaces, sizeOf } from "./sight";

/** Even colours within clear borders, as a brush leaves them. */
function flatten(photo: Canvas, times: number) {
  const { width, height } = photo;
  redraw(photo, (data, image) => {
    withOpenCv((cv, keep) => {
      let colours = keep(cv.matFromImageData(image));
      cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
      const size = Math.min(17, 2 * Math.round(Math.max(width, height) / 220) + 3);
      for (let time = 0; time < times; time++) {
        const calm = keep(new cv.Mat());
        cv.bilateralFilter(colours, calm, size, 55, size);
        colours = calm;
      }
      cv.cvtColor(colours, colours, cv.COLOR_RGB2RGBA);
      data.set(colours.data);
    });
  });
}

/** Pale paint that runs out towards the edges of the paper. */
export function watercolour(photo: Canvas) {
  const { width, height } = photo;
  const lines = contours(photo, 2.2, 18);
  flatten(photo, 6);
  const paper = createCanvas(width, height);
  const pen = paper.getContext("2d");
  pen.fillStyle = "#fbf8f0";
  pen.fillRect(0, 0, width, height);
  const sheet = createCanvas(width, height);
  const brush = sheet.getContext("2d");
  const random = createRandom(4);
  const unit = Math.max(width, height);
  brush.filter = `blur(${unit * 0.008}px)`;
  brush.fillRect(width * 0.05, height * 0.05, width * 0.9, height * 0.9);
  for (let drop = 0; drop < 260; drop++) {
    const isAside = random.chance(0.5);
    const [along, edge] = [random.next(), random.pick([0.045, 0.955])];
    brush.beginPath();
    const [x, y] = isAside ? [edge, along] : [along, edge];
    brush.arc(x * width, y * height, unit * random.between(0.008, 0.035), 0, 7);
    brush.fill();
  }
  brush.filter = "none";
  brush.globalCompositeOperation = "source-in";
  brush.drawImage(photo, 0, 0);
  pen.globalAlpha = 0.8;
  pen.drawImage(sheet, 0, 0);
  pen.globalAlpha = 0.45;
  pen.drawImage(lines, 0, 0);
  // Paint gathers in the hollows of the paper.
  pen.globalCompositeOperation = "soft-light";
  for (let grain = 0; grain < 9000; grain++) {
    pen.globalAlpha = random.between(0.05, 0.25);
    pen.fillStyle = random.chance(0.5) ? "#fff" : "#444";
    const size = unit * random.between(0.001, 0.005);
    pen.fillRect(random.next() * width, random.next() * height, size, size);
  }
  const target = photo.getContext("2d");
  target.drawImage(paper, 0, 0);
}

/** Clear flat colours with fine lines. */
export function cartoon(photo: Canvas) {
  flatten(photo, 3);
  const lines = contours(photo, 3.4, 20);
  const pen = photo.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = "soft-light";
  pen.globalAlpha = 0.35;
  pen.drawImage(photo, 0, 0);
  pen.restore();
  pen.save();
  pen.globalAlpha = 0.75;
  pen.drawImage(lines, 0, 0);
  pen.restore();
}

/** Paints a photo, and its faces with a finer brush: strokes would take their eyes. */
export function paintAround(photo: Canvas, paint: (canvas: Canvas) => void) {
  const faces = findAllFaces(photo);
  const fine = copyOf(photo);
  paint(photo);
  if (faces.length === 0) return;
  flatten(fine, 2);
  const coarse = copyOf(photo, 40);
  const mask = fine.getContext("2d");
  // They take the colours of the painting.
  mask.globalCompositeOperation = "color";
  mask.drawImage(coarse, 0, 0, fine.width, fine.height);
  const oval = createCanvas(photo.width, photo.height).getContext("2d");
  for (const face of faces) {
    const [x, y] = [(face.eyes[0] + face.mouth[0]) / 2, (face.eyes[1] + face.mouth[1]) / 2];
    spot(oval, x, y, 1.7 * sizeOf(face), 2 * sizeOf(face), [0, 0, 0], 1);
  }
  mask.globalCompositeOperation = "destination-in";
  mask.drawImage(oval.canvas, 0, 0);
  photo.getContext("2d").drawImage(fine, 0, 0);
}
