import { homeTools } from "@/home/tools";
import { type ReferenceTool, storyRatios } from "./referenceTool";

/** The bride and the groom of all of them are the same. */
const story = {
  ratio: 1.78,
  proportion: 1017,
  duration: 30,
  pictures: 2,
  picturesOf: 30466,
};

/** Wedding stories. Forms hand a case back whole, so a shipped one never changes. */
export const wedding: ReferenceTool = {
  profileId: 427,
  title: homeTools[427].title,
  hint: "根据参考图的内容，描写你想生成的视频内容，可查看上方示例",
  description: "根据参考图的内容，撰写描述词，可查看上方示例",
  maxCharacters: 1000,
  durations: [15, 30],
  ratios: storyRatios,
  groups: [
    {
      id: 106,
      name: "婚礼MV",
      cases: [
        {
          ...story,
          id: 30466,
          name: "十里红妆",
          prompt:
            "以图一为新娘、图二为新郎，古风婚礼。晨雾中的古城，十里红妆越过石桥，新娘缓缓转身，红盖头随风落下。穿汉服的他骑马穿过城门，翻身下马，向新娘行礼。新娘抬头，灯笼映红了脸。他伸出手说：“十里红妆，只为接你。”礼成，花瓣与孔明灯一同升起，两人携手走进灯火深处。保持两人五官一致，画面华美，节奏舒缓。",
        },
        {
          ...story,
          id: 30467,
          name: "双线人生",
          prompt:
            "以图一为女主、图二为男主。清晨的花店，她捧着花束走上街头；深夜的录音棚外，穿西装的他追赶末班车。她错过一班车，他刚好赶上同一班，两个人一次次擦肩。一场大雨让他们躲进同一个屋檐，他说：“这把伞，够两个人。”雨停了，她在婚礼上转了一圈，花瓣落下，两人相视而笑。现代都市，自然光。",
        },
        {
          ...story,
          id: 30468,
          name: "校服婚纱",
          prompt:
            "以图一为女主、图二为男主。夏天的教室，穿西装的他想起当年把写着答案的纸条推过来。操场的晚霞里，她回头一笑，两人隔着一个书包的距离走路。毕业照的快门按下，她穿着婚纱站在同一块黑板前。他说：“这次不用再见。”她张开双臂，粉笔字在光里慢慢散开。青春胶片质感。",
        },
        {
          ...story,
          id: 30469,
          name: "三生三世",
          prompt:
            "以图一为女主、图二为男主。第一世，桃花树下，她伸手接住一片花瓣；第二世，大雪的站台，穿西装的他把车票塞进她手里，独自转身；第三世，现代街头，她忽然停步回头。花瓣再次落下，他轻声说：“找到你了。”她转了一圈，桃林里响起婚礼的钟声，镜头慢慢拉远。唯美大气。",
        },
        {
          ...story,
          id: 30470,
          name: "泰坦尼克",
          prompt:
            "以图一为女主、图二为男主。黄昏的巨轮船头，海风吹起长裙，她迎着金色海面张开双臂。穿西装的他从身后走来，说：“别怕，有我。”舞会的灯光亮起，她转了一圈，他鞠躬邀舞。没有冰山，只有平静的港口和等候的亲友，海鸥飞过，两人在船笛声中交换戒指。史诗电影感。",
        },
      ],
    },
  ],
};
