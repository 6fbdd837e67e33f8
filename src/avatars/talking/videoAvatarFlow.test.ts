/*
 * Runs the flow of the talking film against a test service, from missing files to an order that is
 * resubmitted. Each test starts with openTool, which makes a team with both files and opens a
 * flow. The tests then act through the flow's methods and read its stores, without any screen.
 */
import { control } from "@service/testing/signIn";
import { pass } from "@service/testing/workTeam";
import { addFilm, addPerson, addVoice } from "@/avatars/testing/avatarFiles";
import { openAvatarTeam } from "@/avatars/testing/avatarTeam";

/** Someone who has opened the tool, with a film and a voice in the team's library. */
async function openTool() {
  const { member, team, ...place } = await openAvatarTeam();
  const [video, audio] = await Promise.all([addPerson(...team), addVoice(...team)]);
  // Kept as a function because one test closes its flow and opens a second one for the same
  // member. The flow's module is imported only here, after the team has been set up.
  const open = async () => {
    const { createVideoAvatarFlow } = await import("./videoAvatarFlow");
    const flow = createVideoAvatarFlow(member);
    await flow.open();
    return flow;
  };
  const flow = await open();
  // Asked for at each call, as a value read once would keep the first message.
  const error = () => flow.steps.state.getState().error;
  return { ...place, flow, open, error, video, audio, team };
}

test("says what is missing, and which film would do", async () => {
  const { flow, error, video, audio, team } = await openTool();
  await flow.getQuote();
  expect(error()).toBe("请先添加原人物视频");
  await flow.selectVideo(video);
  await flow.getQuote();
  expect(error()).toBe("请先添加完整配音");
  await expect(flow.selectAudio(video)).rejects.toThrow("请选择当前团队30MB以内的完整声音");
  await flow.selectAudio(audio);
  // The films fail one at a time: 320 is below the least side of 640, and the next one is wide
  // enough but lasts only one second. The voice stays in the form throughout, so the last call
  // needs only a fitting film.
  await flow.selectVideo(await addFilm([...team], "320x640", 3));
  await flow.getQuote();
  expect(error()).toContain("当前为320×640");
  await flow.selectVideo(await addFilm([...team], "640x640", 1));
  await flow.getQuote();
  expect(error()).toContain("当前为1.0秒");
  await flow.selectVideo(video);
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({ bucket: "aigc", source: { mode: 0 } });
});

test("a film of the phone waits for its upload, and an example that can't be had is said", async () => {
  const { flow, error, device, video } = await openTool();
  const content = new Uint8Array(9);
  const type = "video/quicktime";
  // Both offers have the type of a film, so only the name can tell them apart. The first choice
  // takes the one in capitals and passes; the second takes the wav and is refused.
  device.offers.push({ name: "我.MOV", type, content }, { name: "我.wav", type, content });
  await flow.film.choose();
  const { picked } = flow.film.store.getState();
  expect(picked?.name).toBe("我.MOV");
  flow.film.leave();
  expect(error()).toBe("本次选择已取消，原视频上传回执仍可核对");
  // The condition only narrows the type, since the name was already expected above. The taker is
  // made after leaving, so no pick matches it.
  if (picked)
    await expect(flow.film.taker(picked)(video)).rejects.toThrow("已离开本次人物视频选择");
  await flow.film.choose();
  expect(error()).toBe("仅支持mp4/mov格式");
  await flow.film.chooseExample({ id: 1, title: "" });
  expect(error()).toBe("暂时无法读取视频");
});

test("a picture can be chosen while an example takes its time", async () => {
  const { flow, device } = await openTool();
  // The network reports that it was asked and then never answers, which holds the download open
  // for the rest of the test.
  const asked = new Promise<void>((resolve) => {
    device.network = () => {
      resolve();
      return new Promise(() => {});
    };
  });
  // Not awaited, as it would not end. Waiting for asked instead makes sure that the download has
  // begun before the picture is chosen; if pickers waited for it, the test would hang.
  flow.film.chooseExample({ id: 1, title: "" });
  await asked;
  const { chooseReferenceImage } = await import("@/library/chooseReferenceImage");
  expect(await chooseReferenceImage("library")).toEqual({ canceled: true, assets: null });
});

test("a deleted voice makes way for another one", async () => {
  const { flow, error, video, audio, team, call } = await openTool();
  // Both files go into the form at once, and the voice is deleted behind the flow's back
  // afterwards. The quote has to fail on it, and another voice alone has to be enough to mend the
  // form.
  await flow.adopt({ video, audio });
  const workspaceId = video.workspaceId;
  await call(`mobile/cloud-library/files/${audio.id}/trash`, { workspaceId });
  await flow.getQuote();
  expect(error()).not.toBe("");
  await flow.selectAudio(await addVoice(...team));
  await flow.getQuote();
  expect(flow.store.getState().quote).toBeDefined();
});

test("an order that never arrived is closed, and the same form is ordered again", async () => {
  const { service, flow, open, video, audio } = await openTool();
  await flow.adopt({ video, audio });
  await flow.getQuote();
  flow.setConsent(true);
  // The submission is lost on its way, so confirm leaves a receipt but no task.
  await control(service, "faults", { path: "mobile/video-avatar/submit", kind: "lost" });
  await flow.confirm();
  expect(flow.store.getState().task).toBeUndefined();
  flow.close();

  const later = await open();
  // An empty object matches any receipt, so this asks only that there is one. It and the form
  // outlived the closed flow.
  expect(later.store.getState()).toMatchObject({ form: { video, audio }, receipt: {} });
  // Finishing drops the receipt and keeps the form, which is why the next quote needs no files
  // chosen again. Consent has to be given anew for the new quote.
  await later.finish();
  expect(later.store.getState()).toMatchObject({ form: { video, audio }, receipt: undefined });
  await later.getQuote();
  later.setConsent(true);
  await later.confirm();
  await pass(1000);
  expect(later.store.getState().task?.status).toBe("processing");
  later.close();
});
