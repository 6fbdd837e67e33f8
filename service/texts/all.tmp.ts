import tools from "../../src/writing/catalog/writingTools.json";
import { onlyRepeats } from "./added";
import { hasBook, writeByBook } from "./bookTexts";

let n = 0;
const show = process.argv[2];
for (const { title, example } of tools) {
  if (!hasBook(title)) continue;
  const texts = new Set<string>();
  for (const seed of [1, 2, 3, 4, 5])
    for (const room of [0.3, 0.5, 0.8])
      try {
        const text = writeByBook(title, example, { seed, room });
        texts.add(text);
        if (/[{}]|undefined|＋|×/.test(text))
          console.log("SLOT", title, /.{0,10}[{}＋×].{0,20}/.exec(text)?.[0]);
        if (onlyRepeats(text, example)) console.log("REPEATS", title, text.slice(0, 80));
      } catch (error) {
        console.log(
          "REFUSED",
          title,
          example,
          seed,
          error instanceof Error ? error.message.slice(0, 60) : "",
        );
        break;
      }
  if (texts.size < 4) console.log("SAME", title, texts.size);
  n += 1;
}
console.log(n);
