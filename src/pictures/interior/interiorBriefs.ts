/** What makes a style, for places inside and outside. */
interface Manner {
  tones: string;
  facade: string;
  windows: string;
  path: string;
  seats: string;
  plants: string;
  wall: string;
  floor: string;
  wood: string;
  cloth: string;
  lamps: string;
  details: string;
}

const manners = {
  新中式: {
    tones: "米白、深胡桃木色和少量黛青",
    facade: "外墙用浅米色石材与深色木格栅相间，屋檐舒展，檐口压一道深灰线条",
    windows: "深灰窄框大玻璃，外侧加一层竖向木格",
    path: "青灰色石板错缝铺开，两侧留出浅色碎石",
    seats: "深色实木矮椅与一张方形茶台",
    plants: "一株造型松、几丛翠竹和低矮苔草",
    wall: "浅米色墙布，床头或主墙嵌窄木条与淡墨山水",
    floor: "深胡桃色实木地板顺着进深铺设",
    wood: "圆角榫卯的胡桃木家具，配哑光黄铜拉手",
    cloth: "米色棉麻与黛青色丝绒搭配",
    lamps: "纸罩吊灯和细杆壁灯，光线柔和偏暖",
    details: "青瓷瓶、折枝和一幅留白的水墨画",
  },
  轻奢风: {
    tones: "象牙白、浅灰和香槟金",
    facade: "外墙用大块浅色岩板，转角收金属细线，整体平整挺括",
    windows: "香槟色窄边落地玻璃，入口为双开高门",
    path: "浅灰抛光石材大板铺地，边缘藏一道灯带",
    seats: "浅灰软包沙发和大理石圆几",
    plants: "修剪整齐的球形灌木与几盆白色绣球",
    wall: "象牙白护墙板，主墙拼贴浅纹大理石与金属嵌条",
    floor: "浅灰大理石或鱼骨拼木地板，表面有柔和反光",
    wood: "线条利落的烤漆家具，脚部与边缘用香槟金收口",
    cloth: "浅灰丝绒、缎面与孔雀蓝点缀",
    lamps: "水晶吊灯搭配隐藏灯带，层次分明",
    details: "金属雕塑、玻璃花瓶和抽象画",
  },
  现代简约: {
    tones: "纯净的白、浅灰和少量炭黑",
    facade: "外墙用白色涂料与浅灰石材分出体块，没有多余线脚",
    windows: "黑色细框大面积玻璃，开启扇与墙面齐平",
    path: "浅灰混凝土砖整齐铺设，缝隙笔直",
    seats: "黑色细腿桌椅，尺度轻巧",
    plants: "成片观赏草和一棵姿态疏朗的小乔木",
    wall: "平整的白墙，一面做浅灰微水泥",
    floor: "浅色宽板木地板，接缝细而整齐",
    wood: "无把手的平板柜体与低矮家具，边角干净",
    cloth: "灰白棉织物，只留一处深蓝",
    lamps: "嵌入式筒灯与一盏线条吊灯，光线均匀",
    details: "一两件几何摆件，台面保持留白",
  },
  原木风: {
    tones: "浅木色、米白和苔绿",
    facade: "外墙用米白涂料与温润的木质挂板，木纹方向一致",
    windows: "原木色窗框，窗台略深，可以放花盆",
    path: "防腐木平台连接浅色砂石小路",
    seats: "圆润的实木长凳与矮桌",
    plants: "龟背竹、蕨类和一排香草盆栽",
    wall: "米白硅藻泥墙面，局部贴细木饰面",
    floor: "浅橡木地板，保留自然节疤",
    wood: "圆角实木家具，表面只上木蜡油",
    cloth: "亚麻色布艺，配苔绿色靠垫",
    lamps: "木质与纸质灯罩，暖光低低落下",
    details: "藤编篮、陶罐和几片绿叶",
  },
  北欧风: {
    tones: "雾白、浅木色和灰蓝",
    facade: "外墙刷雾白色，山墙一侧用浅灰木板竖铺，坡屋顶简洁",
    windows: "白色窗框配透明大玻璃，窗下留一道浅木窗台",
    path: "浅灰小方砖与草坪交错",
    seats: "白色金属折椅和一张浅木餐桌",
    plants: "白桦、薰衣草和低矮的草花",
    wall: "雾白乳胶漆，主墙刷一面灰蓝",
    floor: "浅桦木地板，明亮通透",
    wood: "细腿浅木家具，造型轻盈",
    cloth: "针织盖毯、灰蓝布艺与一点姜黄",
    lamps: "白色圆形吊灯与落地灯，光线清亮",
    details: "线条画、羊毛地毯和绿植",
  },
  奶油风: {
    tones: "奶油白、浅杏和焦糖色",
    facade: "外墙刷奶油色细腻涂料，转角做成圆弧，屋檐压得柔和",
    windows: "奶白色拱形门窗，玻璃分格疏朗",
    path: "浅杏色石材铺地，边缘圆润",
    seats: "胖胖的米白色户外沙发与圆形小几",
    plants: "粉白色月季、尤加利和圆形灌木",
    wall: "奶油色艺术涂料，转角与门洞做圆弧",
    floor: "浅杏色木地板或柔光砖",
    wood: "圆润的奶白家具，搭配少量浅木",
    cloth: "泰迪绒、棉麻与焦糖色靠枕",
    lamps: "奶白色球形灯，光线温暖均匀",
    details: "陶艺花瓶、干花和圆形挂镜",
  },
  美式: {
    tones: "米黄、深棕和墨绿",
    facade: "外墙用横向木挂板与文化石勒脚，门廊立白色方柱",
    windows: "白色格子窗配深绿百叶，入口为实木门",
    path: "红砖人字拼，通向门廊台阶",
    seats: "深棕色摇椅和铸铁圆桌",
    plants: "修剪的草坪、绣球花和爬藤玫瑰",
    wall: "米黄色墙面配白色墙裙与石膏线",
    floor: "深棕色实木地板，纹理清楚",
    wood: "厚实的樱桃木家具，带线脚和做旧铜件",
    cloth: "格纹与碎花棉布，配墨绿色绒布",
    lamps: "铜质枝形吊灯与布罩台灯",
    details: "相框墙、书籍和壁炉上的烛台",
  },
  中式科技: {
    tones: "月白、石墨灰和一抹朱红",
    facade: "外墙用石墨灰金属板拼出斗拱意象，檐下藏一圈灯光",
    windows: "整面智能调光玻璃，外框刻极细的回纹",
    path: "深灰石板嵌入线形地灯",
    seats: "悬浮感的灰色长凳与一张发光茶台",
    plants: "罗汉松、箭竹和雾气缭绕的浅水面",
    wall: "月白墙面嵌金属回纹线条与线形灯",
    floor: "深灰哑光石材，接缝极细",
    wood: "深色木与拉丝金属结合的家具，暗藏智能开关",
    cloth: "石墨灰织物，点缀朱红靠垫",
    lamps: "可调色温的线形灯，沿着中轴对称布置",
    details: "金属山形摆件和一幅发光的云纹画",
  },
  工业风: {
    tones: "水泥灰、铁黑和砖红",
    facade: "外墙露出红砖与清水混凝土，钢梁构件刷黑漆",
    windows: "黑色铁框方格窗，入口为厚重的钢木门",
    path: "粗粝的混凝土板，接缝填黑色碎石",
    seats: "铁艺桌椅配旧木板桌面",
    plants: "仙人掌、橡皮树和装在铁桶里的绿植",
    wall: "一面裸露红砖，其余保留水泥质感",
    floor: "自流平水泥地面，局部铺旧木板",
    wood: "黑铁框架与做旧木板组合的家具",
    cloth: "棕色皮革与深灰帆布",
    lamps: "黑色金属罩吊灯和外露的轨道灯",
    details: "齿轮挂钟、铁艺架和旧海报",
  },
  中式禅意: {
    tones: "素白、浅茶和苔绿",
    facade: "外墙用素白灰泥与浅茶色木板，屋檐低平，墙面大片留白",
    windows: "浅木格移门，透出柔和的光",
    path: "汀步石散落在耙出水纹的白砂上",
    seats: "一张矮木榻和两只蒲团",
    plants: "苔藓、枯山石和一株斜逸的枫树",
    wall: "素白灰泥墙面，大片留白",
    floor: "浅茶色木地板，局部铺草编席",
    wood: "低矮的素木家具，没有雕饰",
    cloth: "未染色的棉麻与竹帘",
    lamps: "和纸落地灯，光线低而安静",
    details: "一只粗陶花器、一枝枯木和香插",
  },
} satisfies Record<string, Manner>;

