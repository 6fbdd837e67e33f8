import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("an actor who is made up for a film", {
  async open(member) {
    const { createCharacterFlow } = await import("@/avatars/photo/character/characterFlow");
    return createCharacterFlow({ ...member, scope: "8-new" });
  },
  async fill(flow) {
    const { describeLumoActor } = await import("../lumoActors");
    const traits = { gender: 0, age_group: 2, race: 1, body_shape: 1 };
    flow.edit({ prompt: describeLumoActor({ ...traits, description: "短发" }) });
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
