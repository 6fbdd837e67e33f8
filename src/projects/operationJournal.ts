import { demand, type Reader } from "@/core/records";
import { accountTexts } from "@/core/storage/accountStorage";
import { type StoredRecord, storedRecord, storeText } from "@/core/storage/storedRecord";

interface JournalWords {
  /** What the user knows the stored operation as. */
  name: string;
  /** The stored text makes no sense. */
  unreadable: string;
  unsaved: string;
  /** Another operation is stored. */
  other: string;
  /** The command can't take the place of the stored one. */
  command?: string;
  /** What is stored for a record is of another one. */
  foreign?: string;
  /** The end of the operation isn't known yet. */
  unfinished: string;
  unremoved: string;
  /** The text that made no sense is no longer the same. */
  changed: string;
  /** Another text is kept where this one belongs. */
  taken: string;
  /** The text that made no sense could not be kept. */
  unkept: string;
}

/** The journals of everything that phones have the desktop client do, by the names of their keys. */
export const journalWords = {
  "project-create": {
    name: "创建记录",
    unreadable: "本机原创建记录无法核验，已保留。请先核对已登记项目，不另行创建。",
    unsaved: "原创建记录保存尚未确认，未发送新操作",
    other: "请先核对原创建操作，未另建项目",
    command: "请先核对原项目控制结果",
    unfinished: "原项目结果尚未确认，记录继续保留",
    unremoved: "原创建记录清理待核对",
    changed: "原本机记录已变化，请重新读取后核对",
    taken: "此项目已有其他保留记录，未覆盖，请联系技术支持核对",
    unkept: "原本机记录保留尚未确认，未替换当前记录",
  },
  "project-rename": {
    name: "改名记录",
    unreadable: "本机原改名记录无法核验，已保留。请核对已登记记录，不另发新请求。",
    unsaved: "原改名记录保存尚未确认，未发送新操作",
    other: "请先核对原改名，未另发新请求",
    command: "请先核对原改名控制结果",
    unfinished: "原改名尚未确认，记录继续保留",
    unremoved: "原改名记录清理待核对",
    changed: "原本机改名记录已变化，请重新读取",
    taken: "此项目已有其他保留记录，未覆盖",
    unkept: "原本机改名记录保留尚未确认",
  },
  "project-share": {
    name: "共享记录",
    unreadable: "本机原共享记录无法核验，已保留。可从下方后台记录核对和撤销，未另发新请求。",
    unsaved: "原共享记录保存尚未确认，未发送新操作",
    other: "请先核对原共享，未另发新请求",
    command: "请先核对原共享控制结果",
    foreign: "原共享记录编号不匹配",
    unfinished: "原共享尚未确认，记录继续保留",
    unremoved: "原共享记录清理待核对",
    changed: "原本机共享记录已变化，请重新读取",
    taken: "此项目已有其他保留记录，未覆盖",
    unkept: "原本机共享记录保留尚未确认",
  },
  "project-receive": {
    name: "接收记录",
    unreadable: "本机原接收记录无法核验，已保留。请从后台记录核对或保留原文后恢复，未另发新请求。",
    unsaved: "原接收记录保存尚未确认，未发送操作",
    other: "请先核对原接收，未另发新请求",
    command: "请先核对原接收控制结果",
    foreign: "原接收历史编号不匹配",
    unfinished: "原接收尚未确认，记录保留",
    unremoved: "原接收记录清理待核对",
    changed: "本机原接收记录已变化，请重新读取",
    taken: "已有其他保留记录，未覆盖",
    unkept: "原接收记录保留尚未确认",
  },
  "project-copy": {
    name: "副本记录",
    unreadable: "本机原副本记录无法核验，已保留。请核对后台记录，未另发新请求。",
    unsaved: "原副本记录保存尚未确认，未发送操作",
    other: "请先核对原副本，未另发新请求",
    command: "请先核对原副本控制结果",
    foreign: "原副本来源或历史编号不匹配",
    unfinished: "原副本尚未确认，记录保留",
    unremoved: "原副本记录清理待核对",
    changed: "本机原副本记录已变化，请重新读取",
    taken: "已有其他保留记录，未覆盖",
    unkept: "原副本记录保留尚未确认",
  },
  "project-grant": {
    name: "授权操作",
    unreadable: "本机原授权操作无法核验，已保留。请从操作记录保留原文后恢复，未另发请求。",
    unsaved: "原共享授权操作保存尚未确认，未发送请求",
    other: "请先核对原共享授权操作，未另发新请求",
    unfinished: "原共享授权操作尚未确认，记录保留",
    unremoved: "本机原授权操作清理待核对",
    changed: "本机原授权操作已变化，请重新读取",
    taken: "已有其他保留记录，未覆盖",
    unkept: "原授权操作保留尚未确认",
  },
  "project-settings": {
    name: "项目设置操作",
    unreadable: "本机原项目设置无法核验，已保留。请从操作记录保留原文后恢复，未另发请求。",
    unsaved: "原项目设置操作保存尚未确认，未发送请求",
    other: "请先核对原项目设置操作，未另发新请求",
    unfinished: "原项目设置操作尚未确认，记录保留",
    unremoved: "本机原项目设置操作清理待核对",
    changed: "本机原项目设置操作已变化，请重新读取",
    taken: "已有其他保留记录，未覆盖",
    unkept: "原项目设置操作保留尚未确认",
  },
} satisfies Record<string, JournalWords>;
export type JournalName = keyof typeof journalWords;
/** Those whose operations can be continued or stopped by commands. */
export type CommandedName = Exclude<JournalName, "project-grant" | "project-settings">;

