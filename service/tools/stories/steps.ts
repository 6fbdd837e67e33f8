import { cut } from "../../../studio/studio";
import { sentencesOf } from "../../texts/wish";
import { commonWords } from "./books";

/** Clauses that are shorter belong to the next. */
const shortestStep = 6;

/** Whether somebody or something else takes over, or time goes on: "…，老人把伞给了她". */
function beginsAnew(clause: string): boolean {
  const [first] = cut(clause);
  const isTurn = commonWords("转折").some((word) => clause.startsWith(word));
  return isTurn || /^(?:n|r|t)/.test(first?.tag ?? "");
}

function isOpen(step: string): boolean {
  const isSpeech = commonWords("说话").some((word) => step.includes(`${word}，`));
  return (
    isSpeech ||
    step.length < shortestStep ||
    commonWords("没说完").some((word) => step.endsWith(word))
  );
}

/** What happens in a plot, in the words and the order of its user. */
export function stepsOf(plot: string): string[] {
  return sentencesOf(plot).flatMap((sentence) => {
    // Whoever speaks isn't interrupted.
    if (/[“”：「」]/.test(sentence)) return closed(sentence);
    const steps: string[] = [];
    for (const clause of sentence.split("，")) {
      const before = steps.at(-1);
      if (before && (isOpen(before) || !beginsAnew(clause)))
        steps[steps.length - 1] = `${before}，${clause}`;
      else steps.push(clause);
    }
    return steps.map(closed);
  });
}

const closed = (step: string) =>
  /[。！？!?…”]$/.test(step.trim()) ? step.trim() : `${step.trim()}。`;
