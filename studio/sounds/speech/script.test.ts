/*
 * Checks how Chinese text is split and read aloud, and which text passes for verse; `said`
 * flattens the nested script into one string, with a plus where the language changes.
 */
import { isVerse, readScript } from "./script";

/** What is said: a space between clauses, a bar between sentences. */
const said = (text: string) =>
  readScript(text)
    .map(({ clauses }) =>
      clauses
        .map(({ runs }) =>
          runs
            .map((run) =>
              run.language === "english"
                ? run.text
                : run.syllables.map(({ sound, tone }) => sound + tone).join(""),
            )
            .join("+"),
        )
        .join(" "),
    )
    .join(" | ");

// 也长 are both third tones, so the first rises: ye2zhang3. A bear matches no piece, so the last
// text leaves no sentence.
test.each([
  ["银行很长，校长也长大了。", "yin2hang2hen3chang2 xiao4zhang2ye2zhang3da4le5"],
  ["2026年8:05", "er4ling2er4liu4nian2ba1dian3ling2wu3fen1"],
  ["10500人，￥12.50", "yi2wan4ling2wu2bai3ren2 shi2er4dian2wu3yuan2"],
  ["涨了35%！“真的？”", "zhang3le5bai3fen1zhi1san1shi2wu3 | zhen1de5"],
  ["拨打13800000001", "bo1da3yao1san1ba1ling2ling2ling2ling2ling2ling2ling2yao1"],
  ["2个iPhone 🐻", "liang3ge4+iPhone"],
  ["Hello world. How are you?", "Hello world | How are you"],
  ["……🐻\n", ""],
])("%s", (text, syllables) => {
  // Pauses, questions and word ends aren't in this string, so changes to them pass unnoticed.
  expect(said(text)).toBe(syllables);
});

// Title and poet may precede the four lines of five; the seller's lines have 7, 5, 5 and 8 signs.
test.each([
  ["静夜思 李白\n床前明月光，疑是地上霜。举头望明月，低头思故乡。", true],
  ["苹果三块钱一斤，十块钱四斤，不甜不要钱，走过路过不要错过", false],
])("lines of one length are verse: %s", (text, expected) => {
  expect(isVerse(text)).toBe(expected);
});
