import type { Meaning } from "../words/meanings";

/** What can be done to a photo or a part of it, by the words that ask for it. */
export const acts = {
  identity: /^(?:证件照|[一两二1-2]寸照|签证照|登记照)$/,
  figurine: /^(?:手办|公仔|玩偶|摆件)$/,
  remove:
    /^(?:去掉|去除|消除|移除|[Pp弄][掉没走]|移走|删除|删[掉去了]|擦除|擦掉|抹掉|抹去|清除|拿[掉走]|[摘去]了|摘掉|不要|消失)$/,
  curl: /^(?:烫?卷发?|烫发|烫头|[大小]?波浪|微卷)$/,
  fringe: /刘海$/,
  short: /^(?:[齐及]肩|到肩膀?|剪短|短)$/,
  blur: /^(?:虚化?|虚掉|模糊|失焦|打码|马赛克)$/,
  sharpen: /^(?:变清晰|清晰|清楚|高清|锐化|画质)$/,
  enlarge: /^放大$/,
  crop: /^(?:裁剪|剪裁|裁成|裁切|裁|截取|留|只要)$/,
  widen: /^(?:扩大?|扩图|扩[展充宽成]|拉远|往外扩)$/,
  repair: /^(?:修复|翻新)$/,
  smooth: /^(?:磨皮|美颜|美白|祛痘|光滑|细腻|年轻)$/,
  smaller: /^(?:小|瘦|细|窄|收|瘦脸|小脸|缩小|变[小瘦细]|.*苗条)$/,
  larger: /^(?:大|高|长|修长|拉长|增高|变[大高长])$/,
  smile: /^(?:(?!搞笑|可笑|好笑).*笑.*|开心|高兴)$/,
  flip: /^(?:翻转|镜像|转向)$/,
  lighter: /^(?:亮|变亮|明亮|光亮|曝光|浅|淡)$/,
  darker: /^(?:暗|变暗|昏暗|深)$/,
  warmer: /^暖(?:色|色调|调)?$/,
  colder: /^冷(?:色|色调|调)?$/,
  vivid: /^(?:鲜艳|饱和度?|亮丽|艳)$/,
  muted: /^(?:素雅?|莫兰迪)$/,
  grey: /^黑白(?:照片?)?$/,
  cinema: /^电影感?$/,
  fresh: /^(?:清新|清爽|日系)$/,
  nicer: /^(?:好看|漂亮|美|好|高级|精致|精修|氛围|食欲|通透|大气)$/,
} satisfies Record<string, RegExp>;
export type Act = keyof typeof acts;

/** What mends too much of something. Nobody complains that a photo is clear. */
export const opposites: Partial<Record<Act, Act>> = {
  blur: "sharpen",
  smaller: "larger",
  larger: "smaller",
  lighter: "darker",
  darker: "lighter",
  warmer: "colder",
  colder: "warmer",
  vivid: "muted",
};

/** Parts of a photo by their names. What has none of them is a thing, and no name at all means the whole photo. */
export const regions = {
  photo: /^(?:照片|相片|图片|图|头像|原图|画面|整体|整张|整个|全图)$/,
  background: /^(?:背景|后面|身后|周围|底色?)$/,
  people: /^(?:人|人物|人像|主体|[他她]们?)$/,
  writing: /^(?:水印|文字|字|字幕|logo|日期|标题|招牌|店名)$/i,
  damage: /^(?:划痕|折痕|污渍|灰尘)$/,
  spots: /^(?:痘痘?|痘印|斑点?|雀斑|皱纹|瑕疵|黑眼圈|眼袋|细纹|法令纹)$/,
  sky: /^(?:天空|天|天上|蓝天|蓝天白云|白云)$/,
  hair: /^(?:头发|发色|发型|发尾|长发|短发|直发|卷发|.*刘海)$/,
  lips: /^(?:嘴唇|口红|唇色?|嘴巴?)$/,
  eyes: /^(?:眼睛?|双眼)$/,
  nose: /^鼻[子梁翼头]?$/,
  teeth: /^牙齿?$/,
  skin: /^(?:皮肤|肤色)$/,
  face: /^(?:脸|脸[部型颊]|脸色|面部|头|双?下巴)$/,
  waist: /^(?:腰[部身围]?|小?肚子|肚腩|小腹|身[材体形]|体型)$/,
  arms: /^(?:胳膊|手臂)$/,
  leg: /^(?:[大小双]?腿|个子|身高)$/,
  legs: /裤子?$|^半身裙$/,
  dress: /^(?:裙子|连衣裙|长裙|短裙|旗袍|婚纱|裙)$/,
  top: /^(?:衣服|上衣|外套|T恤|衬衫|衬衣|毛衣|夹克|西装|卫衣|大衣|羽绒服|背心|制服|衣)$/i,
} satisfies Record<string, RegExp>;
export type Region = keyof typeof regions | "thing";

