/** A sentence ends after its sign, the quotes that it closes and the space behind it. */
const sentenceEnds = /(?<=(?:[。！？!?…；;\n])[”’」』"）)]*\s*)(?![。！？!?…；;”’」』"）)\s])/u;
const clauseEnds = /(?<=[，,、：:—])(?![，,、：:—”’」』"）)])/u;
const signs = new Intl.Segmenter("zh", { granularity: "grapheme" });

/** How long a part is at best, and how long a sentence may be before it is taken apart. */
const usual = 38;
const shortest = 10;
const longSentence = 150;
const mostScenes = 40;

/** Divides a story into parts that are long enough for a picture each. Together they are the whole story. */
export function divideStory(story: string): string[] {
  const pieces = story.split(sentenceEnds).flatMap(shortPieces);
  let aim = Math.max(usual, story.length / mostScenes);
  for (;;) {
    const scenes = group(pieces, aim);
    // Who tells a story in one sentence tells a scene in each of its clauses.
    if (pieces.length === 1)
      return group(story.split(clauseEnds), Math.max(shortest, story.length / 4));
    if (scenes.length <= mostScenes) return scenes;
    aim *= 1.15;
  }
}

function shortPieces(sentence: string): string[] {
  if (sentence.length <= longSentence) return [sentence];
  return sentence
    .split(clauseEnds)
    .flatMap((clause) => (clause.length <= longSentence ? [clause] : cut(clause)));
}

/** Text without any mark is cut between two signs. */
function cut(text: string): string[] {
  const pieces = [""];
  for (const { segment } of signs.segment(text)) {
    const last = pieces.length - 1;
    if (`${pieces[last]}${segment}`.length > longSentence) pieces.push(segment);
    else pieces[last] += segment;
  }
  return pieces;
}

/** Puts pieces together until a part is about as long as it should be; a new paragraph may come earlier. */
function group(pieces: string[], aim: number): string[] {
  const scenes: string[] = [];
  let scene = "";
  for (const piece of pieces) {
    const isFull = scene.length >= aim * 0.6 && scene.length + piece.length > aim * 1.25;
    const isParagraph = scene.length >= aim * 0.5 && scene.endsWith("\n");
    if (scene.trim() !== "" && (isFull || isParagraph)) {
      scenes.push(scene);
      scene = "";
    }
    scene += piece;
  }
  // A few last words belong to what comes before them.
  const last = scenes.at(-1);
  const isRest = last && scene.length < aim * 0.3 && last.length + scene.length < aim * 2;
  return isRest ? [...scenes.slice(0, -1), last + scene] : [...scenes, scene];
}
