/*
 * Builds bodies out of simple solids, to be worn below a head; y grows downwards, from the neck
 * near 0.5 to feet beyond 9. Arms follow the elbows and hands of the given stance, while trunk and
 * legs have fixed places, apart from what moves with the beat. Lumps of one material are melted
 * into a single skin where joints should not show. Plates, clothes and bones remain parts of their
 * own, which keeps their edges and colours distinct.
 */
import { hex, mix } from "../../renderer/colour";
import { range, vecs } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { form, type Material, type Part, tube } from "../../renderer/sculpt";
import { add, between, cross, grow, less, unit, type Vec } from "../../renderer/space";
import { gold, lacquer } from "../../things/making";
import type { Sculpt } from "./embodied";
import * as flesh from "./flesh";
import { type Lump, melted } from "./flesh";
import { both } from "./stances";

/**
 * The order of the two sides must be that of `elbows` and `hands`, as all three are read with the
 * same index.
 */
const shoulders = both([1.5, 1.95, -0.05]);

/**
 * Gives a limb a form and material of its own. Limbs that should flow into their neighbours go to
 * `melted` as lumps instead.
 */
const limb = (from: Vec, to: Vec, thick: Vec, material: Material): Part =>
  form(flesh.limb(from, to, thick).sheet, material);

const lump = (at: Vec, size: Vec, material: Material): Part =>
  form(flesh.lump(at, size).sheet, material);

/** Trousers or bare legs, on feet that stay where they are. */
function legs(material: Material, shoe: Material, [thigh, shin]: Dot): Part[] {
  return both([0.62, 5.1, 0]).flatMap((hip) => {
    // The joints spread outwards from the hip: 0.62 becomes 0.899 at the knee and 0.93 at the
    // ankle. None depends on the beat, so the feet do not slide.
    const knee: Vec = [hip[0] * 1.45, 7.2, 0.15],
      ankle: Vec = [hip[0] * 1.5, 9.2, -0.1];
    // The thigh ends as thick as the shin begins, which leaves no step at the knee.
    const leg = [
      flesh.limb(hip, knee, [thigh, thigh, shin]),
      flesh.limb(knee, ankle, [shin, shin * 1.05, shin * 0.5]),
    ];
    // The shoe is not melted with the leg, since it has another material. The sign of the hip
    // moves each one outwards on its own side.
    return [
      ...melted(leg, material),
      lump(add(ankle, [0.12 * Math.sign(hip[0]), 0.3, 0.3]), [0.34, 0.26, 0.62], shoe),
    ];
  });
}

/** A fist at the end of a forearm, its fingers towards the viewer. */
function fist(elbow: Vec, wrist: Vec): Lump[] {
  // `run` and `across` make a frame that turns with the forearm, so the fist keeps its shape in
  // any stance. The forearm must not point exactly along z, for then the cross product has no
  // length and there is no sideways direction.
  const run = unit(less(wrist, elbow));
  const across = unit(cross(run, [0, 0, 1]));
  const at = (far: number, aside: number, front: number): Vec =>
    add(wrist, add(add(grow(run, far), grow(across, aside)), [0, 0, front]));
  // The palm comes first, then four fingers at -0.225, -0.075, 0.075 and 0.225 across it, then a
  // thumb that lies slantwise over the front.
  return [
    flesh.lump(at(0.2, 0, 0), [0.3, 0.3, 0.26]),
    ...range(4).map((finger) => flesh.lump(at(0.3, 0.15 * (finger - 1.5), 0.22), [0.1, 0.1, 0.14])),
    flesh.limb(at(0.02, 0.28, 0.12), at(0.2, 0.05, 0.34), [0.1, 0.1, 0.08]),
  ];
}

