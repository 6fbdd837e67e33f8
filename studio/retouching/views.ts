import { join } from "node:path";
import { type Canvas, createCanvas, loadImage } from "@napi-rs/canvas";
import { copyOf, redraw } from "../renderer/paint";
import { dotAt, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import type { Piece } from "../words/cut";

/** A photo of all that is around a place. */
interface View {
  file: string;
  /** What it shows: words, or what the vocabulary draws for them. */
  places: readonly string[];
  /** Where on it the best side of the place is, and how far from there somebody may stand. */
  middle: number;
  aside: number;
  isEvening?: true;
}

const shore = ["sea sea", "sea sea sand"];
const grass = ["草地", "草坪", "草原", "草丛", "田野", "原野", "郊外"];
const streets =
  "街道 大街 街上 街头 马路 马路边 路边 城市 都市 市区 城里 高楼 大楼 高楼大厦 写字楼 办公楼".split(
    " ",
  );

// biome-ignore format: a table
const views: readonly View[] = [
  { file: "sea", places: shore, middle: 0.5, aside: 0.07 },
  { file: "evening", places: shore, middle: 0.5, aside: 0.05, isEvening: true },
  { file: "park", places: ["公园"], middle: 0.36, aside: 0.06 },
  { file: "lawn", places: grass, middle: 0.2, aside: 0.12 },
  { file: "field", places: grass, middle: 0.3, aside: 0.08, isEvening: true },
  { file: "woods", places: ["森林", "树林", "林中", "林间", "林子"], middle: 0.5, aside: 0.5 },
  { file: "street", places: streets, middle: 0.325, aside: 0.01 },
  { file: "hall", places: ["room hall"], middle: 0.6, aside: 0.03 },
  { file: "corridor", places: ["医院走廊", "走廊", "过道"], middle: 0.12, aside: 0.01 },
  { file: "warehouse", places: ["仓库"], middle: 0.5, aside: 0.1 },
  { file: "street", places: ["停车场"], middle: 0.55, aside: 0.03 },
  { file: "mall", places: ["商场"], middle: 0.5, aside: 0.1 },
  { file: "bedroom", places: ["room bedroom"], middle: 0.85, aside: 0.03 },
  { file: "workshop", places: ["room workshop"], middle: 0.5, aside: 0.5 },
];

function shows({ places, isEvening }: View, { text, meaning }: Piece): boolean {
  const { mood = "", setting, room, land = [] } = meaning?.draws ?? {};
  if (meaning?.kind === "hour") return isEvening ? /golden|dusk/.test(mood) : mood === "day";
  const drawn = [setting, room, ...land].filter(Boolean).join(" ");
  return places.includes(text) || places.includes(drawn);
}

/** "马尔代夫海边" is a seaside, and out of focus one sea is like another. */
const isNamed = ({ tag, meaning }: Piece, next?: Piece) =>
  /^n[rs]/.test(tag) &&
  /^(?:sea)?$/.test(meaning?.draws.setting ?? "") &&
  next?.meaning?.draws.setting === "sea";

/** The photo that shows all that was said of a place. */
export const viewFor = (scene: readonly Piece[]) =>
  views.find((view) =>
    scene.every((piece, at) => shows(view, piece) || isNamed(piece, scene[at + 1])),
  );

/** Painted places that look like photos once they are out of focus. */
export const isPainted = ([first, ...others]: readonly Piece[]) => {
  const { setting, land = [] } = first?.meaning?.draws ?? {};
  const drawn = [setting, ...land].join(" ");
  return (
    others.length === 0 &&
    /^(?:room|orchard|blossom|stage)\b|^snow (?:snowy|snowfield)$/.test(drawn)
  );
};

/** So much of what is around somebody lies behind them on a photo, along its longer side. */
const angle = 0.9;

/** Looks from a place to one side, and tells how large a dot of its photo is. `horizon` is a part of the height. */
export async function lookFrom({ file, middle, aside }: View, seed: number) {
  const all = pixelsOf(copyOf(await loadImage(join(__dirname, "views", `${file}.jpg`))));
  const side = middle + createRandom(seed).between(-aside, aside);
  return ({ width, height }: Canvas, horizon: number) => {
    const longer = Math.max(width, height);
    const [far, dot] = [
      longer / 2 / Math.tan(angle / 2),
      (longer * 2 * Math.PI) / angle / all.width,
    ];
    const turn = all.width / (2 * Math.PI);
    const scene = redraw(createCanvas(width, height), ({ buffer }) => {
      const dots = new Uint32Array(buffer);
      for (let y = 0, at = 0; y < height; y++)
        for (let x = 0; x < width; x++, at++) {
          const [across, up] = [(x - width / 2) / far, (horizon * height - y) / far];
          const column = side * all.width + turn * Math.atan(across);
          const row = all.height / 2 - turn * Math.atan2(up, Math.hypot(across, 1));
          dots[at] = dotAt(all, (column + all.width) % all.width, row);
        }
    });
    return { scene, dot };
  };
}
