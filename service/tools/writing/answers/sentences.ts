/*
 * Makes a small English lesson for one word: its meaning, what it goes with, two translated
 * examples and a task. The table is parsed once, when the module loads, into a map from the word
 * to its six texts. makeSentences takes the first English word of the request, looks it up and
 * lays the texts out line by line. Nothing is made up for other words, so a word outside the table
 * gives undefined.
 */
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
improve|v. 改善；提高|improve on 做得更好|Your English is improving fast.|你的英语进步很快。|We need to improve the service.|我们需要改进服务。
although|conj. 虽然|although … still … 虽然……仍然……|Although it was late, the shop was open.|虽然很晚了，店还开着。|He smiled, although he was tired.|他虽然累，还是笑了。
decide|v. 决定|decide to do 决定做|We decided to walk home.|我们决定走回家。|Have you decided yet?|你决定了吗？
different|adj. 不同的|be different from 与……不同|My plan is different from yours.|我的计划和你的不一样。|Every leaf is different.|每片叶子都不一样。
difficult|adj. 困难的|find it difficult to 觉得……很难|The first step is the most difficult.|第一步最难。|It was difficult to say no.|拒绝是件难事。
explain|v. 解释|explain sth to sb 向某人解释|Could you explain it again?|你能再解释一遍吗？|She explained the rules to us.|她向我们解释了规则。
family|n. 家庭；家人|a family dinner 家庭聚餐|My family lives in the south.|我的家人住在南方。|The whole family came.|全家人都来了。
forget|v. 忘记|forget to do 忘了去做|Don't forget your umbrella.|别忘了带伞。|I forgot to call him.|我忘了给他打电话。
health|n. 健康|be in good health 身体健康|Walking is good for your health.|走路对健康有好处。|Health comes first.|健康第一。
interest|n. 兴趣 v. 使感兴趣|be interested in 对……感兴趣|He is interested in old maps.|他对旧地图感兴趣。|She lost interest in the game.|她对这个游戏失去了兴趣。
listen|v. 听|listen to 听……|Listen to the rain.|听听雨声。|He never listens to me.|他从来不听我的。
promise|v./n. 答应；承诺|keep one's promise 守信|I promise to be there.|我保证会到。|She kept her promise.|她遵守了诺言。
prepare|v. 准备|prepare for 为……做准备|We are preparing for the exam.|我们正在准备考试。|He prepared dinner for us.|他为我们做了晚饭。
protect|v. 保护|protect … from 保护……免受|Wear a hat to protect your skin.|戴顶帽子保护皮肤。|Trees protect the road from the wind.|树木替路挡风。
quiet|adj. 安静的|keep quiet 保持安静|The street is quiet at night.|夜里街上很安静。|Please keep quiet in the library.|在图书馆请保持安静。
reason|n. 原因|the reason for ……的原因|Tell me the reason.|告诉我原因。|There is no reason to worry.|没有理由担心。
receive|v. 收到|receive a letter 收到信|I received your parcel today.|我今天收到了你的包裹。|She received a warm welcome.|她受到了热情欢迎。
smile|v./n. 微笑|smile at 对……微笑|The baby smiled at me.|宝宝对我笑了。|He answered with a smile.|他微笑着回答。
suggest|v. 建议|suggest doing 建议做|I suggest taking the train.|我建议坐火车。|What do you suggest?|你有什么建议？
support|v./n. 支持|in support of 支持|My parents support my choice.|父母支持我的选择。|Thank you for your support.|谢谢你的支持。
trust|v./n. 信任|trust in 信赖|You can trust him.|你可以信任他。|Trust takes time.|信任需要时间。
understand|v. 理解|make oneself understood 让人听懂|I understand how you feel.|我理解你的感受。|Do you understand the question?|你明白这个问题吗？
wonderful|adj. 极好的|have a wonderful time 玩得很开心|We had a wonderful time by the sea.|我们在海边玩得很开心。|What a wonderful idea!|多好的主意！
worry|v./n. 担心|worry about 担心……|Don't worry about the weather.|别担心天气。|She worries too much.|她担心得太多了。
effort|n. 努力|make an effort 作出努力|Thank you for your effort.|谢谢你的努力。|It takes effort to stay simple.|保持简单也需要努力。
`
    .trim()
    .split("\n")
    .map((row) => {
      // The part before the first bar is the key and the rest keeps the order of the row: meaning,
      // phrases, then each example followed by its translation. A bar inside one of the texts
      // would shift all that follow it, so 、 or ； has to separate items within a field.
      const [word = "", ...rest] = row.split("|");
      // The tuple type lets Map tell key from value; without it the pair would be read as an array
      // of mixed members. A second row for the same word would replace the first.
      return [word, rest] as const;
    }),
);

/** Nothing for a word that isn't known. */
export function makeSentences({ text }: Brief, dice: Dice): string | undefined {
  // Takes the first run of Latin letters and lowers it, as the keys are in lower case: "用 Happy
  // 造句" looks up "happy". The run ends at anything else, so "don't" gives "don". Where English
  // words come before the one that is meant, the first of them is looked up. A text without Latin
  // letters gives an empty string, which is no key.
  const word = /[a-z]+/i.exec(text)?.[0].toLowerCase() ?? "";
  // Only the exact form in the table is found. "learned" or "friends" has no row of its own and
  // counts as unknown, though "learn" and "friend" are there.
  const known = words.get(word);
  if (!known) return undefined;
  // The names follow the order of the fields in a row, so a new field belongs at the end of the
  // row, or this line has to change with it.
  const [meaning, phrases, one, oneMeans, other, otherMeans] = known;
  // The empty strings become blank lines between the parts. Translations start with a full-width
  // space, which sets them in below their example. Only the closing task is left to the dice, so
  // the same word brings the same meaning and examples each time.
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
