import { scale, tone } from "../renderer/colour";
import { range } from "../renderer/curves";
import { boxes, stroke } from "../renderer/paint";
import { floor } from "./buildings";
import { flowerbeds, potted } from "./flowerbeds";
import { type Land, namesOf } from "./land";
import { lit, paintPart } from "./scenery";

/** Where its rail begins and ends, and where one stands. */
const [RAIL, FOOT] = [0.6, 0.84];

/** The balcony that people are on: flowers all along its rail, and in baskets that hang from the one above. */
export function paintBalcony({ scene, those }: Land) {
  const { pen, wide } = scene;
  const [kind = "roses"] = those(namesOf(flowerbeds));
  const [tiles, steel] = [tone(0.74, 0.035, 60), tone(0.36, 0.015, 250)];
  floor(scene, FOOT, lit(scene, scale(tiles, 0.7)), lit(scene, tiles), scale(tiles, 0.3));
  const iron = lit(scene, steel);
  boxes(pen, iron)`0 ${RAIL} ${wide} 0.014, 0 ${FOOT - 0.03} ${wide} 0.01`;
  for (const bar of range(Math.ceil(wide / 0.035))) pen.fillRect(bar * 0.035, RAIL, 0.005, 0.24);
  paintPart(scene, kind, () => {
    for (const box of range(Math.ceil(wide / 0.15) + 1))
      potted(scene, kind, [box * 0.15, RAIL + 0.02], 0.15);
    for (const side of [0.04, 0.96]) potted(scene, kind, [wide * side, 0.9], 0.26);
    for (const side of [0.12, 0.88]) {
      stroke(pen, iron, 0.003)`${wide * side} 0, ${wide * side} 0.14`;
      potted(scene, kind, [wide * side, 0.15], 0.17);
    }
  });
}
