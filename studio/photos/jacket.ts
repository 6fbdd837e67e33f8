import type { Canvas } from "@napi-rs/canvas";
import { isMale, type Person } from "../figures/person";
import { type Colour, mix, scale, white } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { blank, cornered, type Dot, fall, type Pen, ramp, straight } from "../renderer/paint";
import {
  type Cloth,
  faded,
  layButton,
  layCloth,
  layTrunk,
  linen,
  shoulderOf,
  twice,
} from "./cloth";
import { layArmour, layNecklaces, layQipao, layRobe } from "./robes";

/** What lies on top of all else. */
const cuts = {
  suit: "jacket",
  blazer: "jacket",
  coat: "jacket",
  doctor: "jacket",
  shirt: "shirt",
  knit: "pullover",
  qipao: "silk",
  hanfu: "robe",
  fairy: "robe",
  robe: "robe",
  armour: "armour",
  festival: "silk",
  waistcoat: "silk",
  sarong: "silk",
  gown: "silk",
} as const;

/** Clothes that are cut like real ones, and look on a photo as if they were photographed. */
export const cutOf = ({ costume }: Person) =>
  costume in cuts ? cuts[costume as keyof typeof cuts] : undefined;

/** Where someone has their chin, how far their eyes are from their mouth, and half of how wide their neck is. */
interface Wearer {
  chin: Dot;
  size: number;
  neck: number;
}

/** Suits are dark and a doctor's coat is white, whatever colours someone wears otherwise. */
function clothOf({ costume, colours: { main } }: Person): Colour {
  if (costume === "doctor") return linen;
  if (costume === "shirt") return scale(mix(main, linen, 0.9), 0.85);
  return costume === "suit" ? mix(main, [0.017, 0.021, 0.036], 0.95) : faded(main, 0.45);
}

/** Draws tailored clothes: what lies behind the neck, and what lies before it. All is measured from the chin. */
export function tailor(width: number, height: number, wearer: Wearer, person: Person) {
  const { size, chin, neck } = wearer;
  const { colours, age, costume } = person;
  const cut = cutOf(person);
  const outer = clothOf(person);
  const collar = cut === "shirt" ? outer : linen;
  const broad = age === "woman" ? 0.94 : 1.04;
  const behind = blank(width, height);
  behind.translate(...chin);
  behind.scale(size, size);
  const nape = fall(behind, 0.1, 0.9, scale(collar, 0.3), scale(collar, 0.5));
  straight(behind, nape)`${-neck} 0.3, 0 0.2, ${neck} 0.3, ${neck} 0.9, ${-neck} 0.9`;
  const cloth = layCloth(width, height, chin, size);
  if (cut === "silk") layQipao(cloth, neck, colours);
  else if (cut === "robe") layRobe(cloth, neck, colours);
  else if (cut === "armour") layArmour(cloth, neck, colours);
  else {
    const isJacket = cut === "jacket";
    layTrunk(cloth, isJacket ? linen : outer, neck, isJacket ? 0.7 : broad);
    if (cut !== "pullover") layButtons(cloth, collar);
    if (costume === "suit" && isMale(age))
      layTie(cloth, behind, mix(colours.accent, [0.02, 0.03, 0.07], 0.8));
    layCollar(cloth, collar, neck);
    if (isJacket) layJacket(cloth, outer, neck, broad);
  }
  if (costume === "festival") layNecklaces(cloth);
  const isSilk = cut === "silk" || cut === "robe";
  const before = cloth.lit(cut === "armour" ? "steel" : isSilk ? "silk" : "dull");
  return { behind: behind.canvas, before };
}

function layButtons(cloth: Cloth, colour: Colour) {
  cloth.lay(cornered(dots`-0.2 0.9, 0.2 0.9`, dots`0.2 6, -0.2 6`), { paint: colour });
  for (const low of [1.72, 2.75, 3.8]) layButton(cloth, mix(colour, white, 0.3), [0, low]);
}

/** The two leaves of a turned-down collar, close around the neck. */
const layCollar = (cloth: Cloth, colour: Colour, n: number) =>
  twice((on) =>
    cloth.lay(
      cornered(
        on(dots`${n - 0.01} 0.2, ${n - 0.06} 0.46, ${0.6 * n} 0.74, 0.02 0.96`),
        on(dots`0.02 0.96, 0.2 1.26, 0.48 1.56`),
        on(dots`0.48 1.56, 0.76 1.32, ${n + 0.24} 1`),
        on(dots`${n + 0.24} 1, ${n + 0.17} 0.6, ${n + 0.05} 0.24, ${n - 0.01} 0.2`),
      ),
      {
        paint: mix(colour, white, 0.3),
        thick: 0.03,
        folds: [
          [on(dots`${n + 0.06} 0.3, ${n - 0.02} 0.6, ${0.6 * n} 0.9, 0.06 1.12`), 0.24, 0.22],
          [on(dots`${n + 0.3} 0.9, 0.85 1.3, 0.5 1.6`), 0.3, -0.1],
        ],
      },
    ),
  );

