import { opened } from "@/platform/testing/playback";
import { createAudition } from "./audition";
import { dubbingVoiceCatalog } from "./dubbingVoiceCatalog";
import { nativeDubbingVoices, originalAuditionUrl } from "./nativeDubbingVoices";

const one = { id: 1, tryUrl: "one" };
const other = { id: 2, tryUrl: "other" };

function openAudition() {
  const said: string[] = [];
  const audition = createAudition({
    say: (message) => said.push(message),
    check(address) {
      if (address === "bad") throw new Error("no");
      return address;
    },
  });
  audition.open();
  return { ...audition, said, playing: () => audition.store.getState().playing };
}

test("one sample plays at a time, until it is tapped again", async () => {
  const { audition, playing } = openAudition();
  await Promise.all([audition(one), audition(other)]);
  expect(playing()).toBe(2);
  await audition(one);
  expect(playing()).toBe(1);
  await audition(one);
  expect(playing()).toBeNull();
});

test("a sample that ends, fails or is refused leaves silence", async () => {
  const { audition, playing, said } = openAudition();
  await audition(one);
  opened.at(-1)?.state.setState({ status: "ended" });
  expect(playing()).toBeNull();
  await audition(one);
  opened.at(-1)?.state.setState({ status: "failed" });
  expect(playing()).toBeNull();
  await audition({ id: 3, tryUrl: "bad" });
  expect(said).toEqual([
    "",
    "",
    "试听链接暂时无法播放，请稍后再试",
    "暂时无法播放试听，请再次点击配音员",
  ]);
});

test("only the samples of the catalog are its own", () => {
  const addresses = dubbingVoiceCatalog.voices.map(({ tryUrl }) => tryUrl);
  expect(addresses.map(originalAuditionUrl)).toEqual(addresses);
  expect(new Set(addresses.map((address) => new URL(address).host)).size).toBe(3);
  expect(() => originalAuditionUrl(`${addresses[0]}#1`)).toThrow("试听链接不属于原配音员");
  expect(nativeDubbingVoices.map(({ id }) => id)).toEqual([140, 114, 141, 115]);
});
