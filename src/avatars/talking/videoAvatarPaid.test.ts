/*
 * Runs the shared paid-once test on the video avatar flow, once without a template and once with
 * one. The errand supplies the steps of a user: stocking files, opening, filling the form and
 * finishing. Its map of voices ties them together, so a film has to be stocked by the same errand
 * that later fills the form with it.
 */
import { addPerson, addVoice } from "@/avatars/testing/avatarFiles";
import type { CloudFile } from "@/library/cloudRecords";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import type { VideoAvatarFlow } from "./videoAvatarFlow";

/** Opens the tool, perhaps from a template, and pays for a film with a voice. */
function errand(templateId?: number) {
  const voices = new Map<number, CloudFile>();
  return {
    async stock(...team: Parameters<typeof addPerson>) {
      const [person, voice] = await Promise.all([addPerson(...team), addVoice(...team)]);
      voices.set(person.id, voice);
      return person;
    },
    async open(member: { accountId: string; teamId: number }) {
      // The import at the top is of a type only, so the module is first loaded here, when the tool
      // is opened.
      const { createVideoAvatarFlow } = await import("./videoAvatarFlow");
      const template = templateId === undefined ? undefined : { id: templateId, text: "" };
      return createVideoAvatarFlow({ ...member, template });
    },
    // A failed adopt is swallowed, and the errand goes on to its next step.
    fill: (flow: VideoAvatarFlow, video: CloudFile) =>
      flow.adopt({ video, audio: voices.get(video.id) }).catch(() => {}),
    giveUp: (flow: VideoAvatarFlow) => flow.finish(),
    finish: (flow: VideoAvatarFlow) => flow.finish(),
  };
}

testPaidOnce("a person who speaks", errand());
testPaidOnce("a person who speaks after a template", {
  ...errand(222001),
  worthTrying: ["killed after"],
});
