import childProcess from "node:child_process";
import { once } from "node:events";
import { openStudio } from "./openStudio";
import { Impossible } from "./refusal";

const cat = { kind: "picture", text: "猫", seed: 1, width: 60, height: 80 } as const;

test("a studio that dies fails what it was making, another goes on, and ends when nobody wants anything", async () => {
  const fork = jest.spyOn(childProcess, "fork");
  const studio = openStudio();
  const [first, second] = [studio.draw(cat), studio.draw(cat)];
  fork.mock.results[0]?.value.kill("SIGKILL");
  await expect(first).rejects.toThrow("The studio ended before its work");
  await expect(second).rejects.toThrow();
  expect(await studio.draw(cat)).toBeInstanceOf(Buffer);
  const ended = once(fork.mock.results[1]?.value, "exit");
  jest.advanceTimersByTime(60_000);
  await ended;
  expect(fork).toHaveBeenCalledTimes(2);
});

test("what it can't do is told in words for users", async () => {
  const photo = Buffer.from("no picture");
  const asked = openStudio().draw({ kind: "speaker", photo });
  await expect(asked).rejects.toThrow(Impossible);
  await expect(asked).rejects.toThrow("这张图片无法打开");
});
