import { type Choice, phrase } from "./phrases";
import { type Plot, plots } from "./plots";

/** Whom and where users name in their topics. The film's studio knows them all. */
const people =
  /女将军|将军|总裁|外卖员|快递员|奶奶|爷爷|小女孩|小男孩|医生|厨师|书生|剑客|仙女|公主|宇航员|新娘|女孩|男孩|少女|少年|女生|男生|妈妈|爸爸/;
const places =
  /雪山|海边|古城|皇宫|花园|竹林|森林|沙漠|草原|乡村|小镇|街头|咖啡馆|办公室|教室|厨房|酒店|地铁|星球|云海|江南/;

const numbers = ["一", "二", "三", "四"];

/** A short drama about a topic, as long as its film. */
export function writeDrama(topic: string, seconds: number, choose: Choice): string {
  const count = ({ about }: Plot) => topic.match(new RegExp(about, "g"))?.length ?? 0;
  const most = Math.max(...plots.map(count));
  const plot = choose(plots.filter((one) => count(one) === most));
  const hero = people.exec(topic)?.[0] ?? plot.hero;
  const place = places.exec(topic)?.[0];
  const shots = plot.shots.filter((_, index) => seconds > 10 || index !== 1);
  const title = topic.match(/[\p{Script=Han}\w]+/u)?.[0].slice(0, 12) ?? "无题";
  const scene = `《${title}》\n场景：${place ?? choose(plot.places)}，${choose(plot.hours)}。`;
  const told = shots.map((shot, index) => `镜头${numbers[index]}${phrase(shot, { hero }, choose)}`);
  return [scene, ...told].join("\n");
}
