/*
 * Checks how a film finds its reader: by the tool id of its row, then of its input, with the
 * common reader as the last resort.
 */
import { addVideoReaders, readHistoryVideoTask } from "./historyReaders";
import { teamId, videoInput, videoTask } from "./testing/videoFixtures";

test("a film is read by its tool, which its row or its input names", () => {
  const read = jest.fn(() => videoTask);
  addVideoReaders({ 347: read, 428: read });
  const rows = [
    { ...videoTask, profileId: 347 },
    { ...videoTask, input: { ...videoInput, profileId: 428 } },
  ];
  for (const row of rows) readHistoryVideoTask(row, teamId);
  expect(read.mock.calls).toEqual([
    [rows[0], teamId, undefined, 347],
    [rows[1], teamId, undefined, 428],
  ]);
  // This film names no tool, so the added reader is not called a third time.
  expect(readHistoryVideoTask(videoTask, teamId)).toEqual(videoTask);
  expect(read).toHaveBeenCalledTimes(2);
});

test("a film of the commerce edition waits for a reader of its own", () => {
  const row = { ...videoTask, lumoEntry: { toolId: 11, templateId: 5 } };
  // The refusal comes first, because an added reader stays in the module's table.
  expect(() => readHistoryVideoTask(row, teamId)).toThrow("请在带货版查看");
  addVideoReaders({ commerce: () => videoTask });
  expect(readHistoryVideoTask(row, teamId)).toBe(videoTask);
});
