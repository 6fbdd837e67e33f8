import type { PptOutline } from "@/writing/slides/pptTask";

type Slide = PptOutline["textList"][number]["chapter_content"][number];
export type Point = Slide["chapter_detail_content_title"][number];

export interface Page {
  title: string;
  /** Which part of the book says more of it, where it has no points of its own. */
  part: string;
  points: Point[];
}

export interface Chapter {
  title: string;
  pages: Page[];
}

export interface Draft {
  title: string;
  chapters: Chapter[];
}

/** A title, "【…】" chapters, "◇ " pages and "· subtitle：content" points; a chapter without pages is one. */
export function readDraft(written: string): Draft {
  const draft: Draft = { title: "", chapters: [] };
  for (const line of written.split("\n").map((each) => each.trim())) {
    const chapter = draft.chapters.at(-1);
    const [, name] = /^【(?:\d+\. )?(.+)】$/.exec(line) ?? [];
    const [, part = "", page] = /^◇(\S*) (.+)$/.exec(line) ?? [];
    const [, point] = /^[·→] (.+)$/.exec(line) ?? [];
    if (name) draft.chapters.push({ title: name, pages: [] });
    else if (page) chapter?.pages.push({ title: page, part, points: [] });
    else if (point && chapter) {
      if (chapter.pages.length === 0)
        chapter.pages.push({ title: chapter.title, part: "", points: [] });
      chapter.pages.at(-1)?.points.push(pointOf(line.startsWith("→") ? `办法：${point}` : point));
    } else draft.title ||= line;
  }
  return draft;
}

/** "【先尝后买】每样切一小碟" and "住得近，走几步就到" begin with what they are about. */
export function pointOf(text: string): Point {
  const [, subtitle = "", content = ""] =
    /^【(.+?)】(.+)$/.exec(text) ?? /^(.+?)：(.+)$/.exec(text) ?? /^(.+?)，(.+)$/.exec(text) ?? [];
  return subtitle ? { subtitle, content } : { subtitle: "", content: text };
}

/** In the form in which phones read it. */
export const outlineOf = ({ title, chapters }: Draft): PptOutline => ({
  title,
  contents: chapters.map((chapter) => chapter.title),
  textList: chapters.map((chapter) => ({
    chapter_title: chapter.title,
    chapter_content: chapter.pages.map((page) => ({
      chapter_detail_page_title: page.title,
      chapter_detail_content_title: page.points,
    })),
  })),
});