/** Words of this tool that dictionaries cut in two or take for others. */
export const own = new Map<string, Meaning>(
  [
    ...[
      "磨皮",
      "美颜",
      "只要",
      "扩图",
      "扩宽",
      "扩成",
      "往外扩",
      "美白",
      "瘦脸",
      "打码",
      "过度",
      "加点",
      "滤镜",
      "平铺",
    ],
    ...[..."Pp弄"].flatMap((verb) => [..."掉没走"].map((end) => verb + end)),
    ...[
      "齐肩",
      "及肩",
      "剪短",
      "烫卷",
      "微卷",
      "大波浪",
      "卷发",
      "烫发",
      "烫头",
      "刘海",
      "齐刘海",
      "空气刘海",
    ],
    ...["摘了", "去了", "删了", "虚掉", "P到", "p到"],
    ...["一寸照", "两寸照", "二寸照", "签证照", "登记照"],
  ].map((word) => [word, { kind: "act", draws: {} }]),
);
for (const drawn of ["卡通", "漫画", "动漫"])
  own.set(drawn, { kind: "style", draws: { look: "anime" } });
own.set("栗棕色", { kind: "colour", draws: { tint: 70 } });
own.set("染黑", { kind: "colour", draws: { tint: "black" } });
own.set("藏青色", { kind: "colour", draws: { tint: 265 } });
const grounds = [
  "大理石",
  "木板",
  "木地板",
  "木纹",
  "木头桌子",
  "木桌子",
  "桌子",
  "墙",
  "墙壁",
  "墙面",
];
for (const ground of grounds) own.set(ground, { kind: "place", draws: {} });

/** They are done to hair, whether it is named or not. */
export const hairdressing = /^(?:curl|fringe|short)$/;

/** Where in a clause it is said that something is to go. */
export const removing = new RegExp(acts.remove.source.slice(1, -1));
export const becoming =
  /^(?:换成?|改成?|变成?|改为|变为|换为|换上|换到|转成?|[染涂刷喷烫剪]成?|剪到|做成|成|[放Pp]到|放在?|平铺|摆在|站到?|站在|来到)$/;
/** "两个人" is a choice as well. */
export const counting = /^[两二三四五六七八九\d]+[个位名只]?$/;
/** "桌子上", "花园里". */
export const within = /^.?[上里中]$/;
/** They tell nobody from somebody else. */
export const anybody = /^(?:[我你他她它]们?|人|人物|人像|主体|模特)$/;
export const tellingSide = /^(?:最?[左右]|[左右上下]+[边侧面角方]+|中间|顶部|底部)$/;
/** "太亮了" tells what is wrong, and "降低亮度" turns it around as well. */
export const wrong = /^(?:太|有点|有些|过于|过度|偏|低|降低|减少|减弱)$/;
export const more = /^(?:厉害|明显|再|更|更加|稍微|一?点儿?|一点点|一?些)$/;
/** Words that only hold others together. */
export const link =
  /^(?:帮|帮忙|请|想|想要|要|能|可以|让|使|将|弄|做|搞|调|调整|调成|提|压|提高|增加|增强|修|修改|处理|涂|拍|有|是|一下|颜色|色调?|度|光线|效果|感觉?|风格|样子|质感|插画|彩色|原色|所有|全部?|都|只|很|自然|真实|露出|另一边|显|萌趣?|趣|加|加点|写|张|个|纯|起来|掉|[Pp]|滤镜|.们[俩仨]|[烫剪梳]个?|看看|试试)$/;

/** What is said behind these is to be worn. */
export const wearing = /^(?:戴.*|[加添Pp]上?)$/;

/** Clothes that can be asked for in a colour. "换成黑色西装" wants a suit, and not a black shirt. */
export const plain = /^(?:衣服|上衣|裤子|头发)$/;

export const shapes: readonly (readonly [RegExp, number])[] = [
  [/正?方形|方图/, 1],
  [/横(?:[屏版图]|的)/, 4 / 3],
  [/竖(?:[屏版图]|的)/, 3 / 4],
];

/** "黄椒变成红椒" names twice what becomes red. */
export const twice =
  /[红橙黄绿青蓝紫粉白黑灰]色?的?(\p{Script=Han}{1,3})((?:变|换|改)[成为])([红橙黄绿青蓝紫粉白黑灰])色?的?\1/u;
