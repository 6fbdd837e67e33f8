/*
 * Pins down the rules for what may be published: which message a broken rule gives, what is filled
 * in or trimmed, how a typed time is put right and which account rows survive. Most cases start
 * from sampleInput and change a field or two, so that the message can be traced to that change.
 */
import { matrixPublicAccounts } from "./matrixAccounts";
import { formOf, inputOf } from "./matrixForm";
import { matrixInput } from "./matrixInput";
import type { MatrixPlatform } from "./matrixPlatforms";
import { sampleInput, uuidOf } from "./testing/matrixSamples";

const topics = "话题数量或格式无效，请使用不含#和@的独立话题";
const short = "视频号须填写6–16字短标题，简介请留空";
const time = "发送时间无效，请使用电脑本地时间";
const declaration = "请明确选择所选平台的作者声明";
const download = "允许下载仅适用于抖音，须使用明确开关";
const accounts = "发布账号请选择互不重复的有效选项";

// Lengths count before trimming: a blank and 30 characters make 31, over the 30 of douyin. A title
// of blanks trims to nothing and fails the least length of 1. The second tencent short title has 5
// characters where 6 are needed.
test.each<[MatrixPlatform, object, string]>([
  ["douyin", { publishTitle: "字".repeat(31) }, "视频标题格式无效"],
  ["douyin", { publishTitle: ` ${"字".repeat(30)}` }, "视频标题格式无效"],
  ["douyin", { publishTitle: "  " }, "视频标题格式无效"],
  ["douyin", { publishShortTitle: "短标题" }, "此平台不接收视频号短标题"],
  ["tencent", { publishDescription: "简介" }, short],
  ["tencent", { publishShortTitle: "五个字标题" }, short],
  ["tencent", { publishShortTitle: "新品#上市了" }, short],
  ["kuaishou", { publishAllowDownload: false }, download],
  ["kuaishou", { publishTags: ["一", "二", "三", "四"] }, topics],
  ["douyin", { publishTags: [" 新品"] }, topics],
  ["douyin", { publishTags: ["新品", "新品"] }, topics],
  ["xiaohongshu", { publishDeclaration: "aigc" }, declaration],
  ["douyin", { publishDeclaration: undefined }, declaration],
  ["douyin", { publishSchedule: "2025-02-29T10:00" }, time],
  ["douyin", { publishSchedule: "1999-12-31T23:59" }, time],
  ["douyin", { publishSchedule: "2025-01-05T24:00" }, time],
  ["douyin", { publishAccountIds: ["0123"] }, accounts],
  ["douyin", { cookie: "x" }, "矩阵发布参数无效，不接受路径、地址或账号凭据"],
])("%s refuses %j", (platform, parameters, message) => {
  expect(() => matrixInput(sampleInput(platform, parameters))).toThrow(message);
});

test("what is left out is filled in, and blanks at the ends go", () => {
  // 2000 is a leap year and the earliest year that the pattern of times lets through.
  const { parameters } = matrixInput(
    sampleInput("douyin", { publishTitle: " abc ", publishSchedule: "2000-02-29T10:00" }),
  );
  expect(parameters).toMatchObject({
    publishTitle: "abc",
    publishDescription: "",
    publishAllowDownload: true,
  });
  // Where the platform doesn't ask about downloads the key is absent, not false.
  expect(matrixInput(sampleInput("tencent")).parameters).not.toHaveProperty("publishAllowDownload");
  const twice = { ...sampleInput("douyin"), assetIds: [uuidOf(1), uuidOf(1)] };
  expect(() => matrixInput(twice)).toThrow("项目视频请选择互不重复的有效选项");
});

test("a time can be typed as Chinese keyboards write it", () => {
  const form = formOf(matrixInput(sampleInput("douyin")));
  // The blank becomes "T" and the wide colon a plain one, which gives the 16 characters expected
  // below.
  const { parameters } = inputOf({ ...form, publishSchedule: "2026-12-26 09：30" });
  expect(parameters.publishSchedule).toBe("2026-12-26T09:30");
});

test("accounts that make no sense are left out, and one that doesn't say it is free is blocked", () => {
  const account = {
    id: "11",
    platform: "douyin",
    name: "小店",
    status: "valid",
    pubEnabled: true,
    identityVerified: true,
    dailyLimit: 101,
    dailyUsed: 1,
  };
  const read = (...rows: object[]) => matrixPublicAccounts(rows, "project-1");
  // The second row has a status that isn't known, so it is dropped and nothing is left in others.
  const [first, ...others] = read(account, { ...account, id: "12", status: "lost" });
  // The first row stays but is blocked, and its limit of 101 isn't passed on.
  expect([first?.blocked, first, others]).toEqual([
    true,
    expect.not.objectContaining({ dailyLimit: 101 }),
    [],
  ]);
  // A senseless row is merely left out, but a repeated id refuses the whole list.
  expect(() => read(account, account)).toThrow("矩阵账号目录存在重复编号");
});