export interface OperationJournal<Intent> extends StoredRecord<Intent> {
  /** Keeps a text that makes no sense under a key of its own, and puts an operation in its place. */
  replace(intent: Intent): Promise<void>;
  /** Keeps it, and begins anew: for when the service has no operation that could take its place. */
  setAside(): Promise<unknown>;
}

/**
 * The one operation that may be pending under a key. What can't be read stays where it is: only an
 * operation that the service has on record takes its place. An operation that is only looked at is
 * stored once there is more to remember of it; until then an empty key stands for it.
 */
export function operationJournal<Intent extends { requestId: string }>(
  name: JournalName,
  place: (string | number)[],
  readIntent: Reader<Intent>,
  reviewed?: Intent,
): OperationJournal<Intent> {
  const key = `tarvo.mobile.${name}.v1:${place.join(":")}`;
  const words: JournalWords = journalWords[name];
  const texts = {
    ...accountTexts,
    async remove(removed: string) {
      await accountTexts.remove(removed);
      demand((await accountTexts.read(removed)) === null, words.unremoved);
    },
  };
  const readOwn = (value: unknown) => {
    const intent = readIntent(value);
    demand(!reviewed || intent.requestId === reviewed.requestId, words.foreign ?? words.other);
    return intent;
  };
  const record = storedRecord(key, readOwn, words, texts);
  let unreadable: string | undefined;

  const read = async () => (await record.read()) ?? reviewed;

  return {
    read,
    write: record.write,
    remove: record.remove,
    change: (edit) => record.change((stored) => edit(stored ?? reviewed)),
    setAside: record.readOrSetAside,
    async readOrSetAside() {
      const text = await accountTexts.read(key);
      unreadable = undefined;
      try {
        return { record: await read(), notice: "" };
      } catch {
        unreadable = text ?? undefined;
        return { notice: words.unreadable };
      }
    },
    async replace(intent) {
      const isSame = unreadable !== undefined && (await accountTexts.read(key)) === unreadable;
      demand(isSame && unreadable !== undefined, words.changed);
      const aside = `${key}:unreadable:${intent.requestId}`;
      const kept = await accountTexts.read(aside);
      demand(kept === null || kept === unreadable, words.taken);
      await storeText(aside, unreadable, words.unkept);
      await storeText(key, JSON.stringify(readOwn(intent)), words.unsaved);
      unreadable = undefined;
    },
  };
}
