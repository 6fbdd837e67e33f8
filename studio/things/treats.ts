/*
 * Builds table food and a candle from parts, each a surface with a material and, where needed, a
 * place. Negative y is up and the table lies at 0. A plate's flat top is at -0.1, so food on it is
 * moved to that height or above. Each entry of treats returns one flat list of parts, which is why
 * helpers that make several, such as wrapped and cake, are spread into it. Pictures on the
 * surfaces are painted by callbacks that use the coordinates given to texture. Entries that vary
 * draw from the random they are handed, so a changed order of draws changes the result.
 */
import { css, hex, mix, scale, tone } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { spot, texture } from "../renderer/paint";
import {
  box,
  dots,
  form,
  lathe,
  type Material,
  moved,
  type Part,
  type Place,
  range,
  rounded,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { glaze, type Make, white } from "./making";

/**
 * The profile runs from the middle of the upper face out over the raised rim and back along the
 * underside to y 0. With wide 1.6 the flat part ends at 1.28 and the rim at 1.632.
 */
const plate = (wide: number): Part =>
  form(
    lathe([
      [0, -0.1],
      [wide * 0.8, -0.1],
      [wide, -0.2],
      [wide * 1.02, -0.17],
      [wide * 0.7, 0],
      [0, 0],
    ]),
    glaze(white),
  );

const crust: Material = {
  colour: hex("#c9822f"),
  gloss: 0.3,
  soft: 0.25,
  texture: texture(256, [0, 0], [1, 1], (pen) => {
    pen.fillStyle = "#c9812f";
    pen.fillRect(0, 0, 1, 1);
    // The bands centre on 0, 0.125 and so on up to 1, so the first and the last are cut in half by
    // the edge of the picture.
    for (const fold of range(9)) spot(pen, 0.5, fold / 8, 0.9, 0.035, hex("#f2cd84"), 0.9);
  }),
};

/** Rolled dough: thick in the middle, with a step where each turn ends. */
const croissant = (place: Place): Part =>
  form(
    tube(
      vecs`-1.05 -0.22 0.5, -0.75 -0.36 0.08, 0 -0.44 -0.12, 0.75 -0.36 0.08, 1.05 -0.22 0.5`,
      (at) => (0.1 + 0.36 * Math.sin(at * Math.PI) ** 0.8) * (0.86 + 0.2 * ((at * 7) % 1)),
      { rows: 64, sides: 22 },
    ),
    crust,
    place,
  );

/**
 * Both ends close alike, as the same curve is applied from either side. It lies along z, so bread
 * has to turn it to lay it across the board.
 */
const loaf = (place: Place): Part =>
  form(
    tube(vecs`0 -0.34 -1.7, 0 -0.36 0, 0 -0.34 1.7`, (at) => 0.36 * rounded(at) * rounded(1 - at), {
      rows: 40,
      sides: 20,
      flat: 0.85,
    }),
    crust,
    place,
  );

/** Food for a feast or a morning, and what else people put on a table. */
export const treats = {
  // The second loaf is placed 0.5 higher than the first, at -0.62 against -0.12, and at another
  // angle, so that it rests across it.
  bread: () => [
    form(box([0, -0.06, 0], [1.9, 0.07, 1.25], 0.06), { colour: hex("#8a5a34"), gloss: 0.2 }),
    loaf(within(moved(-0.25, -0.12, -0.55), turned(1.25))),
    loaf(within(moved(0.1, -0.62, -0.7), turned(1.75, 0, 0.05, 0.9))),
    croissant(within(moved(-0.62, -0.12, 0.42), turned(0.25, 0, 0, 0.85))),
    croissant(within(moved(0.95, -0.12, 0.55), turned(-0.5, 0, 0, 0.75))),
  ],

  candle({ main, accent, random }) {
    const paper = texture(400, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = css(mix(main, white, 0.45));
      pen.fillRect(0, 0, 1, 1);
      pen.fillStyle = css(white);
      pen.fillRect(0.37, 0.36, 0.26, 0.4);
      pen.save();
      pen.translate(0.5, 0.54);
      // Letters are set in whole pixels and then shrunk: 70 pixels become 0.147 of the picture's
      // height, and the second line falls at 0.54 + 44 * 0.0021 = 0.632, still within the label,
      // which ends at 0.76. The axes shrink unequally, so the letters are about 2.6 times taller
      // in the picture than their font has them.
      pen.scale(0.0008, 0.0021);
      pen.fillStyle = css(scale(accent, 0.3));
      pen.textAlign = "center";
      // The scent is picked while the picture is painted, and family gets the very text that is to
      // be shown in its font.
      const scent = random.pick(["晚木", "橙花", "雪松", "无花果"]),
        kind = "SOY CANDLE";
      pen.font = `bold 70px ${family("serif", scent)}`;
      pen.fillText(scent, 0, 0);
      pen.font = `24px ${family("sans", kind)}`;
      pen.fillText(kind, 0, 44);
      pen.restore();
    });
    // The glaze is spread first, so that the texture and softness after it win. The flame starts
    // at -1.6, below the wick's tip at -1.68, and so encloses it.
    return [
      form(lathe(dots`0.86 -1.5, 0.9 -1.52, 0.92 -1.46, 0.9 -0.1, 0.82 0, 0 0`), {
        ...glaze(white),
        texture: paper,
        soft: 0.6,
      }),
      form(lathe(dots`0 -1.42, 0.87 -1.46`), { colour: hex("#fbeccb"), soft: 0.9, glow: 0.25 }),
      form(
        tube(vecs`0 -1.42 0, 0.02 -1.68 0`, () => 0.025, { rows: 4, sides: 6 }),
        { colour: hex("#2a1c14") },
      ),
      form(lathe(dots`0 -2.3, 0.05 -2.14, 0.12 -1.95, 0.15 -1.8, 0.11 -1.66, 0 -1.6`), {
        colour: hex("#ffc64a"),
        glow: 1,
      }),
    ];
  },

  /** Rice in bamboo leaves, for the Dragon Boat Festival. */
  zongzi({ random }) {
    const leaf: Material = {
      colour: tone(0.5, 0.1, 135),
      gloss: 0.35,
      texture: texture(256, [0, 0], [1, 1], (pen) => {
        pen.fillStyle = css(tone(0.5, 0.1, 135));
        pen.fillRect(0, 0, 1, 1);
        // Thin strips at random heights, in turn darker and lighter than the ground tone of 0.5,
        // make the veins.
        for (const line of range(70)) {
          pen.fillStyle = css(tone(line % 2 ? 0.4 : 0.6, 0.1, 130), 0.5);
          pen.fillRect(0, random.next(), 1, 0.006);
        }
      }),
    };
    const string: Material = { colour: hex("#c8402c") };
    /** Three corners at the foot, one at the top. */
    const outline = (around: number, down: number) =>
      0.8 * Math.sin(Math.min(1, down) * 1.45) * (1 + 0.2 * Math.cos(around * 3) * down);
    const wrapped = (place: Place): Part[] => [
      form(
        sheet(30, 49, (u, v) => {
          const around = u * Math.PI * 2,
            wide = outline(around, v) * rounded(v, 0.16);
          // Here v runs from the tip at -1.3 down to the foot at 0. The three corners grow with
          // it: at the foot the outline reaches about 0.95 at a corner and 0.64 between two.
          return [wide * Math.sin(around), -1.3 * (1 - v), wide * Math.cos(around)];
        }),
        leaf,
        place,
      ),
      ...[0.42, 0.56].map((down) => {
        // Step 32 comes back to the angle of step 0, which closes the string. It follows the same
        // outline and height formula as the leaf, so a change to either must be made in both.
        const path = range(33).map((step): Vec => {
          // The extra 0.015 is less than the string's radius of 0.028, so it lies partly sunk in
          // the leaf instead of floating around it.
          const around = (step / 32) * Math.PI * 2,
            wide = outline(around, down) + 0.015;
          return [wide * Math.sin(around), -1.3 * (1 - down), wide * Math.cos(around)];
        });
        return form(
          tube(path, () => 0.028, { rows: 60, sides: 6 }),
          string,
          place,
        );
      }),
    ];
    return [
      plate(1.6),
      ...wrapped(within(moved(-0.68, -0.1, 0.25), turned(0.4, 0, 0, 0.95))),
      ...wrapped(within(moved(0.72, -0.1, 0.3), turned(1.3, 0, 0, 0.9))),
      ...wrapped(within(moved(0.05, -0.1, -0.75), turned(2.2))),
    ];
  },

  mooncake({ random }) {
    const baked: Material = { colour: hex("#c27a32"), gloss: 0.35, soft: 0.2 };
    const top = (sign: string) =>
      texture(256, [-1, -1], [2, 2], (pen) => {
        pen.fillStyle = "#c88238";
        pen.fillRect(-1, -1, 2, 2);
        pen.strokeStyle = "#7e4417";
        pen.lineWidth = 0.05;
        pen.beginPath();
        // An end angle of 7 is more than a full turn, which canvas draws as one whole circle.
        pen.arc(0, 0, 0.6, 0, 7);
        pen.stroke();
        // Twelve steps of 0.5236, a twelfth of a turn, close the wreath. Each petal starts its own
        // path, or lines would join one circle to the next.
        for (const petal of range(12)) {
          pen.beginPath();
          pen.arc(Math.sin(petal * 0.5236) * 0.76, Math.cos(petal * 0.5236) * 0.76, 0.13, 0, 7);
          pen.stroke();
        }
        pen.fillStyle = "#7e4417";
        pen.font = `900 0.75px ${family("brush", sign)}`;
        pen.textAlign = "center";
        pen.textBaseline = "middle";
        pen.fillText(sign, 0, 0);
      });
    // The wall is open above, so a flat disc at -0.63 covers it just over the wall's end at -0.62.
    // The disc takes its picture coordinates from x and z, so the sign lies flat: x -0.8 gives 0
    // and x 0.8 gives 1.
    const cake = (place: Place): Part[] => [
      form(
        sheet(12, 97, (u, v) => {
          const around = u * Math.PI * 2;
          // Twelve lobes swing the radius between 0.79 and 0.89, and the topmost tenth is drawn in
          // by 6 percent as an edge.
          const wide = (0.84 + 0.05 * Math.cos(around * 12)) * (v < 0.1 ? 0.94 : 1);
          return [wide * Math.sin(around), -0.62 + 0.62 * v, wide * Math.cos(around)];
        }),
        baked,
        place,
      ),
      {
        open: true,
        sheet: sheet(
          8,
          49,
          (u, v) => [0.8 * v * Math.sin(u * 6.2832), -0.63, 0.8 * v * Math.cos(u * 6.2832)],
          ([x, , z]) => [(x / 0.8 + 1) / 2, (z / 0.8 + 1) / 2],
        ),
        material: { ...baked, texture: top(random.pick(["月", "福", "圆"])) },
        place,
      },
    ];
    // The third cake lies on the others: the plate's -0.1 and a cake's height of 0.62 give -0.72.
    return [
      plate(1.75),
      ...cake(moved(-0.8, -0.1, 0.3)),
      ...cake(moved(0.88, -0.1, 0.2)),
      ...cake(within(moved(0.05, -0.72, 0.1), turned(0.3, 0.35, 0.06))),
    ];
  },

  dumplings() {
    const dough: Material = { colour: hex("#fbf0de"), soft: 0.7, gloss: 0.25 };
    const dumpling = (place: Place): Part =>
      form(
        sheet(30, 40, (u, v) => {
          const along = (v - 0.5) * 2,
            around = u * Math.PI * 2;
          // The thickness falls to 0 at both tips, which closes the skin, yet is still 0.31
          // halfway to a tip. The lower limit of 0 keeps rounding from putting a negative number
          // under the root.
          const thick = 0.32 * Math.sqrt(Math.max(0, 1 - along ** 4));
          // Only the upper half has a rim, and the fifth power narrows it to a ridge. There the
          // sides are pinched together and the pleats ripple, while the underside stays smooth.
          const rim = Math.max(0, -Math.cos(around)) ** 5;
          const pleat = 0.3 + 0.05 * Math.sin(along * 20);
          return [
            along * 0.66,
            -thick * (1 - Math.cos(around) + rim * pleat),
            thick * Math.sin(around) * (1 - 0.8 * rim) + 0.2 * along ** 2,
          ];
        }),
        dough,
        place,
      );
    return [
      plate(1.8),
      ...range(7).map((piece) => {
        // Seven steps of 0.8976 make one full turn, so the ring closes without a gap.
        const around = piece * 0.8976;
        const at = moved(Math.sin(around) * 1.1, -0.12, Math.cos(around) * 1.1);
        return dumpling(within(at, turned(around + 1.2)));
      }),
      dumpling(moved(-0.25, -0.3, 0.1)),
      dumpling(within(moved(0.3, -0.42, -0.1), turned(0.7))),
    ];
  },
} satisfies Record<string, Make>;
