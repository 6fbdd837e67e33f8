import { BEATS } from "../films/acting";
import type { Song } from "../sounds/music/song";

/** What is sung: a style, and two short lines. */
const verses = [
  ["民谣", "月亮照在小河上", "风儿轻轻唱"],
  ["流行", "今天天气真正好", "我们一起跑"],
  ["国风", "青山绿水绕人家", "谁在弹琵琶"],
  ["摇滚", "大声唱出你的梦", "谁也别想停"],
  ["草原 民谣", "骑着马儿看太阳", "草原多宽广"],
  ["迪斯科舞曲", "摇一摇啊摆一摆", "快乐跟我来"],
  ["儿歌 欢快", "小猫小狗排排坐", "一起吃苹果"],
  ["爵士", "街角的灯还亮着", "陪我唱首歌"],
  ["喜庆 欢快", "红红火火过大年", "笑脸比花甜"],
  ["流行 浪漫", "把这首歌送给你", "天天好心情"],
  ["电子 活力", "跟着节拍点点头", "烦恼都溜走"],
  ["民谣 温暖", "妈妈煮的热汤面", "香到心里面"],
] as const;

/** The song of an example. Whoever sings it, it is the same. */
export function songFor(seed: number, seconds: number, voice: string): Song {
  const [text, ...lines] = verses[seed % verses.length]!;
  return { text, lyrics: lines.join("\n"), seed, seconds, voice, beats: BEATS };
}
