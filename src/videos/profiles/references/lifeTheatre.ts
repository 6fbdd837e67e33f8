import { homeTools } from "@/home/tools";
import prompts from "./lifeTheatre.json";
import { type ReferenceTool, storyRatios } from "./referenceTool";

const texts: Record<string, string> = prompts;

/** Names by the ids of their stories. `pairs` are those that two people play. */
const stories = (names: [id: number, name: string][], pairs: number[] = []) =>
  names.map(([id, name]) => ({
    id,
    name,
    prompt: texts[id] ?? "",
    ratio: 0.56,
    proportion: 1016,
    duration: 15,
    pictures: pairs.includes(id) ? 2 : 1,
  }));

/** Short plays whose lead is the user. Forms hand a case back whole, so a shipped one never changes. */
export const lifeTheatre: ReferenceTool = {
  profileId: 428,
  title: homeTools[428].title,
  hint: "写下你的故事：谁是主角，在哪里，发生了什么，说了什么",
  description: "参考图里的人就是主角，点击上方案例可以直接借用剧本",
  maxCharacters: 3000,
  durations: [15, 30],
  ratios: storyRatios,
  groups: [
    {
      id: 111,
      name: "银发高光",
      cases: stories([
        [30527, "旗袍奶奶"],
        [30524, "领舞的奶奶"],
        [30525, "唱给花听"],
        [30526, "八十岁的新生"],
        [30515, "两副碗筷"],
        [30516, "第一次看海"],
        [30517, "竹林一掌"],
      ]),
    },
    {
      id: 112,
      name: "热血少年",
      cases: stories([
        [30506, "最后三秒"],
        [30510, "雨中街舞"],
        [30509, "天台吉他"],
        [30507, "最后一棒"],
        [30508, "最后一排的画"],
        [30511, "雪山邮差"],
      ]),
    },
    {
      id: 113,
      name: "都市逆袭",
      cases: stories(
        [
          [30471, "少了一个零"],
          [30472, "今天请假"],
          [30501, "外卖少了一份"],
          [30504, "停在二十三层"],
          [30505, "最后一锅面"],
        ],
        [30504],
      ),
    },
    {
      id: 114,
      name: "古风奇遇",
      cases: stories(
        [
          [30496, "一个人的城门"],
          [30497, "公主出逃"],
          [30498, "毒舌灯笼"],
          [30499, "长安信号"],
          [30500, "雪夜恩仇"],
          [30502, "一百个包子"],
          [30503, "竹林比剑"],
        ],
        [30503],
      ),
    },
    {
      id: 115,
      name: "奇幻冒险",
      cases: stories([
        [30473, "晚霞迟到了"],
        [30474, "第一千天"],
        [30475, "海底图书馆"],
        [30476, "狐狸引路"],
        [30477, "最后一口水"],
        [30478, "只会说你好"],
        [30479, "熊猫师父"],
        [30480, "星河邮差"],
      ]),
    },
    {
      id: 116,
      name: "两个人的戏",
      cases: stories(
        [
          [30528, "求婚彩排"],
          [30529, "住在隔壁"],
          [30530, "给你打伞"],
          [30531, "三十年的信"],
          [30532, "没有署名的花"],
          [30533, "一位，谢谢"],
          [30534, "放学等我"],
          [30535, "不停靠的站"],
          [30536, "互换一天"],
          [30537, "补办婚礼"],
          [30538, "蓝裙子"],
          [30539, "揉面三年"],
          [30540, "三八线"],
        ],
        [30529, 30530, 30534, 30536, 30537, 30539, 30540],
      ),
    },
    {
      id: 117,
      name: "人间烟火",
      cases: stories(
        [
          [30541, "够了够了"],
          [30542, "一碗合伙"],
          [30543, "你真勇敢"],
          [30544, "满街早餐"],
          [30545, "一束换一个故事"],
          [30546, "最后一课"],
          [30547, "除夕包裹"],
          [30548, "并列第一"],
          [30549, "纸箱船长"],
          [30550, "第十道菜"],
          [30551, "隔山对歌"],
          [30552, "风里的歌"],
          [30553, "零故障西瓜"],
          [30554, "一把青菜"],
          [30555, "最后一个观众"],
          [30556, "橘猫店长"],
          [30557, "陪跑的爷爷"],
          [30558, "同一个漂流瓶"],
        ],
        [30542, 30543, 30558],
      ),
    },
  ],
};
