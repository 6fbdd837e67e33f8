import { videoFileKey } from "./uploadMatching";

test("a film's key depends on every one of its slices", async () => {
  const film = new Uint8Array(4 * 1024 * 1024 + 1);
  const key = await videoFileKey(new Blob([film]));
  film[4 * 1024 * 1024] = 1;
  const keys = [key, await videoFileKey(new Blob([film])), await videoFileKey(new Blob(["a"]))];
  expect(new Set(keys).size).toBe(3);
  // The SHA-256 of the SHA-256 of "a".
  expect(keys[2]).toBe("bf5d3affb73efd2ec6c36ad3112dd933efed63c4e1cbffcfa88e2759c144f2d8");
});
