/*
 * Runs the shared paid-once test on a song made from a topic, given up through closeUnregistered.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a song", {
  async open(member) {
    const { createMusicFlow } = await import("./musicFlow");
    return createMusicFlow({ ...member, profileId: 318 });
  },
  fill: (flow) => flow.write("写给夏天的海"),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
