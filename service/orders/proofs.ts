import type { Painter } from "../../studio/studio";
import { refuse } from "../refusal";
import { sha256Of } from "../sha256";
import { type Family, toolNamed, type Workshop } from "./family";
import type { Quote, Quotes } from "./quotes";

/** What users see of an order before they pay for it. */
export interface Proof {
  /** The address of the picture, smaller and marked. */
  picture?: string;
  /** How the lines of a text begin, or all that will be sung. */
  text?: string;
  /** Chance decides, so it can come out in another way. */
  hasOthers: boolean;
}

/** Draws pictures as they will be, and of films only some moments. Of a song there are the words. */
const sketching =
  (draw: Painter["draw"]): Workshop["draw"] =>
  async (job) => {
    if (job.kind === "film" || job.kind === "performance") return draw({ kind: "strip", of: job });
    if (job.kind === "live") return Buffer.from(job.photo);
    if (job.kind === "song") return Buffer.from(job.lyrics);
    if (job.kind === "montage")
      return draw({ kind: "strip", of: job.cuttings.map(({ file }) => file) });
    return draw(job);
  };

/** Short headings are read whole; verses are longer. */
const shortLine = 4;

/** How each line begins: so one sees all that a text speaks of, and has no text yet. */
const beginningsOf = (text: string) =>
  text.replace(/[^\n]+/g, (line) => {
    const signs = Array.from(line);
    const end = Math.max(shortLine, Math.ceil(signs.length / 2));
    return signs.length > end ? `${signs.slice(0, end).join("")}…` : line;
  });

/** Chance may come to the same again; nobody waits for many pictures. */
const mostTexts = 6,
  mostPictures = 2;

export function createProofs({ painter: { draw }, quotes }: { painter: Painter; quotes: Quotes }) {
  /** What was shown last of each quote. */
  const shown = new Map<string, string>();
  const markOf = ({ picture, text = "" }: Omit<Proof, "hasOthers">) => sha256Of(picture ?? text);

  /** What would be made of an order now; or, if its user wants another one, from now on. */
  return async (family: Family, quote: Quote, isOther: boolean): Promise<Proof> => {
    const tool = toolNamed(family.tools, quote.tool) ?? refuse(409, "此功能已停止服务。");
    const order = await quotes.orderOf(family, tool, quote, quote.request, sketching(draw));
    if (!order.proof) refuse(404, "此功能没有小样");
    const isVaried = order.proof === "varied";

    async function proofWith(seed: number) {
      const { file, text = "" } = await order.make(seed, () => {});
      if (file?.type === "mp3") return { text: String(file.content) };
      if (!file) return { text: beginningsOf(family.legible?.(text) ?? text) };
      return { picture: addressOf(await draw({ kind: "proof", picture: file.content })) };
    }

    async function findAnother() {
      for (let turn = 1, most = mostTexts; turn <= most; turn++) {
        // One after the other, so that users see each version in its turn.
        const seed = (quote.seed + turn) % 2 ** 31;
        const proof = await proofWith(seed);
        if (markOf(proof) !== shown.get(quote.token)) return { seed, proof };
        if (proof.picture) most = mostPictures;
      }
      return undefined;
    }

    const another = isVaried && isOther ? await findAnother() : undefined;
    if (another) quotes.changeSeed(quote, another.seed);
    const proof = another?.proof ?? (await proofWith(quote.seed));
    shown.set(quote.token, markOf(proof));
    if (isOther || !isVaried) return { ...proof, hasOthers: another !== undefined };
    return { ...proof, hasOthers: !proof.text || (await findAnother()) !== undefined };
  };
}

const addressOf = (picture: Buffer) => `data:image/jpeg;base64,${picture.toString("base64")}`;
