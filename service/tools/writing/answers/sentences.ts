import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** A word, its meaning, what it goes with, and two examples with their translations. */
const words = new Map(
  `
believe|v. 相信|believe in 信任；make believe 假装|I believe every word you said.|我相信你说的每一个字。|We believe in you.|我们对你有信心。
happy|adj. 快乐的|be happy with 对……满意|The children look happy today.|孩子们今天看起来很快乐。|I'm happy with the result.|我对结果很满意。
beautiful|adj. 美丽的|a beautiful view 美景|What a beautiful morning!|多么美好的早晨！|She has a beautiful voice.|她的嗓音很动听。
important|adj. 重要的|play an important part 起重要作用|Sleep is important for your health.|睡眠对健康很重要。|This is the most important page.|这是最重要的一页。
friend|n. 朋友|make friends with 与……交朋友|A good friend listens first.|好朋友会先倾听。|We have been friends for ten years.|我们做了十年朋友。
dream|n. 梦想 v. 做梦|dream of 梦想|Her dream is to open a bookshop.|她的梦想是开一家书店。|I dreamed of the sea last night.|昨晚我梦见了大海。
learn|v. 学习|learn from 向……学习；learn by heart 背下来|It's never too late to learn.|学习永远不晚。|We learn from our mistakes.|我们从错误中学习。
change|v./n. 改变|change one's mind 改变主意|Small steps change big things.|小步伐改变大事情。|I changed my mind at the door.|走到门口时我改了主意。
time|n. 时间|on time 准时；in time 及时|Time flies when you are reading.|读书时光阴飞逝。|The train left on time.|火车准时开走了。
home|n. 家|feel at home 感到自在|There is no place like home.|哪里都不如家好。|Make yourself at home.|请不要拘束。
work|v./n. 工作|work out 解决；at work 在上班|Hard work pays off.|努力会有回报。|We worked out a plan together.|我们一起想出了一个方案。
love|v./n. 爱|fall in love with 爱上|I love the smell of rain.|我喜欢雨的气味。|He fell in love with this city.|他爱上了这座城市。
remember|v. 记得|remember to do 记得去做|Remember to turn off the lights.|记得关灯。|I still remember your first letter.|我仍记得你的第一封信。
enjoy|v. 享受|enjoy doing 喜欢做|I enjoy walking in the evening.|我喜欢在傍晚散步。|Enjoy your meal!|请慢用！
travel|v. 旅行|travel around 到处旅行|They travel by train every summer.|他们每年夏天坐火车旅行。|Light travels faster than sound.|光比声音传播得快。
practice|n./v. 练习|practice doing 练习做|Practice makes perfect.|熟能生巧。|She practices the piano after dinner.|她晚饭后练钢琴。
hope|v./n. 希望|hope for 盼望|I hope you feel better soon.|希望你早日好起来。|There is always hope.|希望总是存在的。
success|n. 成功|a great success 巨大成功|Success comes from small habits.|成功来自小习惯。|The party was a great success.|聚会非常成功。
brave|adj. 勇敢的|brave enough to 有勇气去|Be brave and ask the question.|勇敢地提出问题。|The brave girl told the truth.|勇敢的女孩说出了真相。
patient|adj. 耐心的 n. 病人|be patient with 对……有耐心|Be patient with yourself.|对自己耐心一点。|The doctor saw twenty patients.|医生看了二十位病人。
borrow|v. 借入|borrow sth from sb 向某人借某物|May I borrow your pen?|我可以借你的笔吗？|I borrowed this book from the library.|这本书是从图书馆借的。
appreciate|v. 感激；欣赏|I'd appreciate it if 如果……我将不胜感激|I really appreciate your help.|非常感谢你的帮助。|He learned to appreciate silence.|他学会了欣赏安静。
opportunity|n. 机会|take the opportunity to 借机|This is a rare opportunity.|这是难得的机会。|Every problem hides an opportunity.|每个问题里都藏着机会。
effort|n. 努力|make an effort 作出努力|Thank you for your effort.|谢谢你的努力。|It takes effort to stay simple.|保持简单也需要努力。
`
    .trim()
    .split("\n")
    .map((row) => {
      const [word = "", ...rest] = row.split("|");
      return [word, rest] as const;
    }),
);

/** Nothing for a word that isn't known. */
export function makeSentences({ text }: Brief, dice: Dice): string | undefined {
  const word = /[a-z]+/i.exec(text)?.[0].toLowerCase() ?? "";
  const known = words.get(word);
  if (!known) return undefined;
  const [meaning, phrases, one, oneMeans, other, otherMeans] = known;
  return [
    `${word}　${meaning}`,
    "",
    `🔗 常用搭配：${phrases}`,
    "",
    `1. ${one}`,
    `　${oneMeans}`,
    `2. ${other}`,
    `　${otherMeans}`,
    "",
    "✍️ 轮到你了",
    dice.pick([
      `用 ${word} 写一句今天真实发生的事，再大声读三遍。`,
      `把第一句里的人换成你自己，改写一遍，就能记住 ${word}。`,
    ]),
  ].join("\n");
}
