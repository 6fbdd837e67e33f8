/*
 * Tries the readers of results, script receipts and preview receipts, and the functions that tidy
 * a script change and a pasted link, mostly at the edges of what they accept. `scene`, `result`
 * and `even` build valid values, from which a case departs in one respect. In the table of results
 * an empty refusal means that the value is accepted.
 */
import {
  analysisScriptChange,
  analysisVideoLink,
  type MobileAnalysisResult,
  readAnalysisPreviewReceipt,
  readAnalysisScriptReceipt,
  readMobileAnalysisResult,
} from "./analysisRecords";

/**
 * Sixty-four characters in lower case; the same length in capitals is refused below.
 */
const hash = "a".repeat(64);
const requestId = "0B7D2A6C-1111-4222-8333-444455556666";

const scene = (index: number, startMs: number, endMs: number, speech = "") => ({
  index,
  startMs,
  endMs,
  name: "",
  speech,
  visual: "",
});
const result = (scenes: object[], changes = {}) => ({
  version: 1,
  projectId: "project-1",
  sessionId: `9${"1".repeat(14)}`,
  analysisJobId: 3,
  analysisVersion: hash,
  scriptVersion: hash,
  title: "拆解",
  scenes,
  ...changes,
});
/**
 * Scenes of one second without gaps: the second has index 2 and runs from 1000 to 2000 ms. Cases
 * built on it can fail only by their number, their text or the changes made around them.
 */
const even = (count: number, speech = "") =>
  Array.from({ length: count }, (_, place) =>
    scene(place + 1, place * 1000, place * 1000 + 1000, speech),
  );

/**
 * `head` refuses the frame of a result, including the number of its scenes; `times` refuses what
 * is wrong within or between scenes.
 */
const head = "解析结果不属于原项目或格式无效";
const times = "解析分镜时间或文本无效";
// A beginning at 150 ms passes and one at 151 doesn't; the gap is 1151 − 1000 = 151 ms, so it
// fails too. Thirty scenes of 10,000 characters make 300,000, which still passes.
test.each<[string, unknown, string]>([
  ["as many scenes as there may be", result(even(150)), ""],
  ["one more", result(even(151)), head],
  ["none", result([]), head],
  ["a hash in capitals", result(even(1), { analysisVersion: "A".repeat(64) }), head],
  ["a session that came as a number", result(even(1), { sessionId: 911111111111111 }), ""],
  ["a late beginning", result([scene(1, 150, 900)]), ""],
  ["one that is too late", result([scene(1, 151, 900)]), times],
  ["a gap", result([scene(1, 0, 1000), scene(2, 1151, 2000)]), times],
  ["a missing scene", result([scene(1, 0, 1000), scene(3, 1000, 2000)]), times],
  ["a scene without length", result([scene(1, 100, 100)]), times],
  ["tabs and line breaks", result([scene(1, 0, 900, "一\t二\n")]), ""],
  ["other control characters", result([scene(1, 0, 900, "\u007f")]), times],
  ["as much text as can be shown", result(even(30, "字".repeat(10_000))), ""],
  ["more", result(even(31, "字".repeat(10_000))), "解析结果文本超过手机预览上限"],
])("an analysis with %s", (_, value, refusal) => {
  if (refusal) expect(() => readMobileAnalysisResult(value)).toThrow(refusal);
  else expect(readMobileAnalysisResult(value)).toEqual(value);
});

test("a script belongs to its analysis, and a change to a version", () => {
  const identity = readMobileAnalysisResult(result(even(1))) satisfies MobileAnalysisResult;
  // Title and number of scenes may differ from the original analysis; the version of the analysis
  // may not, as `other` shows.
  const document = { editVersion: hash, savedAt: 1, analysis: result(even(2), { title: "新" }) };
  const reply = { requestId, status: "ready", document };
  expect(readAnalysisScriptReceipt(reply, requestId, identity)).toEqual(reply);
  const other = { ...document, analysis: result(even(1), { analysisVersion: "b".repeat(64) }) };
  const read = (changes: object) => () =>
    readAnalysisScriptReceipt({ ...reply, ...changes }, requestId, identity);
  expect(read({ document: other })).toThrow("脚本不属于原解析工程");
  expect(read({ document: undefined })).toThrow("原脚本尚未核验");
  expect(read({ status: "applied" })).toThrow("脚本保存回执无效");

  const change = { expectedEditVersion: hash };
  expect(analysisScriptChange({ ...change, title: " 新标题 " }).title).toBe("新标题");
  expect(() => analysisScriptChange(change)).toThrow("脚本修改参数无效");
  expect(() => analysisScriptChange({ ...change, title: "  " })).toThrow("脚本标题须为1–50字");
  expect(() => analysisScriptChange({ ...change, scene: null })).toThrow("分镜修改文本无效");

  const preview = { requestId, status: "retry", reason: "space" };
  expect(readAnalysisPreviewReceipt(preview).message).toMatch("团队云空间不足");
  expect(() => readAnalysisPreviewReceipt({ ...preview, reason: "" })).toThrow();
});

const unknown = "请使用支持的公开视频平台链接";
// Scheme and host come back in lower case, without the default port and the fragment. The last
// link has 21 + 4080 = 4101 characters, over the limit of 4096.
test.each([
  ["  ", ""],
  ["看看这个（https://v.douyin.com/abc/#top），真好", "https://v.douyin.com/abc/"],
  ["HTTPS://B23.TV:443/x", "https://b23.tv/x"],
  ["http://v.douyin.com/abc", unknown],
  ["https://notdouyin.com/abc", unknown],
  ["https://v.douyin.com:8443/abc", unknown],
  ["https://me@v.douyin.com/abc", unknown],
  ["没有链接", "请粘贴支持的视频分享链接"],
  ["https://", "视频分享链接无效"],
  [`https://v.douyin.com/${"a".repeat(4080)}`, "视频分享文案或链接不能超过4096字"],
])("the link in %p", (pasted, expected) => {
  const read = () => analysisVideoLink(pasted);
  // An expectation that is empty or starts with a lower-case `https` is a result; any other is the
  // message of a refusal.
  if (/^https|^$/.test(expected)) expect(read()).toBe(expected);
  else expect(read).toThrow(expected);
});
