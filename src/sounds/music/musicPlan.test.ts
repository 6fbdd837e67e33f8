/*
 * Checks the way from a form to a plan. musicBody turns a form into an order, planOrlimMusic turns
 * an order into what the provider gets, and readMusicPlan takes a stored plan back only if it
 * follows from its own order.
 */
import { musicBody, readMusicForm } from "./musicForm";
import { planOrlimMusic, readMusicPlan } from "./musicPlan";

/**
 * Two valid orders; each refused case below changes one field, so the message belongs to that
 * field's rule.
 */
const song = { insId: 318, prefabTag: [107, 129, 149], title: "夏天", userPrompt: "夏天" };
const lyrics = { ...song, insId: 319, prefabTag: [148], userPrompt: "末班地铁" };

test("a plan says who sings what in which style", () => {
  expect(planOrlimMusic(song).providerBody.input).toEqual({
    is_instrumental: false,
    format: "mp3",
    prompt: "按以下主题创作完整歌曲。\n夏天\n歌曲风格：流行\n感情风格：快乐",
    gender: "male",
  });
  // 147 leaves the singer open, so the second argument decides. Without it the same order is
  // refused further down.
  const open = planOrlimMusic({ ...song, prefabTag: [147] }, "female");
  expect(open.providerBody.input).toMatchObject({ gender: "female" });
  // Lyrics go out uncut and in a field of their own, with no prompt beside them.
  const { input } = planOrlimMusic({ ...lyrics, userPrompt: "a".repeat(1000) }).providerBody;
  expect(input).toMatchObject({ lyrics: "a".repeat(1000), gender: "female" });
  expect(input).not.toHaveProperty("prompt");
});

// Only a part of the message has to match, so the last three give just its beginning.
test.each<[string, object]>([
  ["原歌曲主题、歌词、名称或风格选择无效", { ...song, title: "夏天 " }],
  ["原歌曲主题、歌词、名称或风格选择无效", { ...song, prefabTag: [107, 107] }],
  ["原歌曲主题、歌词、名称或风格选择无效", { ...song, styles: [] }],
  ["原歌曲风格选择超过原分类数量，未截短选项", { ...song, prefabTag: [107, 108] }],
  ["所选风格不属于当前原歌曲入口", { ...song, prefabTag: [5] }],
  ["所选风格不属于当前原歌曲入口", { ...song, insId: 320 }],
  ["请保留原歌手性别选择并重新读取报价", { ...song, prefabTag: [147] }],
  ["暂不支持同时应用所选风格：流行、快乐。", { ...lyrics, prefabTag: [107, 129] }],
  ["当前歌词模型支持", { ...lyrics, userPrompt: "夏".repeat(351) }],
  ["当前歌词模型支持", { ...lyrics, userPrompt: "夏天的の风" }],
  ["当前歌词模型支持", { ...lyrics, userPrompt: "夏天的风" }],
])("an order is refused: %s", (message, order) => {
  expect(() => planOrlimMusic(order)).toThrow(message);
});

// The plan goes through JSON as it would in storage. A changed maximumSeconds is refused though
// the order in it is untouched.
test("a plan counts only as it follows from its own order", () => {
  const plan = planOrlimMusic({ ...song, prefabTag: [147] }, "female");
  const read = readMusicPlan(318);
  expect(read(JSON.parse(JSON.stringify(plan)))).toEqual(plan);
  expect(() => read({ ...plan, maximumSeconds: 60 })).toThrow("原音乐文字、风格或模型绑定不同");
  expect(() => readMusicPlan(319)(plan)).toThrow("音乐入口不一致");
});

// A title has room for 30 units and splits no character: after 29 the note needs two more, 31, and
// is left out. A space in the thirtieth place is taken and then trimmed. A heading in brackets
// gives the title only where no other line is there.
test.each<[string, string]>([
  ["夏天\r\n的风", "夏天"],
  [`${"夏".repeat(40)}\n`, "夏".repeat(30)],
  [`${"夏".repeat(29)}🎵天`, "夏".repeat(29)],
  [`${"夏".repeat(29)} 天`, "夏".repeat(29)],
  ["[主歌]\n晚风吹过", "晚风吹过"],
  ["[主歌]", "[主歌]"],
])("%j is called %s", (text, title) => {
  // Keys that are whole numbers are walked in rising order, so category 1 comes before 4 however
  // they were written; the null is dropped.
  const selected = { 4: 149, 1: 107, 2: null };
  const order = musicBody({ text, selected }, 318);
  expect(order).toMatchObject({ title, prefabTag: [107, 149] });
});

// "01" is not the key "1", and 129 is no style of category 1. Even a null is refused where the
// tool lacks the category.
test.each<[string, number, object]>([
  ["原风格不属于当前音乐入口", 318, { text: "", selected: { "01": 107 } }],
  ["原风格不属于当前音乐入口", 318, { text: "", selected: { 1: 129 } }],
  ["原风格不属于当前音乐入口", 320, { text: "", selected: { 1: null } }],
  ["原音乐文字或风格草稿无效", 318, { text: "夏".repeat(501), selected: {} }],
  ["原音乐文字或风格草稿无效", 318, { text: "", selected: {}, title: "" }],
])("a form is refused: %s", (message, profileId, form) => {
  expect(() => readMusicForm(profileId)(form)).toThrow(message);
});
