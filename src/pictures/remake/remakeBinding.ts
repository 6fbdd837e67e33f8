/*
 * Builds the readers for the pair of pictures behind a remake, so that quotes, receipts and tasks
 * check them by the same rules. The photo is known by its file id, the example by what the tool
 * says belongs to the operation, and both by fingerprint and size. `readBinding` joins the two
 * with quality and resolution.
 */
import * as v from "valibot";
import { readBy, reader, sha256, text, wholeNumber } from "@/core/records";
import type { RemakeForm, RemakeTool } from "./remakeTool";

export const quality = v.picklist(["auto", "low", "medium", "high"]);
export const resolution = text(40);

/** Reads how quotes, receipts and tasks name the two pictures: the user's photo and the example. */
export function createRemakeBinding<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
) {
  const { noun } = tool;
  const badFingerprint = `${noun}图片指纹或尺寸无效`;
  // Both sides must be whole numbers from 1 to 65,536, so 0 is refused.
  const side = readBy(reader(wholeNumber(1, 65_536), badFingerprint));
  const fingerprint = { sha256: readBy(reader(sha256, badFingerprint)), width: side, height: side };

  const readSource = reader(
    v.strictObject({ fileId: wholeNumber(1), ...fingerprint }),
    `${noun}原图绑定无效`,
  );

  function exampleOf(operation: Operation) {
    const { kind, id, index } = tool.exampleOf(operation);
    // Literals leave no choice: the named example must be the one that this operation uses.
    const fields = { kind: v.literal(kind), id: v.literal(id), index: v.literal(index) };
    return readBy(reader(v.strictObject(fields), tool.otherExample));
  }

  // The schema is built on each call because the expected example depends on the operation.
  const readEffect = (value: unknown, operation: Operation) =>
    reader(
      v.strictObject({ source: exampleOf(operation), ...fingerprint }),
      `${noun}效果绑定无效`,
    )(value);

  const readBindingFields = reader(
    v.strictObject({ source: v.unknown(), effect: v.unknown(), quality, resolution }),
    `${noun}报价绑定无效`,
  );

  function readBinding(value: unknown, operation: Operation) {
    // `source` and `effect` pass this step as unknown, so that each is then refused in words of
    // its own.
    const binding = readBindingFields(value);
    const source = readSource(binding.source);
    return { ...binding, source, effect: readEffect(binding.effect, operation) };
  }

  return { fingerprint, readSource, exampleOf, readEffect, readBinding };
}
