import { uploadMedia } from "./uploadRules";

const megabyte = 1024 * 1024;

test.each([
  ["clip.MP4", 500 * megabyte, "video/mp4"],
  ["clip.MP4", 500 * megabyte + 1, "此类文件最大支持 500 MB"],
  ["mp3", 1, "audio/mpeg"],
  ["a.flac", 50 * megabyte + 1, "此类文件最大支持 50 MB"],
  ["a.gif", 0, "此类文件最大支持 20 MB"],
  ["a/b.png", 10, "文件名称无效"],
  [" ", 10, "文件名称无效"],
  ["note.txt", 10, "请选择支持的视频、音频或图片文件"],
])("%s of %i bytes: %s", (name, size, outcome) => {
  const judge = () => uploadMedia(name, size).mime;
  if (outcome.includes("/")) expect(judge()).toBe(outcome);
  else expect(judge).toThrow(outcome);
});
