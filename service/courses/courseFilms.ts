import { createHash } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { Painter } from "../../studio/studio";
import type { Database } from "../database";
import { captionsOf } from "../films/captions";
import type { MediaStore } from "../mediaStore";
import { refuse } from "../refusal";
import type { Lesson, Scene } from "./lessons";

interface Parts {
  database: Database;
  media: MediaStore;
  painter: Painter;
}

type FilmLesson = Extract<Lesson, { format: "video" }>;

const size = { width: 960, height: 540 };
const voice = "温柔女声";
const music = { text: "轻快 吉他", seed: 5, seconds: 60 };
const signsInLine = 22;
/** Phones wait a quarter of a minute for an answer. */
const patience = 9000;

/** The films of the courses. Each is made by the studio when it is first wanted, and kept. */
export function createCourseFilms({ database, media, painter }: Parts) {
  database.define(`create table if not exists course_films (
    recipe text primary key, content text not null, seconds real not null
  )`);
  const underway = new Map<string, Promise<unknown>>();

  const recipeOf = ({ scenes }: FilmLesson) =>
    createHash("sha256")
      .update(JSON.stringify([scenes, size, voice, music]))
      .digest("hex");

  const find = (lesson: FilmLesson) =>
    database.find<{ content: string; seconds: number }>("course_films", {
      recipe: recipeOf(lesson),
    });

  async function prepareScene({ picture, words }: Scene, seed: number) {
    const speech = { text: words, voice };
    const [painted, sound, cues] = await Promise.all([
      painter.draw({ kind: "picture", text: picture, seed, ...size }, true),
      painter.draw({ kind: "speech", ...speech }, true),
      painter.draw({ kind: "cues", of: speech }, true),
    ]);
    return { picture: painted, text: "", sound, ...captionsOf(cues.toString(), signsInLine) };
  }

  async function make(lesson: FilmLesson) {
    const parts = await Promise.all(lesson.scenes.map(prepareScene));
    const narration = { parts, music, musicVolume: 0.12 };
    const film = await painter.draw(
      { kind: "film", text: "", seed: 1, seconds: 0, ...size, narration },
      true,
    );
    const content = media.keep(await media.receive([film]), "courses");
    const seconds = parts.reduce((sum, part) => sum + part.seconds, 0);
    database.replace("course_films", { recipe: recipeOf(lesson), content, seconds });
  }

  /** Begins, if nobody has. */
  function begin(lesson: FilmLesson): Promise<unknown> {
    const running = underway.get(lesson.id);
    if (running || find(lesson)) return running ?? Promise.resolve();
    const making = make(lesson)
      .catch(console.error)
      .finally(() => underway.delete(lesson.id));
    underway.set(lesson.id, making);
    return making;
  }

  /** One after the other, so that they are ready when someone looks for them. */
  async function prepareAll(lessons: Lesson[]) {
    for (const lesson of lessons) if (lesson.format === "video") await begin(lesson);
  }

  return {
    find,
    prepare: (lessons: Lesson[]) => void prepareAll(lessons),
    /** Waits for as long as a phone does, and tells the user if the film takes longer. */
    async open(lesson: FilmLesson) {
      await Promise.race([begin(lesson), wait(patience, undefined, { ref: false })]);
      return find(lesson) ?? refuse(503, "这节课的影片正在制作，请过几分钟重新读取");
    },
  };
}
