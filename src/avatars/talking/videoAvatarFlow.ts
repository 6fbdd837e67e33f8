/*
 * Sets up one kind of paid work by handing the shared recorded task a table of words, checks and
 * readers, then lays a helper for the person's film over it. The form, the orders and the reading
 * and acceptance of tasks come from the sibling modules. Both ways to choose a film, through the
 * helper and through the returned action, end in the same adopt call, so the form inside the
 * recorded task stays the one place where the choice is kept.
 */
import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createRecordedTask } from "@/paid/saved/recordedTask";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import { createPersonFilm } from "./personFilm";
import { defaultVideoAvatarForm } from "./videoAvatarForm";
import { videoAvatarOrders } from "./videoAvatarQuote";
import { acceptVideoAvatarTask, readVideoAvatarTask } from "./videoAvatarTask";

export interface VideoAvatarScope {
  accountId: string;
  teamId: number;
  /** The template in whose style the avatar speaks. */
  template?: { id: number; text: string };
}

/** A person on a film says what is on a sound: from the two files to the finished film. */
export function createVideoAvatarFlow({ accountId, teamId, template }: VideoAvatarScope) {
  const place = [avatarDraftScope(accountId, teamId, template)];
  const task = createRecordedTask(
    { accountId, teamId, place },
    {
      name: "video-avatar",
      noun: "口播",
      label: "原口播视频",
      words: {
        failed: "原口播视频结果待核对",
        draftUnsaved: "原口播草稿保存待核对",
        notAgreed: "请核对原人物视频、完整配音和本次全部算力",
        fileRefused: "请先核对原口播视频任务",
        fileLate: "原素材上传已保留，请返回原入口核对",
        unfinished: "原口播结果尚未核对完成",
      },
      historyWords: { repeated: "口播记录编号重复" },
      firstForm: defaultVideoAvatarForm(),
      orders: videoAvatarOrders,
      // Looks only at whether both files are there. Size, media type and team are checked when
      // readVideoAvatarForm reads the form.
      check({ video, audio }) {
        demand(video, "请先添加原人物视频");
        demand(audio, "请先添加完整配音");
      },
      // A form without files still gives an order description: { mode: 0 } becomes mode 0 with
      // both ids undefined.
      orderOf: ({ mode, video, audio }) => ({ mode, videoId: video?.id, audioId: audio?.id }),
      readTask: readVideoAvatarTask,
      acceptTask: acceptVideoAvatarTask,
      shown: {
        fileOf: (form) => form.video,
        unreadable: "原人物视频暂不可读取",
        deleted: "原人物视频已被删除，请更换视频",
      },
    },
  );
  // Has a name of its own because the film helper needs it before the returned object exists.
  const selectVideo = (video: CloudFile) => task.adopt({ video });
  const film = createPersonFilm(task, selectVideo);

  return {
    ...task,
    film,
    // The promise is dropped, so a caller can't wait for the edit.
    editMode: (mode: 0 | 1 | 2) => void task.edit({ mode }),
    selectVideo,
    selectAudio: (audio: CloudFile) => task.adopt({ audio }),
    finish: task.next,
    // Stands after the spread and so replaces the task's own close. The film, which was built on
    // the task, is closed before it.
    close() {
      film.close();
      task.close();
    },
  };
}

export type VideoAvatarFlow = ReturnType<typeof createVideoAvatarFlow>;
