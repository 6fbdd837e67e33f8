import { BEATS } from "../films/acting";
import { voices } from "../films/soundtrack";
import { readBrief, type Wish } from "../picture/brief";
import { sing } from "../sounds/music/song";
import { ageOn } from "../talking/sex";

interface SingingWish extends Wish {
  seconds: number;
  title?: string;
  photos?: readonly Uint8Array[];
}

/** What is sung, by the title of its example: a style, and two lines. */
const verses = `
妈咪养的可爱猪 搞怪 吃饱睡觉打呼噜 妈咪养的可爱猪
爱青山爱绿水 民谣 青山高来绿水长 我爱我的好家乡
做猫好难 搞怪 天天上班抓老鼠 做猫真的好辛苦
苹果香 民谣 苹果熟了满园香 风儿吹到我身旁
老天保佑 流行 老天保佑我发财 好运天天自己来
佤写不来情歌 民谣 不会写歌给你听 只会敲鼓到天明
猫说唱 说唱 喵喵喵我最潇洒 罐头全部给我拿下
奔波儿灞 搞怪 大王叫我来巡山 跑来跑去跑不完
土鸡土鸡蛋 搞怪 土鸡下了土鸡蛋 一天一个吃不完
寨子的明星 民谣 全寨的人来听歌 最亮的星就是我
女人是老虎 搞怪 山下遇见大老虎 原来是她在跳舞
英雄胆 摇滚 大风大浪我不怕 一身是胆走天涯
黄河水哗啦啦 民谣 黄河的水哗啦啦 流过千里到我家
月老掉线 流行 月老今天又掉线 红线牵到哪一边
一千年以后 流行 等到一千年以后 还会牵着你的手
晚风吹过小巷 民谣 晚风轻轻吹小巷 谁家饭菜这么香
把月亮唱给你听 流行 摘下月亮放窗前 唱给你听到明天
山那边的姑娘 民谣 山那边的好姑娘 歌声飘到我身旁
老街的吉他 民谣 老街有把旧吉他 弹着弹着就到家
今晚不打烊 迪斯科 今晚我们不打烊 一直唱到大天亮
大声唱给山听 摇滚 大声唱给高山听 高山也会有回音
鬼迷心窍 流行 看你一眼忘不了 从此睡也睡不好
风从海上来 流行 风从蓝蓝海上来 吹得心里花儿开
外婆的小板凳 民谣 外婆坐在小板凳 讲着故事数星星
大花轿 喜庆 抬起我的大花轿 吹吹打打多热闹
麦浪 民谣 金黄麦浪一片片 风里都是小时候
一碗热汤面 民谣,温暖 妈妈煮的热汤面 暖到我的心里面
山路十八弯弯 民谣 山路弯弯十八弯 唱着山歌过大山
敬自己一杯 摇滚 今天敬我自己一杯 走过的路不后悔
月光码头 爵士 月光照着旧码头 等你回来不用愁
慢慢走回家 民谣 牵着影子慢慢走 家里灯火亮着呢
姐妹出发 迪斯科 好姐妹们快出发 一路唱歌笑哈哈
哥俩好 喜庆 哥俩好啊哥俩好 一起喝酒一起跑
唱首歌给妈妈 民谣,温暖 唱首歌儿给妈妈 谢谢你把我养大
南方的雨 民谣 南方的雨下不停 滴滴答答都是情
西北有我家 民谣 大西北有我的家 黄土地上开红花
天亮之前 流行 天亮之前别说话 听我唱完这一夜
霓虹下的你 电子 霓虹灯下看见你 整个城市都甜蜜
旧书信 民谣 打开一封旧书信 字字都是那年春
一路向阳 流行,阳光 一路向着太阳走 风雨过后不回头
小城大事 流行 小城今天有大事 我要对你说喜欢
云朵棉花糖 流行,欢快 天上云朵棉花糖 咬上一口甜又香
草帽歌谣 民谣 戴着草帽去田里 蛙声陪我唱一曲
今天真高兴 流行,欢快 今天今天真高兴 见到你们真开心
我爱吃火锅 搞怪 毛肚鸭肠下火锅 又麻又辣我快活
打工人之歌 摇滚 早起赶车打工人 为了梦想往前奔
别催我起床 搞怪 别催别催我起床 让我再睡五分钟
周末快来 流行,欢快 周末周末快点来 睡到中午才起来
发财歌 喜庆 金银财宝进门来 恭喜大家发大财
生日就要大声唱 流行,欢快 点上蜡烛许个愿 祝你快乐每一天
老友记得我 民谣 老友你还记得我 那年一起唱的歌
梨花落 国风 梨花落在白墙边 等你等了又一年
江南小调 国风 江南三月雨绵绵 小船摇到石桥前
渔家晚唱 国风 收起渔网唱晚歌 满船星光满船鱼
骑马上草原 民谣 骑上马儿上草原 蓝天白云在眼前
雪山来信 民谣 雪山给我写封信 说它天天都想你
夏天的汽水 流行,欢快 冰冰凉凉一瓶汽水 夏天的风也很美
晚安星星 摇篮 晚安晚安小星星 陪我一起到天明
小毛驴赶集 搞怪 骑着毛驴去赶集 买个西瓜甜如蜜
戏腔一句 国风 水袖一甩开了腔 唱得满园桃花香
摇滚奶奶 摇滚 奶奶今天玩摇滚 吉他一响最精神
爷爷的口哨 民谣 爷爷吹着小口哨 带我走过石板桥
情歌对唱 民谣 你唱一句我来和 唱到月亮过了河
祝你平平安安 喜庆 祝你全家都平安 顺顺利利又一年
你会一直顺 喜庆 你会一直一直顺 好事成双来敲门
面部狂欢 搞怪 挤眉弄眼做鬼脸 摇头晃脑真好玩
序曲 流行 大幕拉开灯光亮 今晚轮到我来唱
`
  .trim()
  .split("\n")
  .map((row) => row.split(" "));

/** The song of an example, in the voice of whoever sings it there or on the photo, or in that of its version. */
export async function songOf({ text, title = "", seed, seconds, photos }: SingingWish) {
  const { subject } = readBrief(text, seed);
  const [photo] = photos ?? [];
  const shown = subject.kind === "person" ? subject.person.age : null;
  const age = photo ? await ageOn(photo) : shown;
  const [, version = ""] = /\((.+)版\)/.exec(title) ?? [];
  const [, style = "流行", ...lines] = verses.find(([name = ""]) => title.startsWith(name)) ?? [];
  const lyrics = lines.length > 0 ? lines.join("\n") : title || "啦啦啦啦啦啦啦";
  const voice = `${age ? voices[age] : "萌"}${version}`;
  return sing({ text: style, lyrics, seed, seconds, voice, beats: BEATS });
}
