import { unplayable } from "../../../studio/studio";
import { bookOf } from "../../texts/bookTexts";

/** Who stands for the places of a text that is written out. */
const cast: Record<string, string | undefined> = {
  主角: "女生",
  对方: "男生",
  宠物: "橘猫",
  地点: "街上",
  时候: "傍晚",
  前事: "女生在走路",
  后事: "女生笑了",
};

test("every drama of the book can be filmed", () => {
  const book = bookOf("短剧");
  const texts = ["格式", "情节"].flatMap((part) => (book.get(part) ?? []).map(({ text }) => text));
  const refused = [...new Set(texts)].flatMap((text) => {
    const filled = text.replace(
      /\{([^{}：×？]+)[^{}]*\}/g,
      (_, place) => cast[place] ?? "女生笑了",
    );
    const [scene, ...shots] = filled.split("\n\n");
    const script = [`场景：${scene}。`, ...shots.map((shot, at) => `镜头${at + 1}${shot}`)].join(
      "\n",
    );
    const missing = unplayable(script);
    return missing
      ? `${missing.name}: ${script.split("\n").find((line) => line.includes(missing.name))}`
      : [];
  });
  expect(refused).toEqual([]);
});
