import * as v from "valibot";
import { reader, text } from "@/core/records";
import type { Family } from "../orders/family";
import { closing, hiding, history } from "../orders/offers";

const readRequest = reader(
  v.object({ topic: v.pipe(text(500), v.trim(), v.minLength(1)) }),
  "请输入歌曲主题",
);

/** The least that a paid tool consists of, for tests of what all of them have in common. */
export const shamMusic: Family = {
  path: "mobile/tunes",
  noun: "音乐",
  tools: [
    {
      name: { profileId: 900 },
      title: "哼唱成曲",
      readOrder(request, { draw }) {
        const { topic } = readRequest(request);
        const plan = { topic, seconds: 8 };
        return {
          prices: [{ points: 6, bucket: "basic" }],
          prompt: topic,
          quote: { plan },
          record: { plan },
          async make(seed) {
            const content = await draw({ kind: "music", seed, seconds: plan.seconds, beats: 96 });
            return { file: { content, type: "wav" } };
          },
        };
      },
    },
  ],
  offers: [closing("cancel"), history("requests"), hiding("history/hide")],
};