/** The front of a jacket with its sleeves, its lapels and its collar, which goes on behind the neck. */
function layJacket(cloth: Cloth, wool: Colour, n: number, broad: number) {
  const roll = dots`${n + 0.16} 0.5, ${n + 0.24} 0.84, 0.95 1.5, 0.66 2.8, 0.05 4.7`;
  const [arm, seam] = [2.42 * broad, 2.2 * broad];
  twice((on) => {
    const front = [on(shoulderOf(n + 0.14, broad)), on(dots`0 6, 0 4.7`), on([...roll].reverse())];
    cloth.lay(cornered(...front), {
      paint: wool,
      folds: [
        [on(dots`${arm} 1.14, ${seam} 1.7, ${seam - 0.06} 2.6, ${seam} 5`), 0.1, -0.22],
        [on(dots`${arm + 0.16} 1.3, ${arm + 0.1} 2, ${arm + 0.14} 4`), 0.6, 0.2],
        [on(dots`${seam - 0.1} 2.7, 1.7 2.9, 1.2 3.6`), 0.2, -0.25],
        [on(dots`${seam - 0.12} 2.3, 1.8 2.6, 1.4 3.2`), 0.22, 0.25],
        [on(dots`${arm + 0.1} 2.7, ${arm + 0.5} 3`), 0.18, -0.3],
        [on(dots`${arm + 0.1} 3.4, ${arm + 0.6} 3.6`), 0.18, -0.3],
      ],
    });
    cloth.lay(
      cornered(
        on(dots`0.9 1.16, 1.4 1.56`),
        on(dots`1.4 1.56, 1.9 1.4`),
        on(dots`1.9 1.4, 1.84 1.9, 1.46 3, 0.72 4.2, 0.05 4.9`),
        on(dots`0.05 4.7, 0.66 2.8, 0.95 1.5, 0.9 1.16`),
      ),
      {
        paint: scale(wool, 1.1),
        thick: 0.022,
        folds: [[on(dots`0.98 1.3, 1.02 1.7, 0.78 2.9, 0.2 4.6`), 0.22, 0.4]],
      },
    );
    cloth.lay(
      cornered(
        on(dots`${n + 0.08} 0.34, ${n + 0.18} 0.76, 0.9 1.2`),
        on(dots`0.9 1.2, 1.4 1.57`),
        on(dots`1.4 1.57, 1.56 1.2`),
        on(dots`1.56 1.2, ${n + 0.42} 0.7, ${n + 0.12} 0.35`),
      ),
      {
        paint: scale(wool, 1.05),
        thick: 0.022,
        folds: [[on(dots`${n + 0.14} 0.3, ${n + 0.26} 0.72, 1.04 1.2`), 0.16, 0.4]],
      },
    );
  });
}

function layTie(cloth: Cloth, pen: Pen, colour: Colour) {
  const silk = ramp(
    pen,
    [-0.4, 1],
    [0.4, 1.2],
    [0, scale(colour, 0.6)],
    [0.4, mix(colour, white, 0.07)],
    [1, scale(colour, 0.6)],
  );
  cloth.lay(
    cornered(dots`-0.17 1.4, 0.17 1.4`, dots`0.3 2.4, 0.42 4.6`, dots`-0.42 4.6, -0.3 2.4`),
    {
      paint: silk,
      thick: 0.03,
      folds: [
        [dots`0.02 1.4, 0.04 1.8, 0.02 2.3`, 0.12, -0.6],
        [dots`-0.14 1.5, -0.2 2.3, -0.24 4`, 0.16, 0.4],
      ],
    },
  );
  const knot = [dots`-0.2 0.94, 0.2 0.94`, dots`0.28 1.1, 0.17 1.5`, dots`-0.17 1.5, -0.28 1.1`];
  cloth.lay(cornered(...knot), {
    paint: silk,
    thick: 0.04,
    folds: [[dots`-0.05 1, 0 1.45`, 0.2, 0.5]],
  });
}

/** Lays something over a figure, which takes its shade; what is behind the figure doesn't. */
export function lay(figure: Canvas, over: Canvas, zoom: number) {
  const pen = figure.getContext("2d");
  pen.save();
  pen.resetTransform();
  pen.globalCompositeOperation = "source-atop";
  pen.shadowColor = "rgba(30,10,5,0.5)";
  pen.shadowBlur = zoom * 0.25;
  pen.shadowOffsetY = zoom * 0.1;
  pen.drawImage(over, 0, 0);
  pen.globalCompositeOperation = "source-over";
  pen.shadowColor = "#0000";
  pen.drawImage(over, 0, 0);
  pen.restore();
}
