import { bytes } from "./bytes";

const megabyte = 1024 * 1024;

test.each([
  [0, "0 KB"],
  [1, "1 KB"],
  [megabyte - 1, "1024 KB"],
  [1310720, "1.3 MB"],
  [1024 * megabyte - 1, "1024.0 MB"],
  [1024 * megabyte, "1.00 GB"],
])("%i bytes read %s", (count, text) => {
  expect(bytes(count)).toBe(text);
});