export const athlete: Sculpt = ({ elbows, hands, flex }, colour, beat) => {
  const skin = { colour, soft: 0.35, gloss: 0.5 };
  const arm = ([-1, 1] as const).flatMap((side, index): Lump[] => {
    const [from, joint, to] = [shoulders[index]!, elbows[index]!, hands[index]!];
    // The biceps sits a little beyond the middle of the upper arm. With a `flex` of 1 it is 0.26
    // higher than with 0, and its height grows from 0.32 to 0.52.
    const way = between(from, joint, 0.56);
    return [
      flesh.lump(add(from, [0.06 * side, 0, 0]), [0.62, 0.58, 0.55]),
      flesh.limb(from, joint, [0.4, 0.45, 0.33]),
      flesh.lump(add(way, [0, -0.26 * flex, 0.14]), [0.46, 0.32 + 0.2 * flex, 0.4]),
      flesh.limb(joint, to, [0.33, 0.42, 0.2]),
      ...fist(joint, to),
    ];
  });
  // One side of the chest jumps after the other.
  const bounce = (side: number) =>
    0.13 * Math.max(0, Math.sin(beat * Math.PI * 2 + side * 1.6)) ** 2;
  // `bounce` is never negative, so the chest only jumps up, by 0.13 at most, and rests for half of
  // each beat. The 1.6 radians between the sides are about a quarter of a beat.
  const trunk = [
    flesh.lump([0, 2.5, -0.15], [1.3, 1.25, 0.62]),
    flesh.lump([0, 4, -0.05], [0.92, 1.5, 0.5]),
    flesh.limb([0, 0.5, -0.12], [0, 1.5, -0.1], [0.55, 0.6, 0.66]),
    ...both([0.35, 1.4, -0.14]).map((at, side) =>
      flesh.limb(at, shoulders[side]!, [0.4, 0.42, 0.46]),
    ),
    ...both([0.62, 2.42, 0.3]).map((at, side) =>
      flesh.lump(add(at, [0, -bounce(side), 0]), [0.76, 0.55, 0.42]),
    ),
    ...both([0.92, 3, -0.05]).map((at) => flesh.lump(at, [0.5, 1, 0.45])),
    ...[3.25, 3.72, 4.2].flatMap((y) =>
      both([0.31, y, 0.36]).map((at) => flesh.lump(at, [0.3, 0.22, 0.17])),
    ),
  ];
  // Trunk and arms are melted in one go, so the shoulders have no seam. The legs are melted apart
  // from them; the shorts, from about y 4.4 to 5.7, cover the gap.
  return [
    ...melted([...trunk, ...arm], skin, 0.07),
    lump([0, 5.05, 0], [1.08, 0.66, 0.7], { colour: hex("#b3161e"), gloss: 0.3 }),
    ...legs(skin, { colour: hex("#1c1d22"), gloss: 0.4 }, [0.66, 0.44]),
  ];
};

/** A belly that wobbles after each hop. */
export const glutton: Sculpt = ({ elbows, hands }, colour, beat) => {
  const skin = { colour, soft: 0.5, gloss: 0.25 };
  const pants = { colour: hex("#2f6fd0"), gloss: 0.15 };
  // The belly wobbles twice per beat, while its middle swings sideways once.
  const wobble = 0.16 * Math.sin(beat * Math.PI * 4);
  const middle: Vec = [0.1 * Math.sin(beat * Math.PI * 2), 3.7 + 0.7 * wobble, 0.45];
  // The belly gets lower by as much as it gets wider, so it seems to keep its mass. At beat 0.125
  // the wobble is 0.16, and the sizes 1.9 and 1.55 become 2.06 and 1.39.
  const body = [
    flesh.limb([0, 0.5, -0.12], [0, 1.5, -0.1], [0.55, 0.66, 0.8]),
    flesh.lump([0, 2.5, 0], [1.5, 1.15, 0.85]),
    ...both([0.62, 2.5, 0.6]).map((at) =>
      flesh.lump(add(at, [0, 0.5 * wobble, 0]), [0.62, 0.46, 0.4]),
    ),
    flesh.lump(middle, [1.9 + wobble, 1.55 - wobble, 1.4 + 0.5 * wobble]),
    ...([0, 1] as const).flatMap((side) => [
      flesh.lump(shoulders[side], [0.56, 0.54, 0.5]),
      flesh.limb(shoulders[side], elbows[side], [0.48, 0.5, 0.4]),
      flesh.limb(elbows[side], hands[side], [0.4, 0.42, 0.22]),
      ...fist(elbows[side], hands[side]),
    ]),
  ];
  // The navel uses the same `middle` and the same half wobble in depth as the belly. With other
  // values it would sink in or float in front.
  return [
    ...melted(body, skin, 0.12),
    lump(add(middle, [0, 0.35, 1.42 + 0.5 * wobble]), [0.13, 0.17, 0.05], {
      colour: mix(colour, [0.1, 0.02, 0.02], 0.6),
    }),
    lump([0, 5.2, 0], [1.5, 0.72, 0.95], pants),
    ...legs(pants, { colour: hex("#f2f2f2") }, [0.72, 0.46]),
  ];
};

