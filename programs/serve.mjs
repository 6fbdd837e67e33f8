/**
 * Answers what comes in, one question after the other, until nothing more can come. A question is a line of
 * JSON; its `bytes` say how much content follows. Answers look the same.
 */
export async function serve(answer) {
  let waiting = Buffer.alloc(0);
  for await (const piece of process.stdin) {
    waiting = Buffer.concat([waiting, piece]);
    for (let end = waiting.indexOf("\n"); end >= 0; end = waiting.indexOf("\n")) {
      const question = JSON.parse(waiting.toString("utf8", 0, end));
      const next = end + 1 + (question.bytes ?? 0);
      if (waiting.length < next) break;
      const { content = Buffer.alloc(0), ...told } = await answer(
        question,
        waiting.subarray(end + 1, next),
      );
      process.stdout.write(`${JSON.stringify({ ...told, bytes: content.length })}\n`);
      process.stdout.write(content);
      waiting = waiting.subarray(next);
    }
  }
}
