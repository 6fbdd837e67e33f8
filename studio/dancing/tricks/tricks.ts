import type { DrumName } from "../../sounds/music/drums";
import type { TrickName } from "../acts";
import { boyfriends, girlfriends } from "./admired";
import { anime } from "./anime";
import { beam } from "./beam";
import { clay } from "./clay";
import { clones } from "./clones";
import { comic } from "./comic";
import { duel } from "./duel";
import { emoji } from "./emoji";
import { fame } from "./fame";
import { farewell } from "./farewell";
import { figurine } from "./figurine";
import { fisheye } from "./fisheye";
import { flowers } from "./flowers";
import { belly, champion, monkeyKing, muscles, skeleton } from "./heroes";
import { curls, longHair } from "./locks";
import { pixels } from "./pixels";
import { squeeze } from "./squeeze";
import { tears } from "./tears";
import type { Trick } from "./trick";
import { vanish } from "./vanish";
import { vertigo } from "./vertigo";
import { wolf } from "./wolf";
import { yellow } from "./yellow";

/** What is heard on which beat. */
type Hit = readonly [beat: number, drum: DrumName];

interface Played {
  play: Trick;
  /** Its music, in words. */
  music: string;
  hits?: readonly Hit[];
  /** Shows all of a photo, however small the face is. */
  showsAll?: true;
}

const at = (drum: DrumName, ...beats: number[]): Hit[] => beats.map((beat) => [beat, drum]);
/** The world, or someone's body, becomes another. */
const change = [...at("boom", 2.3), ...at("cymbal", 2.3)];

export const tricks: Record<TrickName, Played> = {
  figurine: { play: figurine, music: "电子", hits: at("cymbal", 7.2), showsAll: true },
  duel: {
    play: duel,
    music: "热血",
    hits: [...at("boom", 2.95, 3.95, 4.95, 5.95, 6.95, 7.95), ...at("cymbal", 9.6)],
  },
  champion: { play: champion, music: "热血", hits: change },
  muscles: { play: muscles, music: "摇滚", hits: change },
  emoji: { play: emoji, music: "搞怪", hits: at("block", 1.6, 3.6, 5) },
  flowers: { play: flowers, music: "阳光", hits: at("cymbal", 2.6) },
  fisheye: { play: fisheye, music: "搞怪" },
  farewell: { play: farewell, music: "古风" },
  beam: { play: beam, music: "科技", hits: at("boom", 2, 9.4) },
  boyfriends: { play: boyfriends, music: "流行", hits: at("clap", 3, 4) },
  girlfriends: { play: girlfriends, music: "流行", hits: at("clap", 3, 4) },
  clones: { play: clones, music: "热血", hits: at("boom", 3, 3.8, 4.6, 5.2, 10) },
  vanish: { play: vanish, music: "神秘", hits: [...at("boom", 4.1), ...at("tom", 5.7)] },
  fame: { play: fame, music: "迪斯科", hits: at("clap", 1, 1.5, 2.75, 4.25, 6.5, 8.75) },
  vertigo: { play: vertigo, music: "悬疑", hits: at("boom", 7.5) },
  curls: { play: curls, music: "搞怪", hits: at("block", 1.6, 2.1, 2.6, 3.1) },
  longHair: { play: longHair, music: "流行", hits: at("cymbal", 6) },
  squeeze: { play: squeeze, music: "搞怪", hits: at("tom", 2, 9) },
  monkeyKing: { play: monkeyKing, music: "史诗", hits: change },
  anime: { play: anime, music: "阳光", hits: at("cymbal", 2.3) },
  tears: { play: tears, music: "悲伤" },
  belly: { play: belly, music: "搞怪", hits: change },
  pixels: { play: pixels, music: "游戏", hits: at("block", 5, 6, 7, 8, 9, 10, 11) },
  skeleton: { play: skeleton, music: "迪斯科", hits: change },
  wolf: { play: wolf, music: "悬疑", hits: change },
  clay: { play: clay, music: "搞怪", hits: at("block", 2.3) },
  comic: { play: comic, music: "摇滚", hits: at("boom", 4.3, 5.8, 7.3) },
  yellow: { play: yellow, music: "搞怪", hits: at("block", 2.3) },
};
