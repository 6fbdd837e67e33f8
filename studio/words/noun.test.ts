import { nounIn } from "./noun";

test.each([
  ["空气炸锅", "空气炸锅"],
  ["冬天的早班地铁", "冬天的早班地铁"],
  ["望京一家开在胡同里的云南菜", "云南菜"],
  ["海底捞的服务为什么让人记得住", "海底捞的服务"],
  ["行李怎么收拾", "行李"],
  ["三十岁裸辞回老家开民宿", undefined],
  ["上半年门店扩到12家", undefined],
  ["要不要辞掉稳定的工作去开民宿", undefined],
])("%s is about %s", (phrase, noun) => {
  expect(nounIn(phrase)).toBe(noun);
});
