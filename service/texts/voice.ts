/** Who speaks as the parent of a pupil has not been one, and greets others than a pupil does. */
const parent =
  /家长代表|家委会|(?:我是|作为)[^，。]{0,8}(?:家长|的?[爸妈]{1,2}|父亲|母亲)(?=$|[，。、发讲说上代])/;

/** Who still goes to school doesn't look back on it. */
const pupil = /学生代表|(?:我是|作为)[^，。]{0,8}(?:学生|班长|同学)(?=$|[，。、发讲说上代])/;

/** Who teaches there has others to answer to. */
const teacher =
  /^(?:我是|我?作为|身为)?[^，。家长学生给]{0,8}(?:老师|教师|班主任|园长|校长|保育员)(?=$|[，。])|[，。]我是[^，。家长学生给]{0,6}(?:老师|教师|班主任)(?=$|[，。])/;

/** The sign for who speaks, where that decides what can be said. */
export const voiceOf = (text: string) =>
  parent.test(text) && /园|校|班|老师|家长/.test(text) && !/[宴婚寿]/.test(text)
    ? "家长说"
    : pupil.test(text) && !/聚会|当年|毕业.{1,4}年/.test(text)
      ? "学生说"
      : teacher.test(text)
        ? "教师自述"
        : "";

const ahead =
  /(?<!说)(?:下个?(?:月|周|星期|学期)|明天|后天|快要|即将|马上就?要?|就要)[^，。！？；]*/g;

/** These days one thinks of long before. */
const farewell = /退休|毕业|离开|大学|结婚|婚礼|出嫁|搬|出发|手术|高考|中考|当兵|入伍|告别/;

/** What lies ahead hasn't been lived through yet: "下个月退休" isn't said to be over. */
export const notYet = (told: string) =>
  told.replace(ahead, (clause) => (farewell.test(clause) ? "将来" : "打算"));
