/*
 * Checks how a work is led back to the order it came from. The tests order or save films through
 * an opened team, take the resulting work rows and pass them with a `read` function to
 * readVideoWorkLink. The link is then compared with what the order held: an entry and template, a
 * tool, or neither. The last test bends a true row, or trashes its file, to see where the lookup
 * throws and where it gives undefined.
 */
import { openWorkTeam, orders } from "@service/testing/workTeam";
import "@/app/features/videoReaders";
import { readVideoWorkLink } from "./videoWorkLink";

async function openTeam() {
  const team = await openWorkTeam();
  // The tested code asks for paths that begin with "mobile/", while `call` gets them without it.
  // Only `value` is read from the reply, so serverTime merely completes its shape.
  const read = async (path: string) => ({
    value: await team.call(path.replace("mobile/", "")),
    serverTime: 0,
  });
  return { ...team, read };
}

test("a film leads back to the page of its tool, with its template", async () => {
  const { order, finished, addPhoto, read } = await openTeam();
  const template = { id: 221070, title: "外婆的手工小笼包", kind: "image-video" };
  const references = [(await addPhoto()).id];
  const prompt = "小笼包皮薄汁多，趁热吃";
  await order({ ...orders.film, prompt, entryProfileId: 348, references, template });
  await order(orders.film);
  const works = await finished(2);
  const links = await Promise.all(works.map((work) => readVideoWorkLink(work, read)));
  // The plain film was ordered second but is expected first, since works come newest first here.
  // Its link holds the task alone, without entry or template.
  expect(links).toEqual([
    { task: expect.objectContaining({ requestId: works[0]?.requestId }) },
    {
      task: expect.objectContaining({ requestId: works[1]?.requestId }),
      profileId: 348,
      template: expect.objectContaining({ id: template.id }),
    },
  ]);
});

test("a film after a sample is called by that, and leads back to its own tool", async () => {
  const { order, finished, addPhoto, read } = await openTeam();
  const { id: sourceId } = await addPhoto();
  // The expected toolId is the profileId of this order. A task with a profileId is answered before
  // entries and templates are looked at.
  await order({ path: "video", profileId: 305, effectId: 43, sourceId });
  const [film] = await finished(1);
  expect(film?.name).toBe("泪流成河");
  expect(film && (await readVideoWorkLink(film, read))).toMatchObject({ toolId: 305 });
});

test("a work that isn't what its row says leads nowhere", async () => {
  const { savedFilm, trash, read } = await openTeam();
  const film = await savedFilm();
  // Only the row is changed, so its model no longer equals the one in the task's input.
  await expect(readVideoWorkLink({ ...film, model: "other" }, read)).rejects.toThrow(
    "消息与原视频任务不一致，请刷新消息",
  );
  await trash(film.fileId);
  await expect(readVideoWorkLink(film, read)).rejects.toThrow(
    "成片与原视频的归档记录不一致，请刷新作品",
  );
  // The film is in the trash by now and would throw if compared with its task. Undefined thus
  // shows that these two rows are turned away before that.
  expect(await readVideoWorkLink({ ...film, mediaKind: "image" }, read)).toBeUndefined();
  expect(await readVideoWorkLink({ ...film, requestId: undefined }, read)).toBeUndefined();
});
