/*
 * Runs plans for talking-avatar films, and imports of sounds for them, against one service that
 * the three tests share. A plan is asked for with one part broken at a time, and the messages in
 * its missing list are compared word for word. Sounds without speech go through the real import
 * first, since length is judged there and silence only when a plan is drafted.
 */
import { randomUUID } from "node:crypto";
import { addVoice } from "@/avatars/testing/avatarFiles";
import { avatarCatalogue } from "@/desktop/avatarFilms/avatarRecords";
import { askingMember } from "@/desktop/testing/askingMember";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { control } from "../../testing/signIn";

const service = createService({ now: Date.now, painter: quickPainter });

test("a plan for a face and a sound says what has to be chosen anew", async () => {
  const { ask, readProject, call, teamId } = await askingMember(service, "digital_avatar");
  const { projectId, ...known } = await readProject();
  const { media, avatars } = avatarCatalogue(known, projectId);
  const [face, sound] = [avatars[0]?.id, media[0]?.id];
  // Defaults give a complete plan, so a call names just the parts that it spoils.
  const plan = async (assetId = sound, avatarId = face, place = projectId) => {
    const input = {
      capabilityId: "digital_avatar",
      projectId: place,
      assetIds: [assetId],
      parameters: { avatarId, identityConsent: true },
    };
    return (await ask({ action: "draft", input })).value.draft;
  };
  expect(await plan()).toMatchObject({
    missing: [],
    estimate: { label: "预计普通算力 0，AIGC 算力 18" },
  });
  // Face and sound are judged independently, so two bad ids yield two messages, the face's first.
  expect((await plan("gone", "404")).missing).toEqual([
    "所选形象已不可用，请重新选择形象。",
    "所选配音已不在项目里，请重新选择配音。",
  ]);
  const { value } = await call(`mobile/desktop/project-settings?teamId=${teamId}&q=春茶上新短片`);
  // An unusable project hides every other finding, hence a single message.
  expect((await plan(sound, face, value.items[0].id)).missing).toEqual([
    "原项目已不可用，请重新选择项目。",
  ]);
});

/** Sends a silent sound of so many seconds into a project. */
async function sendSilence(seconds: number) {
  // The whole member is handed back too, so a test can go on asking as the one who sent the sound.
  const member = await askingMember(service, "digital_avatar");
  const { device, call, teamId, readProject } = member;
  const { projectId, avatars } = await readProject();
  const token = device.secrets.get("tarvo.mobile.session.v1") ?? "";
  const { id: fileId } = await addVoice(service, token, teamId, seconds);
  const wish = { teamId, projectId, fileId, capabilityId: "digital_avatar" };
  const reply = await call("mobile/desktop/imports", { ...wish, requestId: randomUUID() });
  return { ...member, projectId, avatars, reply };
}

test("a sound that nobody could speak never gets into a project", async () => {
  // One second is 1000 ms, short of the required more than 2000.
  const { reply } = await sendSilence(1);
  const error = expect.stringMatching("配音需大于2秒");
  expect(reply).toMatchObject({ status: 409, value: { error, requestState: "not_applied" } });
});

test("a face isn't sold a film in which it says nothing", async () => {
  // Five seconds pass the length check, which leaves silence as the sole reason to object.
  const { ask, projectId, avatars } = await sendSilence(5);
  await control(service, "clock", { advanceMs: 4000 });
  const { media } = (await ask({ action: "catalogue", projectId })).value;
  const input = {
    capabilityId: "digital_avatar",
    projectId,
    assetIds: [media.at(-1).id],
    parameters: { avatarId: avatars[0].id, identityConsent: true },
  };
  const { draft } = (await ask({ action: "draft", input })).value;
  // Exact equality also shows that the project and the face were accepted.
  expect(draft.missing).toEqual(["所选配音里没有声音，请换一份配音。"]);
});
