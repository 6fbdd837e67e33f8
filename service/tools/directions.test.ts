import { sellingPointOf } from "@/commerce/catalog/goods";
import { templateSources } from "@/commerce/catalog/templateSources";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { writingEntries } from "@/writing/catalog/writingCatalog";
import { praiseIn } from "./commerce/directions";
import { mannerOf } from "./commerce/manners";
import { sell } from "./commerce/screenplay";
import { writeLyrics } from "./music/lyrics";
import { writeDrama } from "./scripts/drama";
import { writeOutline } from "./slides/outline/outline";
import { writeSpeech, writeSpeeches } from "./speech/writeSpeech";
import { writeStory } from "./stories/storyWriter";
import { write } from "./writing/writing";

/** Of each kind one: what it should do, its tone, readers, emphasis, end, use, wording, manner, camera and length. */
const directions = [
  "要感人",
  "语气轻松一点",
  "给老人看的",
  "重点突出性价比",
  "结尾引导关注",
  "我要发在抖音上",
  "帮我写得吸引人一点",
  "像跟朋友聊天一样",
  "镜头慢慢拉远",
  "控制在三百字以内",
].join("，");

const chance = { seed: 1, room: 0.5 };
const [goods] = templateSources;
const plot = "我在夜市摆摊，第一天只卖了七杯。城管说，这里不能摆，我推着车就跑。";

type Row = [tool: string, example: string, write: (wish: string) => string];
const texts = writingEntries
  .filter(({ otherSupport }) => otherSupport === 0)
  .map(
    ({ title, defaultContent }): Row => [
      title,
      defaultContent,
      (topic) => write({ title, topic, ...chance }),
    ],
  );
const others: Row[] = [
  [
    "口播",
    "我是卖龙井茶的，请从产地、颜色、口感、营养价值等角度帮我创作一份产品介绍的口播文案，我要发在抖音账号上。",
    (topic) => writeSpeech(topic, chance),
  ],
  ["电脑成片", "手工水饺，每天现包，二十块一份", (topic) => writeSpeeches(topic, 1).join()],
  [
    "歌词",
    orlimTemplatePrompts[221085]?.prompt ?? "",
    (topic) => writeLyrics({ topic, seed: 1, seconds: 120 }),
  ],
  ["智能PPT", "年终述职报告", (topic) => writeOutline(topic, 1, 0.5)],
  ["短剧", "外卖员送错餐，却救了一个独居老人", (topic) => writeDrama(topic, 15, 1)],
  [
    "带货",
    goods ? sellingPointOf(goods.goods) : "",
    (text) =>
      sell(praiseIn(text), { manner: mannerOf(4), seconds: 15, seed: 1 })
        .map(({ said }) => said)
        .join("\n"),
  ],
  ["故事", "小刺猬学会自己睡觉", (theme) => writeStory({ theme, kind: "儿童", ...chance })],
  ["故事情节", plot, (plot) => writeStory({ theme: "奶茶", plot, kind: "励志", ...chance })],
];

const plain = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, "");

test.each([...texts, ...others])(
  "%s tells all of its example, and nothing that is said to the writer",
  (_, example, write) => {
    const saidIn = (text: string, of: string) =>
      of.split(/[，。\n]/).filter((clause) => clause && plain(text).includes(plain(clause)));
    const text = write(`${directions}，${example.replace(/。$/, "")}，${directions}`);
    expect(saidIn(text, directions)).toEqual([]);
    expect(saidIn(text, example)).toEqual(expect.arrayContaining(saidIn(write(example), example)));
  },
);
