/*
 * Builds a fixed catalogue when the module loads: one config with the choices of length and shape,
 * and one category of example films. The helpers derive each film's media addresses from its id
 * and give all films the same shape, length and pair of pictures.
 */
import { assetOrigin } from "@/core/settings";

const media = (name: string) => `${assetOrigin}/wedding/${name}`;

/**
 * Film 30466 gets 30466.jpg and 30466.mp4. The bride has to come before the groom in imageList,
 * because the prompts call them picture one and picture two. The shared numbers repeat entries of
 * the catalogue: category 106, a duration of 30, and proportion 1017 with its ratio of 1.78.
 * Change them in both places.
 */
const film = (id: number, name: string, prompt: string) => ({
  id,
  name,
  prompt,
  imageUrl: media(`${id}.jpg`),
  videoUrl: media(`${id}.mp4`),
  imageList: [media("bride.jpg"), media("groom.jpg")],
  categoryId: 106,
  ratio: 1.78,
  duration: 30,
  proportion: 1017,
});

/** The wedding stories of profile 427. Forms hand a case back whole, so a shipped one never changes. */
export const wedding = {
  config: {
    id: 2,
    name: "AI婚礼故事",
    hint: "根据参考图的内容，描写你想生成的视频内容，可查看上方示例",
    maxTokens: 1000,
    creativeDescTitle: "创意描述",
    creativeDesc: "根据参考图的内容，撰写描述词，可查看上方示例",
    styleList: [],
    paramV2: {
      durationList: { name: "视频时长", durationList: [15, 30] },
      proportionList: {
        name: "视频比例",
        proportionList: [
          { id: 1017, name: "16:9", ratio: "1.78" },
          { id: 1016, name: "9:16", ratio: "0.56" },
          { id: 1022, name: "1:1", ratio: "1" },
        ],
      },
    },
  },
  examples: [
    {
      id: 106,
      name: "婚礼MV",
      details: [
        film(
          30466,
          "十里红妆",
          "以图一为新娘、图二为新郎。晨雾中的古城，十里红妆越过石桥，新娘在铜镜前描眉，红盖头缓缓落下；新郎策马穿过长街。拜堂时烛火映着两人的侧脸，礼成，花瓣与孔明灯一同升起，两人携手走进灯火深处。保持两人五官一致，画面华美，节奏舒缓。",
        ),
        film(
          30467,
          "双线人生",
          "以图一为女主、图二为男主。画面左右分开：她在清晨的花店醒来，他在深夜的录音棚收工；她错过一班车，他赶上同一班。两条线一次次擦肩，直到一场大雨让他们躲进同一个屋檐。分割线消失，两人在婚礼上相视而笑。现代都市，自然光。",
        ),
        film(
          30468,
          "校服婚纱",
          "以图一为女主、图二为男主。夏天的教室，他把写着答案的纸条推过来；操场的晚霞里，两人隔着一个书包的距离走路。毕业照的快门按下，校服变成婚纱和西装，他们又站在同一块黑板前，粉笔字写着：这次不用再见。青春胶片质感。",
        ),
        film(
          30469,
          "三生三世",
          "以图一为女主、图二为男主。第一世桃花树下，他为她折下一枝花；第二世民国站台，他把车票塞进她手里，独自留下；第三世现代街头，两人同时停步回头。三段画面以花瓣相连，最后在桃林婚礼上，他轻声说：找到你了。唯美大气。",
        ),
        film(
          30470,
          "泰坦尼克",
          "以图一为女主、图二为男主。黄昏的巨轮船头，海风吹起长裙，他从身后扶住她的手臂，两人迎着金色海面。舞会、画室、甲板上的奔跑依次闪过；没有冰山，只有平静的港口和等候的亲友，两人在船笛声中交换戒指。史诗电影感。",
        ),
      ],
    },
  ],
};
