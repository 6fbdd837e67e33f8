import open from "@echogarden/espeak-ng-emscripten";
import { serve } from "../serve.mjs";

const { eSpeakNGWorker } = await open();
const mouth = new eSpeakNGWorker();

/** Says a text at an even pitch: sound of 16 bits a value, and when each part of it begins. */
await serve(({ language, text }) => {
  mouth.set_voice(language);
  mouth.set_range(0);
  mouth.set_pitch(57);
  mouth.set_rate(190);
  const parts = [],
    events = [];
  mouth.synthesize(text, (part, told) => {
    parts.push(Buffer.from(new Uint8Array(part.buffer, part.byteOffset, part.byteLength)));
    events.push(...told);
  });
  return { events, content: Buffer.concat(parts) };
});
