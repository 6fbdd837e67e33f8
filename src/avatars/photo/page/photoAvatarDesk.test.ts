/*
 * Runs the desk with real flows on a test team and checks where generate leads. The first test
 * follows a form from empty to a priced speech, and the second checks that speech already ordered
 * is shown again and holds the form. Both build their desk through openDesk and close its flows at
 * the end.
 */
import { openAvatarTeam } from "@/avatars/testing/avatarTeam";
import { addVoice } from "@/sounds/clones/testing/addVoice";

async function openDesk() {
  const { member, team } = await openAvatarTeam();
  // The team needs a voice before the flows open, because the desk's list of voices is read below.
  await addVoice(...team);
  const { createPhotoAvatarDesk } = await import("./photoAvatarDesk");
  const { createPhotoAvatarFlow } = await import("../film/photoAvatarFlow");
  const { createCharacterFlow } = await import("../character/characterFlow");
  const { createAnchorSpeechFlow } = await import("../speech/anchorSpeechFlow");
  const { createTeamSpeechFlow } = await import("../speech/teamSpeechFlow");
  const flows = {
    film: createPhotoAvatarFlow(member),
    character: createCharacterFlow(member),
    anchorSpeech: createAnchorSpeechFlow(member),
    teamSpeech: createTeamSpeechFlow(member),
  };
  // Generate refuses with a not-ready error until each flow it looks at is ready, so all are
  // opened first.
  await Promise.all(Object.values(flows).map((flow) => flow.open()));
  const desk = createPhotoAvatarDesk(flows);
  const [voice] = desk.teamSpeech.catalog.getState().options?.items ?? [];
  if (!voice) throw new Error("the team has no voice");
  // Notes in order which way generate took, so a test can tell a shown speech from a shown film.
  const shown: string[] = [];
  const generate = () =>
    desk.generate({
      showAnchorSpeech: () => shown.push("speech"),
      showFilm: () => shown.push("film"),
    });
  const close = () => Object.values(flows).map((flow) => flow.close());
  return {
    ...desk,
    close,
    voice,
    shown,
    generate,
    // Generate puts its refusals on the film's steps, whichever flow the missing part belongs to.
    error: () => desk.film.steps.state.getState().error,
  };
}

test("a script needs a face and words before it is spoken, by whoever was chosen", async () => {
  const { film, anchorSpeech, teamSpeech, voice, edit, generate, error, close } = await openDesk();
  await generate();
  expect(error()).toBe("请先添加数字人照片");
  // A space and a line break count as no script. The face is set now, so the check gets past the
  // photo and stops at the words.
  edit({ characterId: 1, text: " \n" });
  await generate();
  expect(error()).toBe("请输入口播文案");

  edit({ text: "大家好", rate: 1.2 });
  await generate();
  expect(anchorSpeech.store.getState().quote?.source).toMatchObject({ text: "大家好", rate: 1.2 });
  // An open quote already holds the form. Cancelling it frees the form, and the next edit can
  // choose the team's voice.
  expect(edit({ text: "再见" })).toBe(false);
  anchorSpeech.cancelQuote();
  edit({ teamVoiceId: voice.id, teamVoiceName: voice.name });
  await generate();
  expect(teamSpeech.store.getState().quote?.source).toMatchObject({ voiceId: voice.id });
  // The film is priced only once the script's sound exists, so up to here there are only quotes
  // for speech.
  expect(film.store.getState().quote).toBeUndefined();
  close();
});

test("what is being spoken comes first, and keeps its script", async () => {
  const { film, anchorSpeech, teamSpeech, voice, ...desk } = await openDesk();
  const { edit, generate, shown, close } = desk;
  edit({ characterId: 1, text: "大家好" });
  await generate();
  anchorSpeech.setConsent(true);
  await anchorSpeech.confirm();
  await generate();
  // The first generate asked for a price and showed nothing. After the confirmation the second one
  // finds the receipt and leads to the speech without asking for another.
  expect(shown).toEqual(["speech"]);
  expect(edit({ text: "再见" })).toBe(false);
  await expect(desk.applyWriting("再见", "大家好")).rejects.toThrow("此文案会保留");
  expect(film.store.getState().form.text).toBe("大家好");

  // Asked of the flow directly, since generate would lead to the anchor's receipt and never reach
  // a new quote.
  await teamSpeech.getQuote({ text: "大家好", voiceId: voice.id });
  teamSpeech.setConsent(true);
  await teamSpeech.confirm();
  teamSpeech.hide();
  await generate();
  expect(teamSpeech.view.getState().left).toBeUndefined();
  // With both receipts there, generate takes the team's speech first and brings its view back
  // itself. So showAnchorSpeech isn't called again and the list keeps its single entry.
  expect(shown).toEqual(["speech"]);
  close();
});
