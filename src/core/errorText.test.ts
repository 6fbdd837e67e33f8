/*
 * Checks that a message which starts or ends in Chinese writing is shown unchanged and that others
 * give way to the fallback.
 */
import { errorText } from "./errorText";

test.each([
  ["Kling 2.1 不支持当前设置（5秒 · 720p）。", true],
  ["服务未返回可用结果（HTTP 500）", true],
  ["只支持PNG/JPEG", true],
  [`Unexpected token '你', "你好" is not valid JSON`, false],
  ["Loading module http://127.0.0.1/later.js failed", false],
  ["", false],
])("whether the user reads “%s”: %s", (message, isRead) => {
  expect(errorText(new Error(message), "请重试")).toBe(isRead ? message : "请重试");
});
