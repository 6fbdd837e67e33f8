import type { PptOutline } from "@/writing/slides/pptTask";

type Chapter = PptOutline["textList"][number];
type Point = Chapter["chapter_content"][number]["chapter_detail_content_title"][number];
interface Page {
  title: string;
  points: Point[];
}

interface Draft {
  title: string;
  chapters: { title: string; pages: Page[] }[];
}

const longestPage = 5;

/** Reads a title, "# " chapters, "## " pages and "- subtitle：content" points. */
export function readDraft(written: string): PptOutline {
  const draft: Draft = { title: "", chapters: [] };
  for (const line of written.split("\n").filter((each) => each.trim() !== "")) {
    const [, mark = "", text = ""] = /^(##?|-|) ?(.*)$/.exec(line) ?? [];
    const chapter = draft.chapters.at(-1);
    if (mark === "#") draft.chapters.push({ title: text, pages: [] });
    else if (mark === "##") chapter?.pages.push({ title: text, points: [] });
    else if (mark === "-") chapter?.pages.at(-1)?.points.push(pointOf(text));
    else draft.title ||= text;
  }
  return outlineOf(draft);
}

function pointOf(text: string): Point {
  const [, subtitle = "", content = ""] = /^(.+?)：(.+)$/.exec(text) ?? [];
  return { subtitle, content };
}

function outlineOf({ title, chapters }: Draft): PptOutline {
  return {
    title,
    contents: chapters.map((chapter) => chapter.title),
    textList: chapters.map((chapter) => ({
      chapter_title: chapter.title,
      chapter_content: chapter.pages.flatMap(divided).map((page) => ({
        chapter_detail_page_title: page.title,
        chapter_detail_content_title: page.points,
      })),
    })),
  };
}

/** Whoever has much to say gets another page for it. */
function divided({ title, points }: Page): Page[] {
  const count = Math.ceil(points.length / longestPage);
  const size = Math.ceil(points.length / count);
  return Array.from({ length: count }, (_, index) => ({
    title: index === 0 ? title : `${title}（续）`,
    points: points.slice(index * size, (index + 1) * size),
  }));
}

/** The marks of an outline as phones show it. Its numbers only tell where it goes on. */
const marks: [RegExp, string][] = [
  [/^标题：/, ""],
  [/^目录：.*/, ""],
  [/^章节内容标题\d*：/, "## "],
  [/^章节内容要点标题\d*：/, "- "],
  [/^章节内容要点内容\d*：/, "："],
];

/** An outline that users have corrected, or nothing where the text isn't one. */
export function readCorrected(text: string): PptOutline | undefined {
  const begins = text.search(/^标题：/m);
  const contents = [...text.matchAll(/^\d+\. ?(.+)$/gm)].map(([, name = ""]) => name.trim());
  if (begins < 0 || contents.length === 0) return undefined;
  const lines = text
    .slice(begins)
    .split("\n")
    .map((line) => line.trim())
    .filter((line) => !/^\d+\. /.test(line))
    .map((line) => line.replace(/^章节：(\d+)/, (_, number) => `# ${contents[number - 1] ?? ""}`))
    .map((line) => marks.reduce((marked, [sign, mark]) => marked.replace(sign, mark), line));
  return readDraft(lines.join("\n").replace(/\n+：/g, "："));
}