export type StyleName = keyof typeof manners;

const ending = "材质纹理真实，比例准确，光影自然，呈现像实景照片一样的完工效果。";

/** How a style is called in a sentence: "北欧风格". */
const called = (style: StyleName) => `${style.replace(/风$/, "")}风格`;

/** The whole of a house, seen from outside. */
export function houseBrief(style: StyleName): string {
  const { tones, facade, windows, path, seats, plants, lamps, details } = manners[style];
  return `保留照片中别墅的主体结构、楼层、屋顶轮廓和拍摄角度，把外观改造成${called(style)}。整体颜色以${tones}为主。${facade}。门窗改为${windows}。门前地面用${path}。入口旁摆放${seats}，四周种植${plants}。灯光采用${lamps}，傍晚也能看清墙面的层次。装饰上只留${details}，数量克制，不遮挡建筑。${ending}`;
}

export function yardBrief(style: StyleName): string {
  const { tones, facade, windows, path, seats, plants, lamps, details } = manners[style];
  return `保留照片中庭院的主体结构、围墙位置、高差和拍摄角度，把院子改造成${called(style)}。整体颜色以${tones}为主。能看到的建筑${facade}，朝向院子的门窗为${windows}。地面用${path}，走动的路线保持通畅。休息区摆放${seats}，植物选择${plants}，高低错落。灯光采用${lamps}。角落点缀${details}。${ending}`;
}

/** `furniture` is what such a room can't do without. */
export function roomBrief(style: StyleName, room: string, furniture: string): string {
  const { tones, wall, floor, wood, cloth, lamps, details } = manners[style];
  return `保留照片中${room}的主体结构、门窗位置、窗外景色和拍摄角度，把毛坯空间装修成${called(style)}。整体颜色以${tones}为主。墙面做${wall}，顶面平整干净。地面铺${floor}。家具包括${furniture}，统一选用${wood}，摆放时留出走动的空间。窗帘和软装用${cloth}。灯光采用${lamps}，明暗有层次。最后点缀${details}。${ending}`;
}

export const planBrief = (style: StyleName) =>
  `这是一张户型图，请在不改变家具布局的前提下按${called(style)}装修，输出高保真的彩色平面图。`;
