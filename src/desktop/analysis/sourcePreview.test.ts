/*
 * Holds the two readers of the preview to their limits, without a service or a phone. One sound
 * answer is changed a little for each case, and the message of the error tells which check refused
 * it. The stored wish is tested in the same way.
 */
import { readPreviewIntent, readSourcePreview } from "./sourcePreview";

const hash = "a".repeat(64);
const requestId = "11111111-1111-4111-8111-111111111111";
const identity = {
  version: 1 as const,
  projectId: "p",
  sessionId: "912345678901234",
  analysisJobId: 1,
  analysisVersion: hash,
  scriptVersion: hash,
  title: "龙井",
  scenes: [{ index: 1, startMs: 0, endMs: 1000, name: "", speech: "", visual: "" }],
};
const scope = { teamId: 1, taskId: "t", identity };
const { projectId, sessionId, analysisJobId, analysisVersion } = identity;
const own = { teamId: 1, taskId: "t", projectId, sessionId, analysisJobId, analysisVersion };
/**
 * Sound as it stands: "preparing" needs a request number, but no file.
 */
const reply = { ...own, status: "preparing", durationMs: 1000, requestId };
const file = {
  ...{ id: 1, workspaceId: 1, parentId: 0, kind: "file", name: "龙井.mp4", size: 1 },
  ...{ mime: "video/mp4", status: "ready" },
};
const strange = "原视频预览不属于此解析任务";
const unchecked = "原视频预览文件尚未核验";

// 900_001 is one past the longest film that is let through. A reason and a file are looked at
// after the other fields, so they fail with messages of their own.
test.each<[string, object, string]>([
  ["another task", { taskId: "other" }, strange],
  ["another analysis", { analysisVersion: "b".repeat(64) }, strange],
  ["no request", { requestId: undefined }, strange],
  ["a film of more than 15 minutes", { durationMs: 900_001 }, strange],
  ["something to upload with", { uploadToken: "x" }, strange],
  ["an unknown reason", { status: "retry", reason: "" }, "原视频预览回执无效"],
  ["an empty file", { status: "ready", file: { ...file, size: 0 } }, unchecked],
  ["a file of another type", { status: "ready", file: { ...file, mime: "video/webm" } }, unchecked],
])("an answer with %s is refused", (_, change, message) => {
  expect(() => readSourcePreview({ ...reply, ...change }, scope)).toThrow(message);
});

test("what was never asked for needs no request, and has none", () => {
  // "x" is no valid request number, so it is dropped, which "not_started" alone allows. A missing
  // `computerOnline` counts as true.
  const preview = readSourcePreview({ ...reply, status: "not_started", requestId: "x" }, scope);
  expect(preview).toEqual({ status: "not_started", durationMs: 1000, computerOnline: true });
});

test("a wish is only one with the user's consent", () => {
  const intent = { teamId: 1, taskId: "t", requestId, kind: "start", storageConsent: true };
  expect(readPreviewIntent(intent, scope)).toEqual(intent);
  // Consent must be exactly `true`, and the record is strict, so an extra key is refused too.
  for (const change of [{ storageConsent: false }, { kind: "stop" }, { more: 1 }])
    expect(() => readPreviewIntent({ ...intent, ...change }, scope)).toThrow(
      "原视频预览准备记录无效",
    );
});
