/** For those who tell what happened: it is told again, and thought about. By the tool's id in the grid. */
export const accounts: Record<number, string> = {
  209: `
{name}

{start}

*account {account}。{thought*1-5}
　

*0-2 {reflection}
　

{end}
@start 这件事我想了很久，还是决定写下来。 / 有些事，说给别人听只要几分钟，放在自己心里，却放了很久。 / 想从头讲起，又怕讲得太长，就从最记得的地方写吧。
@reflection
[爸|妈|父|母|爷|奶|外[公婆]|姥|老人|师傅|大爷] 有时候我想多问几句，又怕问得太晚。所以趁现在还记得清楚，先把它写下来。 / 一家人之间，好听的话很少当面说。能记住的，都是很小的事：一个动作，一样东西，放在那里，就都明白了。
把这些写下来，才发现记得最清楚的，都是很小的事。一个动作，一句话，别的反倒模糊了。
讲这些，不是想让谁也照着做。每个人的难处不一样，我只是把自己这一段讲清楚。
@end 写到这里，事情还是那几件事，可是写下来以后，它们就不会丢了。 / 讲完了。没有什么大道理，只是觉得，这样的事值得有人记得。 / 如果你读到这里，也想起了谁，就给他打个电话吧。`,
};

/** For posts of those who tell of themselves or their people; nobody learns anything from them. */
export const stories: Record<number, string> = {
  141: `
《{text}》视频脚本（约5分钟）

【开场 00:00】先给结果
画面：最后那一天的样子，只放三秒，切黑
旁白：“{text}。先别急着夸，看看第一天是什么样。”

【第一部分 00:20】第一天
画面：同一个位置、同一个角度，拍得越难看越好
旁白：说清那天为什么开始，心里怕的是什么

【第二部分 01:20】最想停的那几天
画面：失败的镜头连着放，不配音乐，只留现场声
*account 旁白：“{account}。{thought}”

【第三部分 02:40】哪里变了
画面：左边第一天，右边今天，一起放
旁白：只说一个最有用的办法，当场做一遍

【第四部分 04:00】给也想试的人
画面：坐下来，对着镜头
旁白：花了多少时间和钱，哪一步可以省，哪一步不能省

【结尾 04:40】
画面：回到开场的那三秒，这次放完整
旁白：“你最近在坚持什么？打在弹幕里。”`,
  140: `
{beginning}

*account {account}。{thought*1-2}
　

{chat}

#{tag} #{tag} #{tag} #{tag}
@tag 记录真实生活 / 普通人的日常 / 我的故事 / 生活碎片 / 慢慢来`,
};

/** For posts of those who have a shop or a place of their own. */
export const offers: Record<number, string> = {
  140: `
{headline}

*marked {marked}{pitch}

{close}

#{tag} #{tag} #{tag} #{tag}
@close 想来的评论区说一声，我告诉你怎么走💬 / 来之前发个消息，给你留位置🌱
@tag 同城好店 / 本地生活 / 宝藏小店 / 周末去哪儿`,
};

/** For those who tell their customers what is new, or when they are closed. */
export const notices: Record<number, string> = {
  146: `
【直接发】
{text}。{call}

【分行配图】
*line {line}{emoji}
👉 {call}

【发给老顾客】
跟您说一声，{text}。{call}`,
};

/** For those who tell of a day, not of a long way. */
export const moments: Record<number, string> = {
  141: `
《{subject}》视频脚本（约4分钟）

【开场 00:00】先放一个瞬间
画面：那天最安静的一个镜头，放五秒，不说话，不加字
声音：只留现场声

【第一部分 00:20】开始以前
画面：做准备的那双手，要用的东西一样一样拍，越细越好

【第二部分 01:00】那一刻
*account 画面：{account}。跟着拍，别打断
　旁白：“{told}。{thought}”

【第三部分 02:40】坐下来
画面：从背后拍两个人并排坐着，中间放一样吃的
问一句：“你现在想说的第一句话是什么？”等十秒，不催

【结尾 03:30】
画面：事情过后，谁也不说话的那一会儿
旁白：“你也有过这样的一天吗？打在弹幕里。”`,
};

/** For those who tell of a way from one place to another. */
export const journeys: Record<number, string> = {
  141: `
《{text}》视频脚本（约6分钟）

【开场 00:00】路上最安静的一刻
画面：车窗或鞋尖前面的路，十秒不剪，只留风声
字幕：{text}

【第一段 00:20】出发
画面：出门前的桌面：带了什么，一样一样放进包里
旁白：说一件你最担心的事，到结尾再回答它

【第二段 01:20】每天一个画面
画面：每天同一个钟点拍一次：在哪里，吃什么，脸上什么样
*account 旁白：“{account}。”
字幕：第几天、走了多少公里、花了多少钱

【第三段 03:00】最想回头的那一次
画面：走错的路、坏掉的东西、下雨的那天，不配音乐
旁白：当时怎么想的，后来是谁、是什么让你接着走

【第四段 04:20】路上的人
画面：遇到的三个人，各说一句话，拍手和背影也可以

【结尾 05:20】到了
画面：终点只拍五秒，接着拍你坐下来喝第一口水
旁白：“出发前担心的那件事，现在有答案了。你最想走哪条路？打在弹幕里。”`,
};

/** For those who tell of their own work. */
export const jobs: Record<number, string> = {
  141: `
《{text}》视频脚本（约5分钟）

【开场 00:00】上班的路
画面：只拍脚步、钥匙和开门的声音，不说话，八秒
旁白：“{text}。常有人问我，这份工作到底是什么样，今天一次说清。”

【第一部分 00:30】一天从这里开始
画面：换工作服、洗手、把要用的东西摆好，越细越好
*account 旁白：“{account}。”

【第二部分 01:40】别人看不见的
画面：收拾、等待、吃饭的那十分钟
旁白：说一件只有做这行的人才知道的小事

【第三部分 02:50】忘不掉的一次
画面：空了的位置，或者一个背影，不拍别人的脸
旁白：说那个人做了什么，不说名字

【结尾 04:20】下班
画面：关灯，锁门，回头看一眼
旁白：“还想知道什么？打在弹幕里，我一条一条答。”`,
};

/** For those who go to see how somebody else lives and works. */
export const visits: Record<number, string> = {
  141: `
《{subject}》视频脚本（约5分钟）

【开场 00:00】先看手
画面：只拍那双手在干活，不拍脸，停五秒
声音：只留现场声

【第一部分 00:30】跟着走
画面：从开始跟到歇下来，在肩膀后面拍，不打断
*account 旁白：“{account}。{thought}”

【第二部分 01:50】坐下来，只问四句
*4-4 · {ask}

【第三部分 03:10】轮到我
画面：自己动手做一遍，做坏的也留着
旁白：“看了一早上，觉得不难。我试了五分钟，手就不听使唤了。”

【第四部分 04:00】旁边的人
画面：同行、邻居、家里人，各说一句，不剪顺

【结尾 04:40】
画面：回到那双手，这次慢慢摇到脸
旁白：“你身边也有这样的人吗？打在弹幕里。”
@=ask 您第一天干这个，是为了什么？ / 最难的那一年，是怎么过来的？ / 有没有哪一个人，您到现在还记得？ / 要是明天不用干活，您想去哪里？`,
};

/** For those who name a topic of which there is something to say. */
export const essays: Record<number, string> = {
  209: `
{subject}

*paragraph {paragraph}
　`,
};
