import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { sew } from "../clothes/costumes";
import { headwear } from "../clothes/headwear";
import { createBody } from "../figures/body";
import { buildOf, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import type { Mood } from "../picture/mood";
import { type Colour, white } from "../renderer/colour";
import { type Dot, fall, meanOf, oval } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { ball, form, type Part } from "../renderer/sculpt";
import { moved, type Place, placed, turned, within } from "../renderer/space";
import type { Make } from "../things/making";

/** Someone on a photo: where they have their eyes and mouth. */
interface Head {
  eyes: Dot;
  mouth: Dot;
}

/** Where a sculpted head has them, in halves of its height. */
const eyeY = 0.055,
  mouthY = 0.655;
/** Painted people have large heads, so their clothes are small; and hair stands off a head. */
const broad = 1.25,
  hairy = 1.12;
const chinY = 0.95;

/** Puts the clothes and the hat of a painted person on someone from a photo, of whom the head is kept. */
export function dress(photo: Canvas, { eyes, mouth }: Head, person: Person, mood: Mood): Canvas {
  const { width, height } = photo;
  const zoom = Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]) / (mouthY - eyeY);
  const camera = { zoom, x: eyes[0], y: eyes[1] - eyeY * zoom, distance: 16 };
  const lean = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const clothes = clothesOf(person, cheekOf(photo, camera));
  const canvas = render(width, height, camera, mood.light, clothes);
  lay(canvas, headOf(photo, camera), zoom);
  const hat = hatOf(person, turned(0, 0, lean, hairy));
  if (hat.length === 0) return canvas;
  const hidden = [skull, ...clothes].map((part) => ({ ...part, unseen: true }));
  lay(canvas, render(width, height, camera, mood.light, [...hidden, ...hat]), zoom);
  return canvas;
}

/** Lays something over a figure, which takes its shade; what is behind the figure doesn't. */
function lay(figure: Canvas, over: Canvas, zoom: number) {
  const pen = figure.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = "source-atop";
  pen.shadowColor = "rgba(30,10,5,0.55)";
  pen.shadowBlur = zoom * 0.25;
  pen.shadowOffsetY = zoom * 0.1;
  pen.drawImage(over, 0, 0);
  pen.restore();
  pen.drawImage(over, 0, 0);
}

const skull = form(ball([0, 0.05, -0.1], [0.88, 1.1, 0.96]), { colour: white });

function clothesOf(person: Person, skin: Colour): Part[] {
  const { costume, colours, seed } = person;
  const body = createBody(buildOf(person), poses.front());
  const [x = 0, y = 0, z = 0] = body.head.slice(9);
  const parts = sew(costume, {
    body,
    colours: { ...colours, skin },
    random: createRandom(seed + 1),
    detail: 500,
    shows: "bust",
    paint: (name, draw) => draw(createRandom(seed + name.length)),
  });
  const grown = within(moved(0, chinY), within(turned(0, 0, 0, broad), moved(0, -chinY)));
  return placed(parts, within(grown, moved(-x, -y, -z)));
}

function hatOf({ headwear: name, colours, seed }: Person, place: Place): Part[] {
  const make: Make | undefined = name && headwear[name];
  return placed(make?.({ ...colours, random: createRandom(seed) }) ?? [], place);
}

interface Camera {
  zoom: number;
  x: number;
  y: number;
}

/** The colour of the skin beside the nose. */
function cheekOf(photo: Canvas, { zoom, x, y }: Camera): Colour {
  const size = zoom * 0.16;
  return meanOf(photo, x + zoom * 0.26, y + zoom * 0.34, size, size);
}

/** The photo down to the jaw; beside it hair ends softly. */
function headOf(photo: Canvas, { zoom, x, y }: Camera): Canvas {
  const { width, height } = photo;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.fillStyle = fall(pen, y + zoom * 0.42, y + zoom * 0.74, "#000", "rgba(0,0,0,0)");
  pen.fillRect(0, 0, width, height);
  pen.fillStyle = "#000";
  pen.filter = `blur(${zoom * 0.025}px)`;
  oval(pen, x, y + zoom * 0.3, zoom * 0.7, zoom * 0.74);
  pen.filter = "none";
  pen.globalCompositeOperation = "source-in";
  pen.drawImage(photo, 0, 0);
  return canvas;
}
