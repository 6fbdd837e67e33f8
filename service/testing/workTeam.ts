import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import { newSession, picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { readWorkPage } from "@/works/workRecords";
import { createService } from "../service";
import { addFile } from "./addFile";
import { caller, openSession } from "./signIn";

export const orders = {
  drawing: {
    path: "image",
    model: "tarvo-image-3",
    prompt: "一只橘猫\n在窗台上晒太阳",
    styleId: 1057,
    proportionId: 1034,
  },
  film: {
    path: "video",
    model: "tarvo_film_lite",
    prompt: "海浪拍打沙滩",
    duration: 5,
    resolution: "480p",
    ratio: "9:16",
  },
  lyrics: { path: "writing", profileId: 317, model: "qwen-plus", topic: "写一首关于夏夜的歌" },
  song: {
    path: "music",
    body: { insId: 318, prefabTag: [], title: "主题写歌", userPrompt: "夏夜的海边" },
  },
};

/** A team whose works are made at once, and the app's own reading of its list. */
export async function openWorkTeam(phone?: string) {
  const service = createService({ now: Date.now, painter: quickPainter });
  const token = await (phone ? openSession(service, phone) : newSession(service));
  const ask = caller(service, token);
  const { accountId, teamId } = (await ask("commerce/workspace")).value;
  const call = async (path: string, body?: object) =>
    (await ask(`mobile/${path}`, body && { teamId, ...body })).value;

  async function order({ path, ...fields }: { path: string; [field: string]: unknown }) {
    const requestId = randomUUID();
    const { quoteToken } = await call(`${path}/quote`, fields);
    await call(`${path}/submit`, { requestId, quoteToken });
    return requestId;
  }

  async function works(page = 1, size = 20) {
    const place = `works?teamId=${teamId}&page=${page}&size=${size}`;
    const reply = await call(`${place}&audioProducers=photo-avatar-team-speech-v1,music-v1`);
    return readWorkPage(reply, accountId, teamId, page, size);
  }

  /** The list once so many of its works are there. Files are measured by a program of their own. */
  async function finished(count: number) {
    for (let time = 0; time < 1000; time += 1) {
      const { items } = await works();
      if (items.filter(({ fileId, videoUrl }) => fileId ?? videoUrl).length === count) return items;
      await wait(20);
      await pass(1000);
    }
    throw new Error("the works were not made");
  }

  /** A film in the team's library, as the list of works has it. */
  async function savedFilm() {
    await order(orders.film);
    const [made] = await finished(1);
    await call(`video/tasks/${made?.id}/archive`, {});
    await pass(2000);
    const [film] = (await works()).items;
    if (!film?.fileId) throw new Error("the film was not saved");
    return film;
  }

  const trash = (fileId?: number) =>
    call(`cloud-library/files/${fileId}/trash`, { workspaceId: teamId });

  return {
    service,
    token,
    accountId,
    teamId,
    call,
    order,
    works,
    finished,
    savedFilm,
    trash,
    addPhoto: () => addFile(service, token, teamId, { name: "人.png", content: picture() }),
  };
}

export const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