export const bones: Sculpt = ({ elbows, hands }) => {
  const bone = { colour: hex("#f1ead8"), soft: 0.3, gloss: 0.4, glow: 0.12 };
  // A shaft that is thinner in the middle, with a knob at each end. For 0.13 it goes from 0.1625
  // to 0.104 and back, and the knobs are 0.195 wide.
  const long = (from: Vec, to: Vec, thick = 0.13) => [
    limb(from, to, [thick * 1.25, thick * 0.8, thick * 1.25], bone),
    ...[from, to].map((at) => lump(at, grow([1.5, 1.35, 1.5], thick), bone)),
  ];
  const rib = (index: number): Part => {
    // The third rib is the widest with 1.12, and the sixth has only about 0.76, which gives the
    // cage its barrel shape.
    const y = 1.95 + 0.36 * index,
      wide = 1.12 - 0.07 * Math.abs(index - 2) ** 1.5;
    const path = range(15).map((step): Vec => {
      // The angle stops at 2.85 on both sides, short of half a turn, so each rib stays open at the
      // back, where the spine runs. Angle 0 is the front, where the rib hangs lowest.
      const way = -2.85 + (step / 14) * 5.7;
      return [wide * Math.sin(way), y + 0.2 * Math.cos(way), 0.62 * Math.cos(way)];
    });
    return form(tube(path, 0.085, { rows: 40, sides: 8 }), bone);
  };
  return [
    // The neck reaches up behind the chin.
    ...range(15).map((index) => lump([0, 0.25 + 0.33 * index, -0.35], [0.25, 0.175, 0.22], bone)),
    lump([0, 2.6, 0.62], [0.15, 0.75, 0.1], bone),
    ...range(6).map(rib),
    ...both([0.15, 1.7, 0.45]).flatMap((at, side) => long(at, shoulders[side]!, 0.09)),
    ...both([0.5, 4.95, -0.05]).map((at) => lump(at, [0.56, 0.42, 0.2], bone)),
    ...([0, 1] as const).flatMap((side) => [
      ...long(shoulders[side], elbows[side]),
      ...long(elbows[side], hands[side], 0.1),
      ...range(4).flatMap((finger) => {
        // Finger bones always point up from the hand, whatever the direction of the forearm.
        const out = add(hands[side], [0.13 * (finger - 1.5), -0.42, 0.05]);
        return [
          limb(hands[side], out, [0.05, 0.05, 0.04], bone),
          lump(out, [0.06, 0.06, 0.06], bone),
        ];
      }),
    ]),
    ...both([0.62, 5.15, 0]).flatMap((hip) => [
      ...long(hip, [hip[0] * 1.4, 7.2, 0.1], 0.15),
      ...long([hip[0] * 1.4, 7.2, 0.1], [hip[0] * 1.5, 9.2, 0], 0.12),
      lump([hip[0] * 1.55, 9.4, 0.25], [0.2, 0.12, 0.5], bone),
    ]),
  ];
};

/** Black plates with golden rims, and a red cloak. */
export const warrior: Sculpt = ({ elbows, hands }, skin, beat) => {
  const plate = { ...lacquer(hex("#17181d")), gloss: 0.8 },
    rim = gold,
    cloth = { colour: hex("#8e1118"), soft: 0.2 };
  // One swing takes two beats. The cloak's upper end stays at the shoulders, its middle moves half
  // as far as the hem: at beat 0.5 by 0.125 and 0.25.
  const wind = 0.25 * Math.sin(beat * Math.PI);
  const cloak = tube(
    vecs`0 1.5 -0.9, ${wind / 2} 4 -1.3, ${wind} 8.6 -1.5`,
    (at) => 1.5 + 1.5 * at,
    { rows: 16, sides: 40, flat: 0.12 },
  );
  // Every other row is shifted by 0.15, half the distance between columns, so scales cover the
  // gaps of the row before. Outer columns lie up to 0.225 further back and follow the round belly.
  const scales = range(5).flatMap((row) =>
    range(7).map((column) =>
      lump(
        [
          (column - 3) * 0.3 + (row % 2) * 0.15 - 0.07,
          3.2 + row * 0.32,
          0.62 - 0.025 * (column - 3) ** 2,
        ],
        [0.18, 0.2, 0.09],
        row % 2 ? plate : rim,
      ),
    ),
  );
  // Armour is left unmelted so that each plate keeps its edge. Only the fists are melted, being
  // bare skin of several lumps.
  return [
    form(cloak, cloth),
    limb([0, 0.5, -0.12], [0, 1.6, -0.1], [0.5, 0.56, 0.7], { colour: skin, soft: 0.5 }),
    lump([0, 2.5, 0], [1.4, 1.15, 0.66], plate),
    lump([0, 4, 0], [1.12, 1.1, 0.6], plate),
    ...both([0.62, 2.4, 0.42]).map((at) => lump(at, [0.7, 0.62, 0.34], plate)),
    lump([0, 2.45, 0.72], [0.42, 0.42, 0.12], rim),
    lump([0, 2.45, 0.82], [0.27, 0.27, 0.09], cloth),
    ...scales,
    lump([0, 4.85, 0.05], [1.16, 0.2, 0.72], rim),
    ...([0, 1] as const).flatMap((side) => [
      lump(shoulders[side], [0.78, 0.58, 0.66], plate),
      lump(add(shoulders[side], [0, 0.34, 0.05]), [0.82, 0.13, 0.68], rim),
      limb(shoulders[side], elbows[side], [0.42, 0.42, 0.33], cloth),
      limb(elbows[side], hands[side], [0.36, 0.4, 0.26], plate),
      lump(between(elbows[side], hands[side], 0.85), [0.33, 0.2, 0.33], rim),
      ...melted(fist(elbows[side], hands[side]), { colour: skin, soft: 0.5 }, 0.05),
    ]),
    lump([0, 5.4, 0], [1.2, 0.85, 0.7], cloth),
    ...legs(plate, rim, [0.6, 0.42]),
  ];
};
