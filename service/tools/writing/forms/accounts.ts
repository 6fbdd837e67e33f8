/** For those who tell what happened: it is told again, and thought about. By the tool's id in the grid. */
export const accounts: Record<number, string> = {
  209: `
{name}

{start}

*account {account}。{thought*1-5}
　

*0-4 {reflection}
　

{end}
@start 这件事我想了很久，还是决定写下来。 / 有些事，说给别人听只要几分钟，放在自己心里，却放了很久。 / 想从头讲起，又怕讲得太长，就从最记得的地方写吧。
@reflection
写到这里停了一会儿。这些事如果没有人提起，大概谁也不会专门去记。可是它们一直在那里，像屋子里的旧家具，平时看不见，搬走了，才发现墙上留着一块浅浅的印子。
别人听来，也许只是几句家常。可是自己知道，哪一句后面有停顿，哪一句后面藏着没说完的话。
日子不会因为谁停下来。第二天，太阳照常升起，路上照常有人赶着去做自己的事。只是心里多了一点东西，不重，也放不下。
如果当时有人问值不值得，大概谁也答不上来。要过很久，等灰落下去，才看得清什么是要紧的，什么不过是热闹。
@end 写到这里，我把开头又读了一遍。事情还是那几件事，可是写下来以后，它们就不会丢了。 / 讲完了。没有什么大道理，只是觉得，这样的事值得有人记得。 / 如果你读到这里，也想起了谁，就给他打个电话吧。`,
};

/** For posts of those who tell of themselves or their people; nobody learns anything from them. */
export const stories: Record<number, string> = {
  140: `
{name}，{tail}

*account {mark} {account}。{thought}

{close}

#{tag} #{tag} #{tag} #{tag}
@mark ✨ / 🌿 / 📌 / 🌟
@close 有同样经历的，评论区说说你的故事💬 / 想看后面的事，我接着更🌱 / 先写到这里，谢谢你看完💛
@tag 记录真实生活 / 普通人的日常 / 我的故事 / 生活碎片 / 慢慢来`,
};

/** For posts of those who have a shop or a place of their own. */
export const offers: Record<number, string> = {
  140: `
{subject}✨{invitation}

*point ✔️ {point}{pitch}

📍 {way}
{close}

#{tag} #{tag} #{tag} #{tag}
@invitation 等你来坐坐 / 藏不住了，给你们看看 / 这周末要不要来
@way 地址和电话：________
@close 想来的评论区说一声，我告诉你怎么走💬 / 来之前发个消息，给你留位置🌱
@tag 同城好店 / 本地生活 / 宝藏小店 / 周末去哪儿`,
};

/** For those who warn others of what they paid for. */
export const complaints: Record<number, string> = {
  143: `
【详细版】
{subject}，这次体验不好。
*point · {point}
{ask}

【克制版】
{subject}{more}。{calm}

【简短版】
{subject}，不推荐。👎
@ask 希望商家给一个说法，也给后来的人提个醒。 / 写出来不为吵架，只希望尽快处理。
@calm 如实写下来，供大家参考；处理好了，我会回来更新。 / 希望能看到改进，到时候再来补充。`,
};
